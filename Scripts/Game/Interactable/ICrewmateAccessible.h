#pragma once

/// What crewmates work at. They only choose what they can walk to; once they can, they always can.
class ICrewmateAccessible {
public:
    bool IsAccessible() const { return _isAccessible; }
    void SetIsAccessible() { _isAccessible = true; }

protected:
    virtual ~ICrewmateAccessible() = default;

private:
    bool _isAccessible = false;
};
