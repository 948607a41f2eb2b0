#pragma once

/// What a character's animation shows of its movement.
class ICharacterAnimationTarget {
public:
    /// Units a second; what it is set to, also while it stands.
    virtual float MoveSpeed() const = 0;
    virtual bool IsMoving() const = 0;
    virtual bool IsTurning() const = 0;
    virtual bool IsFalling() const = 0;
    virtual bool UsesGroundSlope() const = 0;
    /// 1 is 45 degrees uphill or more, -1 downhill.
    virtual float GroundSlope() const = 0;

protected:
    ~ICharacterAnimationTarget() = default;
};
