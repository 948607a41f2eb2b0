/*
 * Declares a component that serves as an animation's view of a navigator's movement. It stores no
 * movement of its own: each question goes to the neighbours found in OnCreated.
 */
#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Animations/ICharacterAnimationTarget.h"

class GroundBehaviourDetector;
class Navigator;

/// Answers for the navigator beside it. The ground's slope needs a GroundBehaviourDetector there, too.
class NavigatorCharacterAnimationTarget : public Component, public ICharacterAnimationTarget {
public:
    float MoveSpeed() const override;
    bool IsMoving() const override;
    bool IsTurning() const override;
    bool IsFalling() const override;
    bool UsesGroundSlope() const override { return _usesGroundSlope; }
    float GroundSlope() const override;

    FIELDS(Component, _usesGroundSlope)

protected:
    void OnCreated() override;

private:
    // When off, the slope is reported as 0 even with a detector present.
    bool _usesGroundSlope = true;

    Ref<Navigator> _navigator;
    // May be empty, unlike the navigator, which is used without a check.
    Ref<GroundBehaviourDetector> _groundBehaviourDetector;
};
