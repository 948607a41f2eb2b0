/*
 * Walks, turns and drops a body through its CharacterController. Orders such as MoveTo and LookAt
 * only store a target and flags; Tick then carries them out. UpdateMove gathers the frame's steps
 * in _motion and the wanted facing in _rotation, UpdatePosition adds pushes and gravity and moves
 * the controller, and UpdateRotation turns the object. Paths are requested at intervals and taken
 * over in EvaluatePathfinding. The speed measured after the move decides whether the body counts
 * as blocked or standing, and so whether its obstacle is on.
 */
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"

#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Navigation/NavigationOffMeshLink.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

COMPONENT(CharacterControllerNavigator)

namespace {

constexpr float BodyHeight = 2, SkinWidth = 0.05f;
constexpr float CarveSpeedThreshold = 0.001f;    // who is not faster stands
constexpr float PathfindingInterval = 0.2f;      // seconds
constexpr float SqrArrivalDistance = 0.1f * 0.1f;
constexpr float SqrBlockedArrivalDistance = 0.25f * 0.25f;    // the mesh reaches up to 0.2 into round things
constexpr float SqrNothingToWalk = 0.02f * 0.02f;
constexpr float NoDirection = 0.05f;    // nearer things are no reason to turn
constexpr float FacingAngle = 1;
constexpr int GroundedFramesAtActivation = 2;    // until the controller knows better
constexpr float ImpulseLeftAfterSecond = 0.1f, SqrLeastImpulse = 0.01f;
constexpr float DepenetrationTime = 0.1f;

}    // namespace

// Life

void CharacterControllerNavigator::OnCreated() {
    Navigator::OnCreated();
    _controller = Get<CharacterController>();
    if (!_controller) return;

    const Navigation& navigation = Navigation::Instance();
    const NavigationAgent& agent = NavigationSettings::Get().Agents().at(std::size_t(_size));
    _controller->SetSkinWidth(SkinWidth);
    // The skin comes off both ends and off the radius below, so that body and skin together keep
    // the agent's size: 2 - 2 * 0.05 = 1.9.
    _controller->SetHeight(BodyHeight - 2 * SkinWidth);
    _controller->SetCenter(Math::Up * (BodyHeight / 2));
    _controller->SetSlopeLimit(agent.maxSlope);
    _controller->SetStepOffset(agent.climb);
    _controller->SetRecoversOverlaps(true);
    _controller->SetRadius(agent.radius - SkinWidth);

    // The obstacle is no child of the body, so UpdateObstacle has to copy the position and
    // OnDestroyed has to destroy it.
    SceneObject& obstacle = SceneObject::Create(sceneObject().Name() + "_Obstacle", &navigation.ObstaclesTransform());
    _navMeshObstacle = obstacle.Add<NavigationObstacle>();
    _navMeshObstacle->SetShape(NavigationObstacle::Shape::Capsule);
    _navMeshObstacle->SetRadius(agent.radius);
    _navMeshObstacle->SetHeight(BodyHeight);
    _navMeshObstacle->SetCenter(Math::Up * (BodyHeight / 2));
    UpdateObstacle();
}

void CharacterControllerNavigator::OnActivated() {
    if (!_controller) return SetEnabled(false);
    _rotation = sceneObject().Rotation();
    SetUsesPathfinding(false);
    SetVelocity(Vector3(0));
    _motion = Vector3(0);
    _smoothRotationVelocity = 0;
    _controller->SimpleMove(Vector3(0));
    // Activated in frame 100, it counts as grounded up to and including frame 102. Gravity asks
    // the controller itself and ignores this grace.
    _latestGravitySetFrameCount = Time::Frame() + GroundedFramesAtActivation;
}

void CharacterControllerNavigator::OnDeactivated() {
    Navigator::OnDeactivated();
    if (_navMeshObstacle) _navMeshObstacle->SetEnabled(false);
}

void CharacterControllerNavigator::OnDestroyed() {
    Navigator::OnDestroyed();
    if (_navMeshObstacle) Destroy(_navMeshObstacle->sceneObject());
    // From here on MoveTo, LookAt, Stop and WarpTo return at once.
    _controller = nullptr;
}

// Orders

void CharacterControllerNavigator::MoveTo(const Ref<SceneObject>& target, bool usesPathfinding) {
    if (!_controller) return;
    SetUsesPathfinding(usesPathfinding);
    const Vector3 position = target->Position();
    if (Vector3Utils::SqrDistanceXZ(Position(), position) < SqrNothingToWalk) {
        // Without a target, TargetPosition answers the body's own position.
        _target = nullptr;    // a walk under way ends here
        _path.GoStraightTo(Position());
        return;
    }
    // Somebody on a way keeps to it until the new one is known.
    if (!IsMoving() || _path.CornerCount() == 0) _path.GoStraightTo(position);
    // A time of zero makes the next UpdatePathfinding ask at once instead of waiting for the
    // interval.
    if (_path.EndsEarly()) _pathfindingUpdateTimeLeft = 0;    // or it would stop there
    _target = target;
    _autoStop = true;
    _holdPositionInternal = false;
    _isUpdatingMove = true;
}

