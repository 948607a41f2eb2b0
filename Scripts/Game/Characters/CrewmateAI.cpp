/*
 * Runs the behaviour of a crewmate as one sequence at a time and gets its body to where that needs
 * it. SetState is the only switch: it starts the sequence of a state, or for None stops the
 * sequence, the waiting and the walking. Each way records its goal in _latestDestinationPosition,
 * to which waiting, warping and the rescue in Tick return. A pause keeps reservations and targets,
 * while LetGo gives them up.
 */
#include "Scripts/Game/Characters/CrewmateAI.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIEmote.h"

COMPONENT(CrewmateAI)

namespace {

constexpr float StandUpTime = 2.5f;
constexpr float SilenceTime = 3;     // between two lines of one crewmate
constexpr float SqrEarshot = 110;    // from the middle of the picture

constexpr float SqrArrivalDistance = 0.1f, SqrOnTheSpot = 0.001f;
constexpr float ShortestWait = 0.5f, LongestWait = 1.5f;    // for others to go out of its way
constexpr float SqrProgress = 1;
constexpr float TimeWithoutProgress = 2;
constexpr float LowestGround = -1;
constexpr float TimeUntilLost = 3, TimeAfterWarp = 1;

}    // namespace

// Its life.

void CrewmateAI::OnCreated() {
    _character = Get<CrewmateCharacter>();
    _navigator = Get<CharacterControllerNavigator>();
    _navigator->Stuck.Add(this, &CrewmateAI::NavigatorStuck);
    _navigator->SetCheckStuck(true);
}

void CrewmateAI::OnActivated() {
    _character->RestoreLayer();
    // One who is paused stays without a state until SetIsPaused lets it go on.
    if (!_isPaused) SetState(StateType::Idle);
}

void CrewmateAI::OnDeactivated() {
    // A paused one keeps what it was about. If it is still inactive when the pause ends,
    // SetIsPaused lets go instead.
    if (!_isPaused) LetGo();
}

/// Of all that it was about. Somebody else moves the body now.
void CrewmateAI::LetGo() {
    // First, so that the sequence has stopped before its reservations and targets are taken away.
    SetState(StateType::None);
    _job.Release();
    _seat.Release();
    _targetSupply = nullptr;
    _targetStorage = nullptr;
    _targetBuilding = nullptr;
    _targetItemData = nullptr;
    _needToEat = false;
    if (const auto& animator = _character->CharacterAnimation()->Animator()) {
        animator->SetBool(CharacterAnimatorHash::IsSitting, false);
    }
}

void CrewmateAI::SetState(StateType state) {
    // In the order of StateType.
    static constexpr Sequence (CrewmateAI::*Sequences[])() = {
        nullptr,
        &CrewmateAI::Idle,
        &CrewmateAI::Strolling,
        &CrewmateAI::Resting,
        &CrewmateAI::Factoring,
        &CrewmateAI::Building,
        &CrewmateAI::Collecting,
        &CrewmateAI::Storing,
        &CrewmateAI::Eating,
    };
    _state = state;
    if (state != StateType::None) {
        _stateSequence.Start((this->*Sequences[int(state)])(), this);
        return;
    }
    // For None only. A wait goes on through a change between other states, but here it would later
    // move a body that is not its own to move.
    _stateSequence.Stop();
    _wait.Stop();
    _character->SetCurrentAction(CrewmateCharacter::Action::None);
    _navigator->Stop();
}

void CrewmateAI::SetIsPaused(bool isPaused) {
    // A second pause in a row would otherwise remember None as the state to return to.
    if (isPaused == _isPaused) return;
    _isPaused = isPaused;
    if (isPaused) {
        _stateBeforePaused = _state;
        if (_state == StateType::None) return;    // somebody else moves the body
        // Read before SetState clears it.
        _actionBeforePaused = _character->CurrentAction();
        SetState(StateType::None);
    } else if (_stateBeforePaused == StateType::None) {
        // It had no state when the pause began, but has been activated since.
        if (IsActive()) SetState(StateType::Idle);
    } else if (IsActive()) {
        _character->SetCurrentAction(_actionBeforePaused);
        SetState(_stateBeforePaused);
    } else {
        LetGo();
    }
}

bool CrewmateAI::IsWorking() const {
    const bool hasWork =
        _state == StateType::Building || _state == StateType::Collecting || _state == StateType::Factoring;
    // On the way to work it does not count as working, and so costs the crew no energy.
    return hasWork && !_navigator->IsMoving();
}

void CrewmateAI::OnUnlock() { ::Run(UnlockSequence(), this); }

Sequence CrewmateAI::UnlockSequence() {
    const Ref<Animator> animator = _character->CharacterAnimation()->Animator();
    if (animator->GetBool(CharacterAnimatorHash::IsSitting)) {
        animator->SetBool(CharacterAnimatorHash::IsSitting, false);
        co_await Seconds(StandUpTime);
    }
    // The player may have taken over the body while it stood up.
    if (GamePlayer::IsPlayer(*_character)) co_return;
    // Before the message, because ShowMessage is silent for a disabled one.
    SetEnabled(true);
    ShowMessage(CrewmateMessages::Type::Unlock, 1);
}

