#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Navigation/NavigationPath.h"
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Navigation/NavigatorSize.h"

/// What a navigator follows: something that may move, or a point.
enum class NavigatorTargetType { Transform, Position };

struct NotSupportedError : std::logic_error {
    using std::logic_error::logic_error;
};

/// Moves a character. Tell it where to go; it finds the way, turns, stops, and says when it is stuck.
///
///     navigator->MoveTo(pot->Position(), true);
///     co_await Until([this] { return !navigator->IsMoving(); });
class Navigator : public Component {
public:
    /// It wants to move, but has got nowhere for half a second. Comes again every 1.5 s while that lasts.
    Event<Navigator&> Stuck;
    Event<Navigator&> PathChanged;

    // Orders. A new one replaces the one before. Positions are points in the world.

    /// Follows the target wherever it goes, around what is in the way or straight at it.
    virtual void MoveTo(const Ref<SceneObject>& target, bool usesPathfinding) = 0;
    void MoveTo(Vector3 position, bool usesPathfinding);
    /// Takes place at the next physics step. `samplePosition`: to the nearest walkable point.
    virtual void WarpTo(Vector3 position, const Quaternion& rotation, bool samplePosition) = 0;
    void WarpTo(const SceneObject& target, bool samplePosition);
    /// Turns on the spot. Without `autoStop` it keeps facing the target until the next order.
    virtual void LookAt(const Ref<SceneObject>& target, bool autoStop) = 0;
    void LookAt(Vector3 position, bool autoStop);
    virtual void Stop() = 0;
    /// Back onto walkable ground after a push.
    virtual void DepenetrateCharacter() = 0;

    // What it does.

    virtual Ref<SceneObject> Target() const = 0;
    virtual Vector3 TargetPosition() const = 0;
    NavigatorTargetType CurrentTargetType() const;
    virtual bool IsMoving() const = 0;
    virtual bool IsTurning() const = 0;
    virtual bool IsGrounded() const { return true; }
    /// Around obstacles, or straight ahead?
    virtual bool UsesPathfinding() const { return _usesPathfinding; }
    virtual void SetUsesPathfinding(bool value);
    /// What is left of it, without heights.
    virtual float PathLength() const { return 0; }
    virtual NavigationPathStatus PathStatus() const { return NavigationPathStatus::Complete; }
    virtual Vector3 GetPredictedPosition(float time) const = 0;

    Vector3 Position() const { return sceneObject().Position(); }
    void SetPosition(Vector3 position) { sceneObject().SetPosition(position); }
    /// Where it wants to face; the body may lag behind.
    virtual Quaternion Rotation() const { return sceneObject().Rotation(); }
    virtual void SetRotation(const Quaternion& rotation) { sceneObject().SetRotation(rotation); }
    Vector3 Forward() const { return Rotation() * Math::Forward; }
    /// Heights are ignored, and so is a direction of no length.
    void SetForward(Vector3 direction);

    // How it moves. Speeds are in units and degrees a second.

    virtual float MoveSpeed() const = 0;
    virtual void SetMoveSpeed(float value) = 0;
    virtual float MoveSpeedMultiplier() const { return _moveSpeedMultiplier; }
    virtual void SetMoveSpeedMultiplier(float value) { _moveSpeedMultiplier = value; }
    float ActualMoveSpeed() const { return MoveSpeed() * MoveSpeedMultiplier(); }
    /// As measured: 0 for somebody who stands.
    virtual float ActualSpeed() const = 0;
    virtual float TurnSpeed() const = 0;
    virtual void SetTurnSpeed(float value) = 0;
    virtual float SmoothRotationTime() const = 0;
    virtual void SetSmoothRotationTime(float value) = 0;

    /// Turns, but does not walk, whatever the order.
    virtual bool ForceHoldPosition() const = 0;
    virtual void SetForceHoldPosition(bool value) = 0;
    // Only some can fall; the others throw NotSupportedError.
    virtual bool UseGravity() const { return false; }
    virtual void SetUseGravity(bool value);
    virtual float GravityMultiplier() const { return 1; }
    virtual void SetGravityMultiplier(float value);

    /// A way to go in this frame, besides its own. Add to it; each frame begins anew.
    virtual Vector3 Motion() const = 0;
    virtual void SetMotion(Vector3 value) = 0;
    virtual Vector3 ActualMotion() const { return Motion(); }
    /// What the ground adds in this frame, in units a second.
    Vector3 Velocity() const { return _velocity; }
    void SetVelocity(Vector3 value) { _velocity = value; }

    virtual NavigatorSize Size() const = 0;
    virtual void SetSize(NavigatorSize value) = 0;
    float Radius() const;
    virtual bool IsFlying() const = 0;
    virtual void SetIsFlying(bool value) = 0;
    /// Do the ways of others lead around it while it stands?
    virtual bool Carve() const { return false; }
    virtual void SetCarve(bool) {}
    /// How it dislikes slow ground: ways through it count this much longer.
    float SlowCost() const { return _slowCost; }
    void SetSlowCost(float value) { _slowCost = value; }

    bool CheckStuck() const { return _checkStuck; }
    void SetCheckStuck(bool value);
    bool IsStuck() const { return _isStuck; }
    bool IsInitialized() const { return _targetInternal.IsSet(); }

    FIELDS(Component)
    OPERATIONS(Stop, SetMoveSpeed, SetTurnSpeed, SetForceHoldPosition, SetCarve)

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnDeactivated() override { _usesPathfinding = false; }
    void OnDestroyed() override;
    void LateTick() final { UpdateStuck(); }

private:
    void UpdateStuck();
    void SetIsStuck(bool value);
    void TakeSnapshot();

    Ref<SceneObject> _targetInternal;    // stands where point orders lead
    bool _usesPathfinding = false;
    Vector3 _velocity{0};
    float _moveSpeedMultiplier = 1, _slowCost = 1;

    // Progress is measured from the last snapshot.
    bool _checkStuck = false, _isStuck = false;
    Vector3 _stuckPosition{0}, _stuckForward{0};
    double _latestStuckCheckTime = 0;
};