void CharacterControllerNavigator::LookAt(const Ref<SceneObject>& target, bool autoStop) {
    if (!_controller) return;
    // Within one degree there is nothing to do, and an order under way goes on untouched.
    if (autoStop && Math::Angle(Forward(), Math::Flat(target->Position() - Position())) < FacingAngle) return;
    _target = target;
    _autoStop = autoStop;
    // This makes UpdateMove turn only; the new target has replaced that of a walk.
    _holdPositionInternal = true;
    _isUpdatingMove = true;
}

void CharacterControllerNavigator::Stop() {
    if (!_controller) return;
    _isUpdatingMove = false;
    _holdPositionInternal = false;
    _target = nullptr;
    // Comes after the target is cleared: the straight path that replaces the old one then leads to
    // the body's own position.
    SetUsesPathfinding(false);
}

void CharacterControllerNavigator::LeaveLink() {
    if (_link) _link->LetGo(*this);
}

void CharacterControllerNavigator::WarpTo(Vector3 position, const Quaternion& rotation, bool samplePosition) {
    if (!_controller) return;
    if (samplePosition) position = Navigation::Instance().SamplePosition(position, *this);
    Run(WarpToSequence(position, rotation), this, Segment::Physics);
}

Sequence CharacterControllerNavigator::WarpToSequence(Vector3 position, Quaternion rotation) {
    co_await NextFrame();
    sceneObject().SetPlace(position, rotation);
    _rotation = rotation;
    // A frame already past ends the grace of IsGrounded, so after a warp the controller's own
    // answer counts.
    _latestGravitySetFrameCount = Time::Frame() - 1;
}

void CharacterControllerNavigator::DepenetrateCharacter() {
    if (!Navigation::HasInstance()) return;
    const Vector3 target = Navigation::Instance().SamplePosition(Position(), *this);
    // Closer than 0.1 on the ground plane is good enough; height is not compared.
    if (Vector3Utils::SqrDistanceXZ(Position(), target) < SqrArrivalDistance) return;
    Run(DepenetrateCharacterSequence(target), this, Segment::Physics);
}

Sequence CharacterControllerNavigator::DepenetrateCharacterSequence(Vector3 target) {
    Vector3 position = Position(), speed{0};
    while (Vector3Utils::SqrDistanceXZ(Position(), target) >= SqrArrivalDistance) {
        // SmoothDamp keeps its speed in the variable between frames, so it has to live outside the
        // loop.
        position = Math::SmoothDamp(position, target, speed, DepenetrationTime, Time::Delta());
        SetPosition(position);
        co_await NextFrame();
    }
    // Covers the last bit, less than 0.1, in one step and takes over the height of the target
    // exactly.
    SetPosition(target);
}

// Its way

Vector3 CharacterControllerNavigator::TargetPosition() const { return _target ? _target->Position() : Position(); }

Vector3 CharacterControllerNavigator::NextMoveCorner() const {
    // Someone who holds position only turns, and therefore faces the target itself, not the next
    // corner.
    const Vector3* corner = UsesPathfinding() && !HoldPosition() ? _path.NextCorner() : nullptr;
    return corner ? *corner : TargetPosition();
}

void CharacterControllerNavigator::SetUsesPathfinding(bool value) {
    if (value == UsesPathfinding()) return;
    if (value) {
        _pathfindingUpdateTimeLeft = 0;
    } else {
        _path.GoStraightTo(TargetPosition());
    }
    Navigator::SetUsesPathfinding(value);
}

void CharacterControllerNavigator::UpdatePathfinding() {
    if (!UsesPathfinding()) return;
    _pathfindingUpdateTimeLeft -= Time::Delta();
    if (_pathfindingUpdateTimeLeft > 0) return;
    // At 0.016 seconds a frame, the 13th frame after a request makes the next one.
    _pathfindingUpdateTimeLeft = PathfindingInterval;
    Navigation::Instance().RequestCalculation(*this);
}

