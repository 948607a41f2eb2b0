#pragma once
#include "Plugins/TavrikTech/Navigation/Navigator.h"
#include "Plugins/TavrikTech/Navigation/NavigatorPath.h"

class CharacterController;
class NavigationOffMeshLink;
class NavigationObstacle;

/// Moves a body that has a CharacterController. Without one it switches itself off.
class CharacterControllerNavigator : public Navigator {
public:
    using Navigator::LookAt;
    using Navigator::MoveTo;
    using Navigator::WarpTo;

    void MoveTo(const Ref<SceneObject>& target, bool usesPathfinding) override;
    void WarpTo(Vector3 position, const Quaternion& rotation, bool samplePosition) override;
    void LookAt(const Ref<SceneObject>& target, bool autoStop) override;
    void Stop() override;
    void DepenetrateCharacter() override;
    /// What carries it over a link lets go at once.
    void LeaveLink();
    /// A push, in units a second. It fades to a tenth within a second.
    void AddImpulse(Vector3 initialVelocity) { _impulseVelocity += initialVelocity; }
    void ResetImpulse() { _impulseVelocity = Vector3(0); }

    const Ref<CharacterController>& Controller() const { return _controller; }

    Ref<SceneObject> Target() const override { return _target; }
    /// Its own position if there is no target.
    Vector3 TargetPosition() const override;
    /// The point that it walks to now.
    Vector3 NextMoveCorner() const;
    bool IsMoving() const override { return _isUpdatingMove && !HoldPosition(); }
    bool IsTurning() const override { return _isUpdatingMove && _isTurningInternal; }
    bool IsGrounded() const override;
    void SetUsesPathfinding(bool value) override;
    float PathLength() const override { return _path.Length(Position()); }
    NavigationPathStatus PathStatus() const override { return _path.Status(); }
    int PathCornerCount() const { return _path.CornerCount(); }
    Vector3 GetPredictedPosition(float time) const override;

    Quaternion Rotation() const override { return _rotation; }
    void SetRotation(const Quaternion& rotation) override { _rotation = rotation; }
    bool FreezeRotation() const { return _freezeRotation; }
    void SetFreezeRotation(bool value) { _freezeRotation = value; }

    float MoveSpeed() const override { return _moveSpeed; }
    void SetMoveSpeed(float value) override { _moveSpeed = value; }
    float ActualSpeed() const override { return _actualSpeed; }
    float TurnSpeed() const override { return _turnSpeed; }
    void SetTurnSpeed(float value) override { _turnSpeed = value; }
    float SmoothRotationTime() const override { return _smoothRotationTime; }
    void SetSmoothRotationTime(float value) override { _smoothRotationTime = value; }
    /// How much turning slows the walk: 0 not at all, 1 to a stop when it faces away.
    float SpeedAngularMalusWeight() const { return _speedAngularMalusWeight; }
    void SetSpeedAngularMalusWeight(float value) { _speedAngularMalusWeight = std::clamp(value, 0.0f, 1.0f); }

    bool HoldPosition() const { return _holdPositionInternal || _forceHoldPosition; }
    bool ForceHoldPosition() const override { return _forceHoldPosition; }
    void SetForceHoldPosition(bool value) override { _forceHoldPosition = value; }
    bool UseGravity() const override { return _useGravity; }
    void SetUseGravity(bool value) override;
    float GravityMultiplier() const override { return _gravityMultiplier; }
    void SetGravityMultiplier(float value) override { _gravityMultiplier = value; }
    Vector3 Motion() const override { return _motion; }
    void SetMotion(Vector3 value) override { _motion = value; }
    Vector3 ActualMotion() const override { return _actualMotion; }

    NavigatorSize Size() const override { return _size; }
    void SetSize(NavigatorSize value) override;
    bool IsFlying() const override { return _isFlying; }
    void SetIsFlying(bool value) override { _isFlying = value; }
    bool Carve() const override { return _carve; }
    void SetCarve(bool value) override;

    FIELDS(Navigator, _size, _isFlying, _moveSpeed, _turnSpeed, _useGravity, _gravityMultiplier, _maxFallingSpeed,
           _smoothRotationTime, _carve)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnDestroyed() override;
    void Tick() override;

private:
    friend class Navigation;
    friend class NavigationOffMeshLink;
    void EvaluatePathfinding();
    void UpdatePathfinding();

    void UpdateMove();
    /// As far as one frame allows. True once it faces there.
    bool TurnTo(Vector3 way);
    /// Slower while it still turns.
    float WalkSpeed(Vector3 way) const;
    void UpdatePosition();
    void UpdateRotation();
    /// Others walk around it where it stands.
    void UpdateObstacle();

    Sequence WarpToSequence(Vector3 position, Quaternion rotation);
    Sequence DepenetrateCharacterSequence(Vector3 target);

    NavigatorSize _size = NavigatorSize::Small;
    bool _isFlying = false;
    float _moveSpeed = 5, _turnSpeed = 3600;
    bool _useGravity = true;
    float _gravityMultiplier = 2, _maxFallingSpeed = 20;
    float _smoothRotationTime = 0;
    bool _carve = false;

    Ref<CharacterController> _controller;
    Ref<NavigationObstacle> _navMeshObstacle;    // on an object of its own
    Ref<SceneObject> _target;
    Ref<NavigationOffMeshLink> _link;    // that carries it
    NavigatorPath _path;
    float _pathfindingUpdateTimeLeft = 0;

    bool _isUpdatingMove = false;
    bool _autoStop = false;                // the order ends when it is done
    bool _holdPositionInternal = false;    // the order is only to turn
    bool _forceHoldPosition = false, _freezeRotation = false, _isTurningInternal = false;

    Quaternion _rotation = Math::Unturned;
    float _smoothRotationVelocity = 0, _speedAngularMalusWeight = 1;
    Vector3 _motion{0}, _actualMotion{0}, _impulseVelocity{0};
    float _gravitySpeed = 0;
    std::int64_t _latestGravitySetFrameCount = -1;    // counts as grounded until then
    float _actualSpeed = 0, _smoothSpeedVelocity = 0;
};
