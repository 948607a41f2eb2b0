/*
 * Answers the whole set of navigator calls for a body that does not travel. Orders have empty
 * bodies, and the questions about movement are answered from the place where the object stands
 * now. Settings are the exception: each setter stores its value and the getter gives it back, so
 * that NavMeshAgentNavigator can derive from this class, override the orders and still use the
 * stored settings.
 */
#pragma once
#include "Plugins/TavrikTech/Navigation/Navigator.h"

/// Takes every order and stays where it is.
class DummyNavigator : public Navigator {
public:
    using Navigator::LookAt;
    using Navigator::MoveTo;
    using Navigator::WarpTo;

    void MoveTo(const Ref<SceneObject>&, bool) override {}
    void WarpTo(Vector3, const Quaternion&, bool) override {}
    void LookAt(const Ref<SceneObject>&, bool) override {}
    void Stop() override {}
    void DepenetrateCharacter() override {}

    // Its own object serves as the target, so that Target and TargetPosition agree although no
    // order is kept.
    Ref<SceneObject> Target() const override { return sceneObject(); }
    Vector3 TargetPosition() const override { return Position(); }
    bool IsMoving() const override { return false; }
    bool IsTurning() const override { return false; }
    Vector3 GetPredictedPosition(float) const override { return Position(); }
    float ActualSpeed() const override { return 0; }

    float MoveSpeed() const override { return _moveSpeed; }
    void SetMoveSpeed(float value) override { _moveSpeed = value; }
    float TurnSpeed() const override { return _turnSpeed; }
    void SetTurnSpeed(float value) override { _turnSpeed = value; }
    float SmoothRotationTime() const override { return _smoothRotationTime; }
    void SetSmoothRotationTime(float value) override { _smoothRotationTime = value; }
    bool ForceHoldPosition() const override { return _forceHoldPosition; }
    void SetForceHoldPosition(bool value) override { _forceHoldPosition = value; }
    Vector3 Motion() const override { return _motion; }
    // Only stored here. NavMeshAgentNavigator takes it as a way to go at once and sets it back to
    // zero in its Tick.
    void SetMotion(Vector3 value) override { _motion = value; }
    NavigatorSize Size() const override { return _size; }
    void SetSize(NavigatorSize value) override { _size = value; }
    bool IsFlying() const override { return _isFlying; }
    void SetIsFlying(bool value) override { _isFlying = value; }

    FIELDS(Navigator, _moveSpeed, _turnSpeed, _size)

private:
    float _moveSpeed = 0, _turnSpeed = 0, _smoothRotationTime = 0;
    bool _forceHoldPosition = false, _isFlying = false;
    Vector3 _motion{0};
    NavigatorSize _size = NavigatorSize::Small;
};
