/*
 * Moves a platform between two waypoints and takes navigators across on it. Tick decides when the
 * platform leaves, while OnLinkEnteredCoroutine brings one passenger aboard, waits for the far end
 * and walks it off. The two meet in the moving flag, the timers and the list of passengers. What
 * TakeOver changes on a navigator for the ride is put back by OnLinkExited.
 */
#include "Scripts/Game/Navigation/Elevator.h"

#include "Engine/Scene/SceneTweens.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Ground/PlatformGround.h"
#include "Plugins/TavrikTech/Navigation/INavigatorDriver.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Layer.h"

COMPONENT(Elevator)

namespace {

// Seconds.
constexpr float MoveToPlayerInterval = 2;
constexpr float DelayToMoveWhenCharacterStepIn = 0.5f, DelayToMoveAfterDestinationReached = 2;
constexpr float DelayToCall = 0.5f, DelayToStepOut = 0.5f, StuckTime = 3;

// Squared distances: about 0.1 for a waypoint and 0.22 for the exit.
constexpr float SqrAtWaypoint = 0.01f, SqrAtExit = 0.05f;

Ref<SceneObject> PlayerBody() {
    const Ref<CrewmateCharacter> character = Game::HasInstance() ? Game::Instance().Player()->Character() : nullptr;
    return character ? Ref(character->sceneObject()) : nullptr;
}

}    // namespace

void Elevator::OnCreated() {
    NavigationOffMeshLink::OnCreated();
    _platformGround = GetInChildren<PlatformGround>();
    _timeLeftToMove = DelayToMoveWhenCharacterStepIn;
    _timeLeftForMoveToPlayer = MoveToPlayerInterval;
}

// The running tween calls back into this object, so it must not outlive it.
void Elevator::OnDestroyed() { KillTagged(this); }

// The platform

void Elevator::Tick() {
    if (_isMoving) return;
    if (_platformGround->HasCharacter()) {
        const auto isBoarding = [](const Passenger& one) {
            return one.isBoarding && one.navigator && one.navigator->IsActive();
        };
        // Whoever is still walking to the waypoint holds the platform back. Navigators that are
        // gone or inactive do not count, or they would hold it forever.
        if (std::ranges::any_of(_passengers, isBoarding)) return;
        if (_timeLeftToMove > 0) {
            _timeLeftToMove -= Time::Delta();
        } else {
            // The platform stands at one end, so the farthest waypoint is the other one.
            MovePlatformToWaypoint(FarthestWaypointToPosition(_platformGround->sceneObject().Position()));
        }
        return;
    }
    // Set again in each frame that the platform rests empty, so the next to step on gets the full
    // delay.
    _timeLeftToMove = DelayToMoveWhenCharacterStepIn;
    if (_timeLeftForMoveToPlayer > 0) {
        _timeLeftForMoveToPlayer -= Time::Delta();
    } else if (const Ref<SceneObject> player = PlayerBody()) {
        // An empty platform follows the player to the nearer end. If it is there already nothing
        // moves, and the next look comes after the interval.
        MovePlatformToWaypoint(ClosestWaypointToPosition(player->Position()));
        _timeLeftForMoveToPlayer = MoveToPlayerInterval;
    }
}

const Ref<SceneObject>& Elevator::ClosestWaypointToPosition(Vector3 position) const {
    const float toA = Vector3Utils::SqrDistance(position, _waypointA->Position());
    // At equal distances A wins, so the farthest is then B and the two always differ.
    return toA > Vector3Utils::SqrDistance(position, _waypointB->Position()) ? _waypointB : _waypointA;
}

const Ref<SceneObject>& Elevator::FarthestWaypointToPosition(Vector3 position) const {
    return ClosestWaypointToPosition(position) == _waypointA ? _waypointB : _waypointA;
}

bool Elevator::IsPlatformAt(const Ref<SceneObject>& waypoint) const {
    const Vector3 platform = _platformGround->sceneObject().Position();
    // A platform that is only passing by does not count as being there.
    return !_isMoving && Vector3Utils::SqrDistance(platform, waypoint->Position()) < SqrAtWaypoint;
}