void CharacterControllerNavigator::EvaluatePathfinding() {
    // Either may have changed between the request and this call.
    if (!UsesPathfinding() || !_target) return;
    Navigation& navigation = Navigation::Instance();
    Vector3 goal = _target->Position();
    NavigationHit hit;
    // Takes x and z from the mesh but keeps the target's height. If no point is found, the path is
    // calculated to the target as it is.
    if (navigation.SamplePosition(goal, hit, *this)) goal = {hit.position.x, goal.y, hit.position.z};
    _path.Follow(navigation.CalculatePath(*this, goal), _target->Position());
    PathChanged.Raise(*this);
}

Vector3 CharacterControllerNavigator::GetPredictedPosition(float time) const {
    if (!_controller || !IsMoving()) return Position();
    const float distance = time * _actualSpeed;
    // At speed 4, half a second means 2 units: along the path, or at the target if the path yields
    // no such point; without pathfinding, straight ahead.
    const Vector3 position = UsesPathfinding() ? _path.After(Position(), distance).value_or(TargetPosition())
                                               : Position() + Forward() * distance;
    return Navigation::Instance().SamplePosition(position, *this);
}

// Each frame

void CharacterControllerNavigator::Tick() {
    // The order matters: UpdatePosition spends the _motion that UpdateMove has gathered, and
    // UpdateRotation applies the _rotation that it has set.
    UpdateMove();
    UpdatePosition();
    UpdatePathfinding();
    UpdateRotation();
}

void CharacterControllerNavigator::UpdateMove() {
    if (!_isUpdatingMove) return;
    if (HoldPosition()) {
        // Without _autoStop the order stays, and the body keeps turning after a target that moves.
        if (TurnTo(TargetPosition() - Position()) && _autoStop) _isUpdatingMove = false;
        return;
    }
    // The path stops short of the target and its corners are used up, so there is nothing left to
    // follow.
    if (_path.EndsEarly() && PathCornerCount() == 0) return Stop();

    // Something may keep it from the last few steps.
    const bool isBlocked = _actualSpeed <= CarveSpeedThreshold && Math::Flat(_actualMotion) != Vector3(0);
    const Vector3 end = _path.End(TargetPosition());
    // Motion was asked for in the last frame but gave no speed. Then 0.25 from the end counts as
    // arrived, instead of the usual 0.1.
    if (isBlocked && Vector3Utils::SqrDistanceXZ(Position(), end) < SqrBlockedArrivalDistance) {
        _isUpdatingMove = false;
        return;
    }
    // One frame may lead round several corners, each leg from where the one before has ended.
    Vector3 from = Position();
    for (float timeLeft = Time::Delta();; _path.CornerReached()) {
        const Vector3 way = Math::Flat(NextMoveCorner() - from);
        // Has to come before WalkSpeed, which reads the _isTurningInternal that is set here.
        TurnTo(way);
        const float distance = glm::length(way), step = WalkSpeed(way) * timeLeft;
        if (distance > step) {
            // A way of (3, 0, 4) is 5 long; with a step of 0.1 it adds (0.06, 0, 0.08).
            _motion += way * (step / distance);
            return;
        }
        _motion += way;
        from += way;
        // A leg of 0.25 with a step of 1 uses a quarter of the time, so three quarters remain for
        // the next. The test avoids a division by zero.
        if (step > 0) timeLeft *= 1 - distance / step;
        // Written as a negation because comparisons with NaN are false: a position that is not a
        // number ends the loop, too.
        if (!(Vector3Utils::SqrDistanceXZ(from, TargetPosition()) >= SqrArrivalDistance)) {
            _isUpdatingMove = false;
            return;
        }
    }
}

bool CharacterControllerNavigator::TurnTo(Vector3 way) {
    way = Math::Flat(way);
    // A way too short to have a direction counts as faced already.
    const float angle = glm::length(way) > NoDirection ? Math::Angle(Forward(), way) : 0;
    // At 3600 degrees a second, a frame of 0.02 seconds allows 72 degrees.
    const float maxTurn = Time::Delta() * _turnSpeed;
    _isTurningInternal = angle > FacingAngle;
    // With the rotation frozen the angle is still measured, so the walk slows and the result is
    // the same, but _rotation stays.
    if (angle > 0 && !_freezeRotation) {
        const float side = Vector3Utils::CrossY(Forward(), way) >= 0 ? 1.0f : -1.0f;
        // If the rest fits into this frame, it takes the exact direction, which prevents swinging
        // past it.
        _rotation = maxTurn < angle ? _rotation * Math::FromEuler({0, side * maxTurn, 0}) : Math::LookRotation(way);
    }
    return maxTurn >= angle;
}

float CharacterControllerNavigator::WalkSpeed(Vector3 way) const {
    const float angle = _isTurningInternal ? Math::Angle(way, Forward()) : 0;
    // With weight 1, 90 degrees off leaves half the speed and 180 degrees none; with weight 0.5,
    // 180 degrees leaves half.
    return (1 - angle / 180 * _speedAngularMalusWeight) * ActualMoveSpeed();
}

