#pragma once
#include "Engine/Scene/Component.h"

class CharacterAnimation;

/// Turns a character's head towards something, after the animator has posed it.
class CharacterHeadAnimation : public Component {
public:
    /// None lets go of the head, slowly.
    const Ref<SceneObject>& HeadTrackingTarget() const { return _headTrackingTarget; }
    void SetHeadTrackingTarget(const Ref<SceneObject>& target);
    void SetHeadTrackingTarget(const Ref<SceneObject>& target, Vector3 offset);
    /// From the target, in the world.
    Vector3 HeadTrackingTargetOffset() const { return _headTrackingTargetOffset; }
    void SetHeadTrackingTargetOffset(Vector3 offset) { _headTrackingTargetOffset = offset; }

    const Ref<SceneObject>& HeadTransform() const { return _headTransform; }
    Vector3 HeadTransformEulerCorrection() const { return _headTransformEulerCorrection; }
    float HeadMaxAngle() const { return _headMaxAngle; }

    FIELDS(Component, _headTransform, _headTransformEulerCorrection, _headMaxAngle)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    void UpdateHeadTracking();
    Vector3 WantedDirection(Vector3 facing) const;

    Ref<SceneObject> _headTransform;
    Vector3 _headTransformEulerCorrection{0};    // from the joint's axes to those of the face
    float _headMaxAngle = 60;                    // from where the animation looks

    Ref<CharacterAnimation> _characterAnimation;
    Ref<SceneObject> _headTrackingTarget;
    Vector3 _headTrackingTargetOffset{0};
    double _latestHeadTrackingTargetUnsetTime = -Math::Infinity;
    Vector3 _headTrackingCurrentDirection{0}, _smoothHeadTrackingVelocity{0};
};