void Elevator::MovePlatformToWaypoint(const Ref<SceneObject>& waypoint) {
    if (IsPlatformAt(waypoint)) return;
    _isMoving = true;
    // The time comes from the whole way between the waypoints, wherever the platform starts: 12 at
    // a speed of 3 takes 4 seconds. Easing makes that speed an average.
    const float length = glm::distance(_waypointA->Position(), _waypointB->Position());
    MoveTo(_platformGround->sceneObject(), waypoint->Position(), length / _averageSpeed)
        .SetEase(Ease::InOutCubic)
        .SetTag(this)
        .OnComplete([this] { OnMoveTweenComplete(); });
}

void Elevator::OnMoveTweenComplete() {
    // Riders who stay on get this longer pause before the platform takes them back.
    _timeLeftToMove = DelayToMoveAfterDestinationReached;
    _timeLeftForMoveToPlayer = MoveToPlayerInterval;
    _latestMoveTweenCompleteTime = Time::Now();
    _isMoving = false;
}

// The ride

Sequence Elevator::OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject>,
                                          Ref<SceneObject> exit) {
    TakeOver(navigator);
    // Both ends are chosen once, before the passenger moves; halfway across, the nearer one would
    // change.
    const Ref<SceneObject> near = ClosestWaypointToPosition(navigator->Position());
    const Ref<SceneObject> far = FarthestWaypointToPosition(navigator->Position());

    navigator->LookAt(near, true);
    while (!IsPlatformAt(near)) {
        // A call waits until the platform is at rest and empty, and has been so for a moment since
        // its last arrival. Asked anew each frame, as another passenger or Tick may send it off
        // first.
        const bool isFree =
            !_isMoving && !_platformGround->HasCharacter() && Time::Now() - _latestMoveTweenCompleteTime > DelayToCall;
        if (isFree) MovePlatformToWaypoint(near);
        co_await NextFrame();
    }
    // Marked before the first step, since Tick would otherwise count down as soon as the ground
    // notices the passenger.
    SetIsBoarding(navigator, true);
    navigator->MoveTo(near, false);
    co_await Until(
        [&] { return Vector3Utils::SqrDistanceXZ(navigator->Position(), near->Position()) <= SqrAtWaypoint; });
    SetIsBoarding(navigator, false);
    navigator->LookAt(exit, true);
    // Nothing here starts the ride: with the boarding mark gone, Tick's countdown does.
    co_await Until([&] { return IsPlatformAt(far); });
    co_await Seconds(DelayToStepOut);

    navigator->MoveTo(exit->Position(), false);
    for (float timeLeft = StuckTime; Vector3Utils::SqrDistanceXZ(navigator->Position(), exit->Position()) > SqrAtExit;
         co_await NextFrame()) {
        timeLeft -= Time::Delta();
        // After three seconds without reaching the exit the passenger is put there, so that a
        // blocked way cannot keep it in the link.
        if (timeLeft >= 0) continue;
        navigator->WarpTo(exit->Position(), navigator->Rotation(), true);
        break;
    }
    // If others are still aboard, the platform waits this long again after someone has left it.
    _timeLeftToMove = DelayToMoveWhenCharacterStepIn;
}

void Elevator::TakeOver(const Ref<CharacterControllerNavigator>& navigator) {
    Ref<Component> driver;
    for (Component* component : navigator->sceneObject().Components()) {
        // Only a driver that is switched on is remembered, so leaving the link does not wake one
        // that was off before. It rests during the ride, or it would steer against the coroutine.
        if (component->IsEnabled() && dynamic_cast<INavigatorDriver*>(component)) driver = component;
    }
    _passengers.push_back({navigator, driver});
    if (driver) driver->SetEnabled(false);
    navigator->sceneObject().SetLayer(Layer::CharacterPhysicPassCharacter());
}

void Elevator::SetIsBoarding(const Ref<CharacterControllerNavigator>& navigator, bool isBoarding) {
    for (Passenger& passenger : _passengers) {
        if (passenger.navigator == navigator) passenger.isBoarding = isBoarding;
    }
}

void Elevator::OnLinkExited(CharacterControllerNavigator& navigator) {
    const auto isIt = [&](const Passenger& passenger) { return passenger.navigator.Get() == &navigator; };
    const auto found = std::ranges::find_if(_passengers, isIt);
    // A navigator that was not taken over has nothing to get back.
    if (found == _passengers.end()) return;
    // Copied out first, because erasing the passenger ends the life of the entry.
    const Ref<Component> driver = found->driver;
    _passengers.erase(found);
    navigator.sceneObject().SetLayer(Layer::CharacterPhysicDefault());
    if (driver) driver->SetEnabled(true);
}
