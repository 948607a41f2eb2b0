/*
 * Holds what navigators have in common: orders to a point, the pathfinding switch and the watch
 * for being stuck. An order to a point moves a target object of its own and passes it to the
 * overload that follows objects, so OnCreated must have run before. LateTick compares the
 * character with its last snapshot; too little progress for too long raises Stuck.
 */
#include "Plugins/TavrikTech/Navigation/Navigator.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

COMPONENT(Navigator)

namespace {

constexpr double TimeUntilStuck = 0.5, TimeStuck = 1;

/// Less than this is no progress.
struct Progress {
    float sqrDistance, forwardDot;
};
// About 0.07 units or 2.6 degrees since the snapshot; either is enough.
constexpr Progress OnCompleteWay{0.005f, 0.999f};
/// At its end one turns about and gets nowhere: only distance counts.
constexpr Progress OnPartialWay{0.15f, -Math::Infinity};

}    // namespace

void Navigator::OnCreated() {
    // Not placed under the character, or the point would move along with it.
    _targetInternal =
        SceneObject::Create(sceneObject().Name() + "_MoveTarget", &Navigation::Instance().TargetsTransform());
}

void Navigator::OnDestroyed() { Destroy(_targetInternal); }

void Navigator::MoveTo(Vector3 position, bool usesPathfinding) {
    _targetInternal->SetPosition(position);
    MoveTo(_targetInternal, usesPathfinding);
}

void Navigator::WarpTo(const SceneObject& target, bool samplePosition) {
    WarpTo(target.Position(), target.Rotation(), samplePosition);
}

void Navigator::LookAt(Vector3 position, bool autoStop) {
    _targetInternal->SetPosition(position);
    LookAt(_targetInternal, autoStop);
}

NavigatorTargetType Navigator::CurrentTargetType() const {
    return Target() == _targetInternal ? NavigatorTargetType::Position : NavigatorTargetType::Transform;
}

void Navigator::SetForward(Vector3 direction) {
    if (glm::dot(direction, direction) < 0.00001f) return;
    SetRotation(Math::LookRotation(Math::Flat(direction), Rotation()));
}

void Navigator::SetUseGravity(bool) { throw NotSupportedError("this navigator cannot fall"); }
void Navigator::SetGravityMultiplier(float) { throw NotSupportedError("this navigator cannot fall"); }

float Navigator::Radius() const { return Navigation::Instance().GetAgentRadius(Size()); }

void Navigator::SetUsesPathfinding(bool value) {
    if (value == _usesPathfinding) return;
    _usesPathfinding = value;
    if (!value) return;
    // While pathfinding is off, UpdateStuck does nothing and the snapshot grows old. Kept, it
    // could make a navigator count as stuck as soon as it sets out.
    TakeSnapshot();
    SetIsStuck(false);
}

void Navigator::SetCheckStuck(bool value) {
    _checkStuck = value;
    if (!value) SetIsStuck(false);
}

void Navigator::SetIsStuck(bool value) {
    if (value == _isStuck) return;
    _isStuck = value;
    // Restarts the clock both ways: it measures how long the state lasts, and afterwards how long
    // it takes to get stuck again.
    _latestStuckCheckTime = Time::Now();
    // Comes last, so that listeners find the new state in place.
    if (value) Stuck.Raise(*this);
}

void Navigator::TakeSnapshot() {
    _stuckPosition = Position();
    _stuckForward = Forward();
    _latestStuckCheckTime = Time::Now();
}

void Navigator::UpdateStuck() {
    if (!_checkStuck || !UsesPathfinding()) return;
    const double elapsed = Time::Now() - _latestStuckCheckTime;
    if (_isStuck) {
        // The snapshot stays as it is, so somebody who still has not moved is reported again after
        // another TimeUntilStuck.
        if (elapsed >= TimeStuck) SetIsStuck(false);
        return;
    }
    const Progress& least = PathStatus() == NavigationPathStatus::Complete ? OnCompleteWay : OnPartialWay;
    // Somebody who stands without wanting to move is not blocked. On a partial way the limit of
    // minus infinity lets the turning test pass whatever the direction.
    const bool isBlocked = IsMoving() && Vector3Utils::SqrDistanceXZ(_stuckPosition, Position()) < least.sqrDistance &&
                           glm::dot(_stuckForward, Forward()) > least.forwardDot;
    if (!isBlocked) {
        // The clock starts anew with each bit of progress. On a complete way 0.07 units are due
        // within 0.5 s, so without turning, less than about 0.14 units a second counts as stuck.
        TakeSnapshot();
    } else if (elapsed >= TimeUntilStuck) {
        SetIsStuck(true);
    }
}
