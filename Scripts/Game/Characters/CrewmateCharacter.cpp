/*
 * Moves and animates a crewmate, whether the AI or the player directs it. UpdateStats turns card
 * ranks, ratings and energy into speeds and powers; a speed reaches the navigator as base value
 * times multiplier, and Tick eases rises in. SetCurrentAction runs one looping sequence, which
 * plays the swings and raises ActionAnimationHit for others to react to. Controller hits are
 * sorted by slope and collider: ground feeds the respawn position, other crewmates are pushed, and
 * steep surfaces throw the body back.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Animations/CharacterHeadTracker.h"
#include "Scripts/Game/Characters/ActionRange.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Characters/ParagliderCharacter.h"
#include "Scripts/Game/Characters/StaminaCharacter.h"
#include "Scripts/Game/Characters/SwimCharacter.h"
#include "Scripts/Game/FX/CharacterFX.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"
#include "Scripts/Game/Utils/AnimatorHash.h"

COMPONENT(CrewmateCharacter,
          {.needs = {&CharacterControllerNavigator::Class(), &CrewmateAI::Class(), &StaminaCharacter::Class(),
                     &SwimCharacter::Class(), &ParagliderCharacter::Class()}})

namespace {

constexpr float SpeedSmoothTime = 0.2f;
constexpr float PlayerMoveSpeed = 6, PlayerTurnSpeed = 3600;
constexpr float CrewMoveSpeed = 4, CrewTurnSpeed = 360;
constexpr float StepUpSpeed = 12;    // parts of the way a second
constexpr float NearEnough = 0.1f, BeltHeight = 0.8f;
constexpr float FirstAbilitySpeed = 0.8f, AbilitySpeedPerRank = 0.1f;    // in water and in the air

constexpr float HiddenTime = 0.25f;         // between two fades
constexpr float PoseSkippingSpeed = 100;    // so that nobody appears in an old pose

constexpr int StrafingLayer = 1;

// Heights of a unit normal: 0.75 is a slope of about 41 degrees, 0.7 one of about 46. What lies
// between is neither ground nor something to bounce off.
constexpr float GroundSlope = 0.75f, SteepSlope = 0.7f;    // how far up a surface looks
constexpr float RespawnSampleInterval = 0.2f, SqrRespawnSampleTolerance = 0.1f * 0.1f;
constexpr float LeastPush = 0.1f, Bounciness = 0.8f;

// Ranks 0 and 1 both give 1, rank 3 gives 2.5, and from rank 5 on, past the table, it stays at 6.
float ToolPower(int rank) {
    constexpr float ByRank[] = {1, 1, 1.5f, 2.5f, 4};
    return rank >= 0 && rank < int(std::size(ByRank)) ? ByRank[rank] : 6;
}

float RatingMultiplier(CrewmateStatRating rating) { return 0.5f + 0.25f * float(rating); }

// Gives zero instead of dividing by a length near zero, so standing still means no strafing and no
// step.
Vector3 Direction(Vector3 way) {
    const float length = glm::length(way);
    return length > 1e-5f ? way / length : Vector3(0);
}

}    // namespace

/// How an action is carried out. Times in seconds, at normal speed.
struct CrewmateCharacter::Work {
    CharacterActionAnimation animation;
    float duration;    // to the hit
    float pause;       // after it
    ::CharacterAnimation::ActionLayer layer;
    bool whileWalking;
    bool isChannel;    // the clip goes on from hit to hit
    Ref<SceneObject> CrewmateCharacter::*tool;
};

const CrewmateCharacter::Work& CrewmateCharacter::WorkOf(Action action) {
    using Animation = CharacterActionAnimation;
    using Layer = ::CharacterAnimation::ActionLayer;
    // In the order of Action.
    static const Work works[] = {
        {},
        {Animation::Light, 0.5f, 0.25f, Layer::Default, true, false, &CrewmateCharacter::_pickaxe},
        {Animation::Light, 0.5f, 0.25f, Layer::Default, true, false, &CrewmateCharacter::_axe},
        {Animation::Accurate, 0.5f, 0.25f, Layer::UpperBody, false, false, nullptr},
        {Animation::UseItem, 1, 0.25f, Layer::Base, false, true, &CrewmateCharacter::_hammer},
        {Animation::Aerial, 6, 0, Layer::Base, false, false, nullptr},
    };
    // The entry for None is all zeros and null, which is how UpdateTool learns that no tool is
    // needed.
    return works[int(action)];
}

void CrewmateCharacter::OnCreated() {
    // The name is the key to the data, so "(Clone)" and what follows it must go first. Without
    // that mark, find gives npos and the whole name stays.
    std::string name = sceneObject().Name();
    name = name.substr(0, name.find("(Clone)"));
    sceneObject().SetName(name);
    _data = GameResources::Instance().GetData<CrewmateData>(CrewmateData::GetIdFromName(name));
    SetMoveSpeed(Navigator()->MoveSpeed());
    SetTurnSpeed(Navigator()->TurnSpeed());
    if (_data) _uiMessage->SetCharacter(*this);
}

void CrewmateCharacter::OnDestroyed() {
    if (_data) _data->OnCharacterDestroy(*this);
}

const Ref<CharacterControllerNavigator>& CrewmateCharacter::Navigator() { return _navigator.Get(sceneObject()); }
const Ref<CharacterAnimation>& CrewmateCharacter::CharacterAnimation() {
    return _characterAnimation.Get(sceneObject());
}
const Ref<CharacterHeadTracker>& CrewmateCharacter::CharacterHeadTracker() {
    return _characterHeadTracker.Get(sceneObject());
}
const Ref<CharacterFX>& CrewmateCharacter::FX() { return _fx.Get(sceneObject()); }
const Ref<CrewmateAI>& CrewmateCharacter::AI() { return _ai.Get(sceneObject()); }
const Ref<StaminaCharacter>& CrewmateCharacter::StaminaCharacter() { return _staminaCharacter.Get(sceneObject()); }
const Ref<SwimCharacter>& CrewmateCharacter::SwimCharacter() { return _swimCharacter.Get(sceneObject()); }
const Ref<ParagliderCharacter>& CrewmateCharacter::ParagliderCharacter() {
    return _paragliderCharacter.Get(sceneObject());
}

Inventory& CrewmateCharacter::GetInventory() {
    // While the AI runs, it fills its own bag; once TakeOver has disabled the AI, the same call
    // gives Belongings.
    if (AI()->IsEnabled()) return _inventory;
    return Belongings();
}

// Speeds.

void CrewmateCharacter::SetMoveSpeed(float speed) {
    _moveSpeed = speed;
    UpdateMoveSpeed();
}

void CrewmateCharacter::SetMoveSpeedMultiplier(float multiplier) {
    _moveSpeedMultiplier = std::max(multiplier, 0.0f);
    UpdateMoveSpeed();
}

// Applies a drop at once and leaves a rise to Tick: from 6 to 4 sets 4 here, from 4 to 6 returns
// early. A drop also clears the smoothing velocity, or the rest of an earlier rise would push the
// speed up again.
void CrewmateCharacter::UpdateMoveSpeed() {
    const float goal = _moveSpeed * _moveSpeedMultiplier;
    if (goal >= Navigator()->MoveSpeed()) return;
    _smoothVelocityMoveSpeed = 0;
    Navigator()->SetMoveSpeed(goal);
}

void CrewmateCharacter::SetTurnSpeed(float speed) {
    _turnSpeed = speed;
    UpdateTurnSpeed();
}

void CrewmateCharacter::SetTurnSpeedMultiplier(float multiplier) {
    _turnSpeedMultiplier = std::max(multiplier, 0.0f);
    UpdateTurnSpeed();
}

void CrewmateCharacter::UpdateTurnSpeed() { Navigator()->SetTurnSpeed(_turnSpeed * _turnSpeedMultiplier); }

void CrewmateCharacter::RestoreMoveSpeedMultiplier() {
    SetMoveSpeedMultiplier(CharacterAnimation()->IsSwimming() ? SwimCharacter()->MoveSpeedMultiplier() : 1);
}

bool CrewmateCharacter::TakeOver() {
    Navigator()->LeaveLink();
    // Must be read before the AI is disabled, or the answer would always be false.
    const bool actedAlone = AI()->IsEnabled();
    AI()->SetEnabled(false);
    return actedAlone;
}

void CrewmateCharacter::RestoreLayer() {
    // Reads CanSwim, so UpdateStats has to set that before it calls this.
    const bool swims = GamePlayer::IsPlayer(*this) && SwimCharacter()->CanSwim();
    sceneObject().SetLayer(swims ? Layer::CharacterPhysicPassPitObstacle() : Layer::CharacterPhysicDefault());
}

void CrewmateCharacter::Tick() {
    Navigator()->SetMoveSpeed(Math::SmoothDamp(Navigator()->MoveSpeed(), _moveSpeed * _moveSpeedMultiplier,
                                               _smoothVelocityMoveSpeed, SpeedSmoothTime, Time::Delta()));
}

// Stats.

void CrewmateCharacter::UpdateStats() {
    const PlayerInventory& cards = Belongings();
    const bool isPlayer = GamePlayer::IsPlayer(*this);
    if (isPlayer) {
        // Rank 1 gives 0.8 and each further rank 0.1 more, so rank 3 reaches a multiplier of 1.
        const auto speedOf = [](int rank) { return FirstAbilitySpeed + AbilitySpeedPerRank * float(rank - 1); };
        const int swimRank = cards.GetCardRank(_swimCardData), glideRank = cards.GetCardRank(_paragliderCardData);
        StaminaCharacter()->SetMaxStamina(::StaminaCharacter::BaseMaxStamina);
        SwimCharacter()->SetCanSwim(swimRank > 0);
        SwimCharacter()->SetMoveSpeedMultiplier(speedOf(swimRank));
        RestoreLayer();
        ParagliderCharacter()->SetEnabled(glideRank > 0);
        ParagliderCharacter()->SetMoveSpeedMultiplier(speedOf(glideRank));
    }
    const auto& statsPerRank = _data->StatsPerRank();
    // Ranks count from 1, the table from 0. With five entries, ranks 0 and 1 read the first and
    // rank 7 reads the last. The table needs at least one entry.
    const std::size_t rank = std::size_t(std::max(cards.GetCardRank(_data->Card()), 1));
    const CrewmateData::Stats& stats = statsPerRank.at(std::min(rank, statsPerRank.size()) - 1);
    // Energy scales the speeds of a crewmate that the player does not move; the player gets 1. The
    // powers below do not depend on it.
    const float energy = isPlayer ? 1 : TheCrew().EnergyStatsMultiplier();

    SetMoveSpeed((isPlayer ? PlayerMoveSpeed : CrewMoveSpeed) * energy);
    SetTurnSpeed((isPlayer ? PlayerTurnSpeed : CrewTurnSpeed) * energy);
    // A running action keeps the speed it was started with. A new value counts from the next
    // change of action.
    _actionSpeedMultiplier = energy;
    _miningPower = ToolPower(cards.GetCardRank(_pickaxeCardData)) * RatingMultiplier(stats.MiningPower);
    _woodCuttingPower = ToolPower(cards.GetCardRank(_axeCardData)) * RatingMultiplier(stats.WoodCuttingPower);
    _gatheringPower = RatingMultiplier(stats.GatheringPower);
    _buildPower = RatingMultiplier(stats.BuildPower);
    _factoryPower = RatingMultiplier(stats.FactoryPower);
}

float CrewmateCharacter::GetCurrentActionPower() const {
    switch (_currentAction) {
        case Action::Mining: return _miningPower;
        case Action::WoodCutting: return _woodCuttingPower;
        case Action::TreeShaking: return _gatheringPower;
        default: return 1;
    }
}

// Work.

void CrewmateCharacter::SetCurrentAction(Action action) {
    if (action == _currentAction) return;
    // The old clip and loop end before the new loop starts, so two loops cannot raise hits side by
    // side. The event comes last, so that listeners find the new action and its tool in place.
    if (_currentAction != Action::None) CharacterAnimation()->Stop(true);
    _actionLoop.Stop();
    _currentAction = action;
    if (action != Action::None) _actionLoop.Start(ActionLoopSequence(WorkOf(action), _actionSpeedMultiplier), this);
    UpdateTool();
    CurrentActionChanged.Raise(*this);
}

// Keeps `work` by reference from frame to frame, which holds because WorkOf returns entries of a
// static table. At speed 1, mining hits 0.5 seconds into a swing, waits 0.25 and swings again; at
// speed 0.5 both times double.
Sequence CrewmateCharacter::ActionLoopSequence(const Work& work, float speed) {
    const float duration = work.duration / speed;
    bool isSwinging = false;
    for (float played = 0; IsEnabled(); co_await NextFrame()) {
        if (isSwinging) {
            played += Time::Delta();
            // A clip on the Base layer gives way to walking, and a new swing begins from zero once
            // the body stands. An UpperBody swing goes on when the body starts to walk, but no new
            // one begins until it stands.
            if (work.layer == ::CharacterAnimation::ActionLayer::Base && Navigator()->IsMoving()) {
                CharacterAnimation()->Stop(false);
                isSwinging = false;
            }
            if (played >= duration) {
                if (!work.isChannel) isSwinging = false;
                ActionAnimationHit.Raise(*this);
                co_await Seconds(work.pause / speed);
            }
        }
        if (!isSwinging && (work.whileWalking || !Navigator()->IsMoving())) {
            CharacterAnimation()->Play(work.animation, duration, work.isChannel, work.layer);
            isSwinging = true;
            played = 0;
        }
    }
}

// Closes a part of the gap in each call. Standing 3 from `work`, with `place` 2 from it, leaves 1;
// at 60 frames a second the step is 12 / 60 of that, so 0.2. If it is already nearer than `place`,
// `left` is negative and it does not step back.
void CrewmateCharacter::StepUpTo(Vector3 work, Vector3 place) {
    const Vector3 way = Math::Flat(work - sceneObject().Position());
    float left = glm::length(way) - glm::length(Math::Flat(work - place));
    if (left > NearEnough) left = FreeWay(Direction(way), left);
    if (left <= NearEnough) return;
    // The cap keeps a frame longer than 1 / 12 second from carrying it past the goal.
    const float step = left * std::min(StepUpSpeed * Time::Delta(), 1.0f);
    Navigator()->SetMotion(Navigator()->Motion() + Direction(way) * step);
}

// Sweeps a ball of the navigator's radius at belt height against buildings and characters. Its own
// controller is passed over, or it would stand in its own way; with no other hit the full length
// is free.
float CrewmateCharacter::FreeWay(Vector3 direction, float length) {
    const CastFilter filter{.layers = Layer::MaskNavMeshBuilding() | Layer::MaskCharacterPhysic()};
    std::array<CastHit, 2> hits;    // one may be its own body
    const Vector3 belt = sceneObject().Position() + Math::Up * BeltHeight;
    const int count = Physics::SphereAll(hits, belt, Navigator()->Radius(), direction, length, filter);
    for (const CastHit& hit : std::span(hits).first(std::size_t(count))) {
        if (hit.collider.Get() != Navigator()->Controller().Get()) return hit.distance;
    }
    return length;
}

void CrewmateCharacter::UpdateTool() {
    const auto field = WorkOf(_currentAction).tool;
    // Without a tool for the action, the one in the hand is put away and nothing takes its place.
    const Ref<SceneObject> tool = field ? this->*field : nullptr;
    if (tool == _currentTool) return;
    if (_currentTool) _currentTool->SetActive(false);
    _currentTool = tool;
    if (_currentTool) _currentTool->SetActive(true);
}

// Warps.

SequenceHandle CrewmateCharacter::WarpToWithFade(Vector3 position, const Quaternion& rotation, bool samplePosition) {
    return ::Run(WarpToWithFadeSequence(position, rotation, samplePosition), this);
}

// Takes its arguments by value, because they are used after the first waits, when those of the
// caller may be gone.
Sequence CrewmateCharacter::WarpToWithFadeSequence(Vector3 position, Quaternion rotation, bool samplePosition) {
    co_await FX()->FadeVisible(false);
    // While it is hidden, 0.25 seconds at 100 times the speed run through 25 seconds of animation.
    // Normal speed has to be back before it is seen again.
    CharacterAnimation()->Animator()->SetSpeed(PoseSkippingSpeed);
    co_await Seconds(HiddenTime);
    CharacterAnimation()->Animator()->SetSpeed(1);
    Navigator()->WarpTo(position, rotation, samplePosition);
    co_await FX()->FadeVisible(true);
}

// After true, its object has been handed to Destroy and the caller should leave it alone. A name
// without data is logged and counts as not in the crew, so the body stays.
bool CrewmateCharacter::CheckAlreadyUnlocked() {
    if (!_data) {
        Log::Warning("Nobody of the crew is called " + sceneObject().Name());
        return false;
    }
    if (!TheCrew().Contains(_data)) return false;
    Destroy(sceneObject());
    return true;
}

// Among others.

void CrewmateCharacter::LateTick() {
    const Ref<Animator>& animator = CharacterAnimation()->Animator();
    if (!animator) return;
    animator->SetLayerWeight(StrafingLayer, StrafingTarget ? 1 : 0);
    if (!StrafingTarget) return;

    const Vector3 place = sceneObject().Position(), target = StrafingTarget->Position();
    // Aims at its own height, so that it does not tilt. This has to come before the motion is
    // turned into the body's axes, which uses the new rotation.
    sceneObject().LookAt({target.x, place.y, target.z});
    // On the ground it is always pressed down a little, which is no step.
    const Vector3 way = glm::inverse(sceneObject().Rotation()) * Direction(Math::Flat(Navigator()->ActualMotion()));
    animator->SetFloat(AnimatorHash::StrafingX, way.x);
    animator->SetFloat(AnimatorHash::StrafingZ, way.z);
}

void CrewmateCharacter::OnControllerHit(const ControllerHit& hit) {
    if (hit.normal.y > GroundSlope) {
        SampleRespawnPosition();
        if (Navigator()->IsGrounded()) Navigator()->ResetImpulse();
        return;
    }
    const Ref<CrewmateCharacter> other = hit.collider.Get<CrewmateCharacter>();
    // The hit must be on the other's controller, not on another collider that leads to the same
    // character. One that cannot be pushed is treated like a wall.
    if (other && other->_canBePushed && other->Navigator()->Controller().Get() == &hit.collider) {
        Push(*other, hit);
    } else if (hit.normal.y < SteepSlope) {
        BounceOff(hit);
    }
}

// Runs at touches of the ground, so the interval limits the search to about five times a second. A
// point on the navigation mesh counts if it is nearer than 0.1; otherwise the older position
// stays. The time is noted after a failed search too, or the next touch would repeat it.
void CrewmateCharacter::SampleRespawnPosition() {
    const CharacterControllerNavigator& navigator = *Navigator();
    if (!GamePlayer::IsPlayer(*this) || Time::Now() - _latestRespawnSampleTime <= RespawnSampleInterval ||
        !navigator.IsMoving() || !navigator.UseGravity() || !navigator.IsGrounded() ||
        SwimCharacter()->IsTouchingWater()) {
        return;
    }
    const Vector3 place = sceneObject().Position();
    NavigationHit ground;
    if (Navigation::Instance().SamplePosition(place, ground, navigator) &&
        Vector3Utils::SqrDistance(ground.position, place) < SqrRespawnSampleTolerance) {
        _respawnPosition = ground.position;
    }
    _latestRespawnSampleTime = Time::Now();
}

// Moves the other along the normal by the part of the motion that points at it. For a move of 0.1,
// head on gives 0.1, at 60 degrees 0.05, and a glancing touch still 0.01 through LeastPush.
void CrewmateCharacter::Push(CrewmateCharacter& other, const ControllerHit& hit) {
    const float straightness = glm::dot(Direction(Navigator()->Motion()), -hit.normal);
    CharacterControllerNavigator& pushed = *other.Navigator();
    pushed.SetMotion(pushed.Motion() - hit.normal * (hit.moveLength * std::max(straightness, LeastPush)));
}

void CrewmateCharacter::BounceOff(const ControllerHit& hit) {
    CharacterControllerNavigator& navigator = *Navigator();
    // One move can hit several surfaces; the frame number lets one bounce through per frame, or
    // the impulses would add up.
    if (navigator.IsGrounded() || !navigator.UseGravity() || _latestBounceFrame == Time::Frame()) return;
    // The dot product is negative on the way into a surface, so the result is positive. At speed 5
    // straight into a wall this gives 4, at 60 degrees from straight 2.
    const float speed = -Bounciness * glm::dot(hit.moveDirection, hit.normal) * navigator.ActualSpeed();
    navigator.AddImpulse(hit.normal * speed);
    _latestBounceFrame = Time::Frame();
}
