#pragma once
#include "Engine/Scene/Component.h"

/// A place where a crewmate can sit down.
class RestingArea : public Component {
public:
    bool IsUsed() const { return _isUsed; }
    void SetIsUsed(bool isUsed) { _isUsed = isUsed; }

    FIELDS(Component)

private:
    bool _isUsed = false;
};