void CrewmateAI::ShowMessage(CrewmateMessages::Type type, float probability) {
    // The dice come last, and a failed throw leaves the time alone, so it does not start a new
    // silence.
    if (!IsEnabled() || Time::Now() - _latestShowMessageTime < SilenceTime || Random::Value() >= probability) return;
    _latestShowMessageTime = Time::Now();
    UIEmote& chat = GameUI::Instance().Screen<UIEmote>();
    const Vector3 middle = TargetCamera::Instance().TargetPosition();
    if (Vector3Utils::SqrDistance(sceneObject().Position(), middle) > SqrEarshot) {
        chat.ShowScreenspace(type, *_character);
    } else {
        chat.ShowWorldspace(type, *_character);
    }
}

// Its ways.

void CrewmateAI::MoveToDestination(Vector3 position) {
    _latestDestinationPosition = Navigation::Instance().SamplePosition(position, *_navigator);
    // Only the goal has changed so far; WaitSequence sets out for it when it ends.
    if (_wait.IsRunning()) return;    // it goes there afterwards
    // It faces what it came for: wanted at (3, 0, 0) with the nearest walkable point at (2, 0, 0),
    // it looks along (1, 0, 0). If both are the same point, it looks the way it came.
    Vector3 forward = Math::Flat(position - _latestDestinationPosition);
    if (glm::dot(forward, forward) < SqrOnTheSpot) forward = Math::Flat(position - _navigator->Position());
    _latestDestinationForward = forward;
    _navigator->MoveTo(_latestDestinationPosition, true);
}

NavigationPositionGroup::INavigatorInfo CrewmateAI::MoveToPlace(Reservation& reservation,
                                                                const Ref<NavigationPositionGroup>& group) {
    NavigationPositionGroup::INavigatorInfo place;
    // The result stays empty if there is no active group or the reservation is refused; nothing
    // moves then.
    if (!group || !group->IsActive() || !reservation.Take(*group)) return place;
    group->AddAndMove(*_navigator, place);
    // The group moves the navigator itself, so the goal has to be noted here for waiting and
    // warping.
    _latestDestinationPosition = place->Waypoint->Position();
    return place;
}

bool CrewmateAI::HasWayTo(Vector3 position) const {
    const Navigation& ways = Navigation::Instance();
    NavigationPath path;
    // A path that ends partway is no way.
    return ways.CalculatePath(*_navigator, ways.SamplePosition(position, *_navigator), path) &&
           path.status == NavigationPathStatus::Complete;
}

bool CrewmateAI::IsAtDestination() const {
    // Height is left out, so a goal a little above or below the body still counts as reached.
    return Vector3Utils::SqrDistanceXZ(_navigator->Position(), _latestDestinationPosition) <= SqrArrivalDistance;
}

bool CrewmateAI::HasLostItsWay() const { return _navigator->PathStatus() != NavigationPathStatus::Complete; }

void CrewmateAI::StopAndFace(const SceneObject& target) {
    _navigator->Stop();
    _navigator->LookAt(target.Position(), true);
}

/// Whoever else moves the body finds its own way out.
void CrewmateAI::NavigatorStuck(Navigator&) {
    if (_state != StateType::None) _wait.Start(WaitSequence(), this);
}

Sequence CrewmateAI::WaitSequence() {
    _navigator->Stop();
    co_await Seconds(Random::Range(ShortestWait, LongestWait));
    // MoveToDestination only takes note while _wait runs, so the handle is cleared before it is
    // called.
    _wait = {};
    // If something has set it moving since, that goes on undisturbed.
    if (!_navigator->IsMoving()) MoveToDestination(_latestDestinationPosition);
}

void CrewmateAI::WarpToDestination(bool isInstant) {
    const Quaternion rotation = Math::LookRotation(_latestDestinationForward, _navigator->Rotation());
    if (isInstant) {
        _navigator->WarpTo(_latestDestinationPosition, rotation, true);
    } else {
        _character->WarpToWithFade(_latestDestinationPosition, rotation, true);
    }
}

/// Two who meet in a narrow place may sidestep each other for ever: then one of them waits.
void CrewmateAI::CheckProgress() {
    const Vector3 place = _navigator->Position();
    // Standing still, or getting more than one unit away from the last mark, sets a new mark.
    // Walking for over two seconds within that circle counts as stuck.
    if (!_navigator->IsMoving() || Vector3Utils::SqrDistanceXZ(place, _latestProgressPosition) > SqrProgress) {
        _latestProgressPosition = place;
        _latestProgressTime = Time::Now();
    } else if (Time::Now() - _latestProgressTime > TimeWithoutProgress) {
        NavigatorStuck(*_navigator);
    }
}

/// Brings it back if it has fallen, or where it wants to be if it finds no way there, walking, waiting or shut in.
void CrewmateAI::Tick() {
    CheckProgress();
    // After a warp this time lies a second ahead, and nothing is judged until then.
    if (Time::Now() < _latestTimeOnWay) return;
    // Renewed for as long as all is well, so the clock runs only while it has a state, no complete
    // path and is not there yet.
    if (_state == StateType::None || !HasLostItsWay() || IsAtDestination()) _latestTimeOnWay = Time::Now();
    const bool hasFallen = _state != StateType::None && sceneObject().Position().y < LowestGround;
    // A fall is mended at once, a lost way after three seconds.
    if (!hasFallen && Time::Now() - _latestTimeOnWay <= TimeUntilLost) return;
    WarpToDestination(false);
    // Gives the warp time to finish. One that is still lost is warped again after 1 + 3 seconds at
    // the earliest.
    _latestTimeOnWay = Time::Now() + TimeAfterWarp;
}