void CharacterControllerNavigator::UpdatePosition() {
    const Vector3 before = Position();
    const float seconds = Time::Delta();
    // _motion is a distance for this frame, while the impulse and Velocity() are per second and
    // need the time.
    _actualMotion = _motion + (_impulseVelocity + Velocity()) * seconds;
    // Velocity holds for one frame; whoever wants to go on sets it again.
    SetVelocity(Vector3(0));

    if (!_useGravity || _controller->IsGrounded()) {
        _gravitySpeed = 0;
    } else {
        // _gravitySpeed counts downwards as positive, hence the minus. With gravity -10,
        // multiplier 2 and frames of 0.1 seconds, it grows by 2 a frame and reaches a limit of 20
        // after ten.
        _gravitySpeed -= _gravityMultiplier * Physics::Gravity().y * seconds;
        _gravitySpeed = std::min(_gravitySpeed, _maxFallingSpeed);
    }
    // Pressed down on the ground, it keeps to slopes and steps.
    const float down = _useGravity && _controller->IsGrounded() ? ActualMoveSpeed() : _gravitySpeed;
    _actualMotion.y -= down * seconds;

    // The length is squared, so this means 0.00001 units. A shorter step is not made; its _motion
    // stays and adds up until a later frame.
    if (_controller->IsEnabled() && glm::dot(_actualMotion, _actualMotion) >= 1e-10f) {
        _controller->Move(_actualMotion);
        _motion = Vector3(0);
        const bool lasts = glm::dot(_impulseVelocity, _impulseVelocity) > SqrLeastImpulse;
        // The power makes the fading independent of the frame rate: half a second leaves 0.1 ^
        // 0.5, about 0.32, however many frames it took. At 0.1 units a second or less, the rest is
        // dropped.
        _impulseVelocity *= lasts ? std::pow(ImpulseLeftAfterSecond, seconds) : 0;
    }
    if (seconds > 0) {
        constexpr float SmoothTime = 0.01f;
        // Measured from the place really reached, so someone pushing against a wall has no speed.
        // UpdateMove and UpdateObstacle rely on that.
        const float speed = glm::distance(before, Position()) / seconds;
        _actualSpeed = Math::SmoothDamp(_actualSpeed, speed, _smoothSpeedVelocity, SmoothTime, seconds);
    }
    UpdateObstacle();
}

void CharacterControllerNavigator::UpdateRotation() {
    Quaternion rotation = _rotation;
    if (_smoothRotationTime > 0) {
        const float goal = Math::ToEuler(_rotation).y;
        // Shifts the present yaw by whole turns to within 180 degrees of the goal. From 10 to 350,
        // the remainder of 340 is -20, so it starts at 370 and turns 20 degrees back instead of
        // 340 forward.
        const float yaw = goal - std::remainder(goal - Math::ToEuler(sceneObject().Rotation()).y, 360.0f);
        rotation = Math::FromEuler(
            {0, Math::SmoothDamp(yaw, goal, _smoothRotationVelocity, _smoothRotationTime, Time::Delta()), 0});
    }
    if (rotation != sceneObject().Rotation()) sceneObject().SetRotation(rotation);
}

// What it is

bool CharacterControllerNavigator::IsGrounded() const {
    // Without a controller nothing can fall, so that counts as grounded.
    return !_controller || _controller->IsGrounded() || Time::Frame() <= _latestGravitySetFrameCount;
}

void CharacterControllerNavigator::SetUseGravity(bool value) {
    if (value == _useGravity) return;
    _useGravity = value;
    if (!value) return;
    // Grounded for the rest of this frame, and the fall starts from rest.
    _latestGravitySetFrameCount = Time::Frame();
    _gravitySpeed = 0;
}

void CharacterControllerNavigator::SetSize(NavigatorSize value) {
    _size = value;
    if (_navMeshObstacle) _navMeshObstacle->SetRadius(Radius());
}

void CharacterControllerNavigator::SetCarve(bool value) {
    _carve = value;
    UpdateObstacle();
}

void CharacterControllerNavigator::UpdateObstacle() {
    if (!_navMeshObstacle) return;
    const bool isOn = IsActive() && _carve && _actualSpeed <= CarveSpeedThreshold;
    SceneObject& obstacle = _navMeshObstacle->sceneObject();
    // Moved before it is switched on, so that it does not appear at its former place.
    if (isOn && obstacle.Position() != Position()) obstacle.SetPosition(Position());
    _navMeshObstacle->SetEnabled(isOn);
}
