/*
 * Carries out one order at a time by setting the position directly. MoveTo, LookAt and Stop only
 * note the order; Tick then walks or turns, adds the pushes collected since the last tick and
 * measures the speed from the way really made. With pathfinding, Walk asks Navigation for a new
 * path each tick and heads for its next corner, otherwise straight for the target.
 */
#include "Plugins/TavrikTech/Navigation/NavMeshAgentNavigator.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"

COMPONENT(NavMeshAgentNavigator)

void NavMeshAgentNavigator::MoveTo(const Ref<SceneObject>& target, bool usesPathfinding) {
    SetUsesPathfinding(usesPathfinding);
    _target = target;
    _order = Order::Move;
    // Reset here, so that IsMoving is true at once and not only after the next Tick.
    _hasArrived = false;
}

void NavMeshAgentNavigator::LookAt(const Ref<SceneObject>& target, bool autoStop) {
    _target = target;
    // Without it the order stays, and the body keeps turning after a target that moves.
    _autoStop = autoStop;
    _order = Order::Turn;
}

void NavMeshAgentNavigator::Stop() {
    _target = nullptr;
    _order = Order::None;
    SetUsesPathfinding(false);
}

void NavMeshAgentNavigator::WarpTo(Vector3 position, const Quaternion& rotation, bool samplePosition) {
    if (samplePosition) position = Navigation::Instance().SamplePosition(position, *this);
    // The order is left as it is: a body on its way walks on from the new place.
    sceneObject().SetPlace(position, rotation);
}

void NavMeshAgentNavigator::Tick() {
    const float seconds = Time::Delta();
    // No time passes in a pause, and the speed below is divided by it.
    if (seconds <= 0) return;
    const Vector3 before = Position();
    if (_order == Order::Move) Walk();
    if (_order == Order::Turn && TurnTo(TargetPosition() - before) && _autoStop) _order = Order::None;

    // Motion is a way, velocity a speed: over 0.5 seconds a motion of 1 and a velocity of 2 each
    // give 1. Both are cleared, so whoever wants to push on must set them again.
    const Vector3 push = Motion() + Velocity() * seconds;
    SetMotion(Vector3(0));
    SetVelocity(Vector3(0));
    // A push may lead off the walkable ground, so the result is put back on it.
    if (push != Vector3(0)) SetPosition(Navigation::Instance().SamplePosition(Position() + push, *this));
    _actualSpeed = glm::distance(before, Position()) / seconds;
}

void NavMeshAgentNavigator::Walk() {
    Vector3 goal = TargetPosition();
    bool isLastLeg = true;
    if (UsesPathfinding()) {
        Navigation& navigation = Navigation::Instance();
        if (!navigation.IsEnabled()) return;    // there is no ground yet
        _path.Follow(navigation.CalculatePath(*this, goal), goal);
        if (_path.Status() != NavigationPathStatus::Complete && _path.CornerCount() == 0) {
            _hasArrived = true;    // as near as it gets
            return;
        }
        const Vector3* corner = _path.NextCorner();
        // No corner left means that only the target itself remains. Reaching a corner is not an
        // arrival.
        isLastLeg = !corner;
        goal = corner ? *corner : navigation.SamplePosition(goal, *this);
    }
    TurnTo(goal - Position());
    SetPosition(Math::MoveTowards(Position(), goal, ActualMoveSpeed() * Time::Delta()));
    _hasArrived = isLastLeg && Position() == goal;
    // With pathfinding the order stays, so a target that moves on makes _hasArrived false again.
    if (_hasArrived && !UsesPathfinding()) _order = Order::None;
}

bool NavMeshAgentNavigator::TurnTo(Vector3 way) {
    const Quaternion goal = Math::LookRotation(Math::Flat(way), Rotation());
    SetRotation(Math::RotateTowards(Rotation(), goal, TurnSpeed() * Time::Delta()));
    return Math::Angle(Rotation(), goal) < 1;
}
