/*
 * Drives a character's animator from two sides. Each tick copies the target's speed, slope and
 * flags into animator parameters, while the action methods cross-fade to states chosen by the
 * CharacterAnimationInfo. Both sides meet in UpdateActionLayerWeights, which decides whether an
 * action shows on the whole body or the upper half, and runs again when an action starts or when
 * walking or turning changes. Lists of raw clips bypass the states and run through the clip player
 * in a sequence. OnCreated must come before the actions, since it fetches the animator and the
 * clip player.
 */
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/AnimatorController.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Core/Random.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Animations/CharacterStateMachine.h"
#include "Plugins/TavrikTech/Animations/ICharacterAnimationTarget.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

COMPONENT(CharacterAnimation, {.needs = {&Animator::Class(), &ClipPlayer::Class()}})

namespace {

using Layer = CharacterStateMachine;

constexpr float ActionFade = 0.2f, ShortestAction = 0.1f;
constexpr float SwimFadeIn = 0.5f, SwimFadeOut = 0.1f;
constexpr double SpeedWindow = 0.4;    // how long the animator follows a changed speed
constexpr float SlopeStep = 0.05f;     // smaller changes don't count
constexpr float MoveSmoothTime = 0.1f;

}    // namespace

CharacterAnimation::ProceduralAnimationPauser::ProceduralAnimationPauser(CharacterAnimation& animation)
    : _characterAnimation(animation) {
    // A count instead of a flag lets several pausers overlap; the head is free again once the last
    // one lets go.
    ++animation._pauserCount;
}

auto CharacterAnimation::ProceduralAnimationPauser::operator=(ProceduralAnimationPauser&& other) noexcept
    -> ProceduralAnimationPauser& {
    // The swap hands the old animation to the other pauser, so that pause lasts until the other is
    // disposed of or destroyed.
    std::swap(_characterAnimation, other._characterAnimation);
    return *this;
}

void CharacterAnimation::ProceduralAnimationPauser::Dispose() {
    // Emptying the reference first makes a second Dispose do nothing, so no pause is taken off
    // twice. A character that is already gone is skipped.
    if (const auto animation = std::exchange(_characterAnimation, {})) --animation->_pauserCount;
}

// Life

void CharacterAnimation::OnCreated() {
    _animator = Get<::Animator>();
    _clipPlayer = Get<ClipPlayer>();
    if (_characterAnimationInfo) _animator->SetController(_characterAnimationInfo->RuntimeAnimatorController());
    // Applies the stored flag again, because a visibility change that came before the animator was
    // fetched could only be stored.
    SetSleep(_sleep);
    _target = GetInParents<ICharacterAnimationTarget>(true);
}

void CharacterAnimation::OnActivated() {
    _actionTimeNormalized = 1;
    _previousGroundSlope = 0;
    // Differs from any real speed, so the first tick counts as a change and opens the window in
    // which the speed is written.
    _previousSpeed = -Math::Infinity;
    // Tick uses both without a check, so it must not run without them.
    if (!_characterAnimationInfo || !_target) SetEnabled(false);
}

void CharacterAnimation::SetAnimationInfo(const Ref<CharacterAnimationInfo>& info) {
    _characterAnimationInfo = info;
    if (info) _animator->SetController(info->RuntimeAnimatorController());
    SetEnabled(bool(info));
}

void CharacterAnimation::SetSleep(bool isAsleep) {
    _sleep = isAsleep;
    if (_animator) _animator->SetEnabled(!isAsleep);
}

// Movement

void CharacterAnimation::Tick() {
    if (_sleep) return;
    // A larger body covers more ground with each stride: at scale 2 and reference 1, a speed of 4
    // is shown as 2.
    const float scale = sceneObject().LocalScale().z / _referenceScale;
    const float speed = _moveSpeedOverride.value_or(_target->MoveSpeed()) / scale;
    if (speed != _previousSpeed) {
        _previousSpeed = speed;
        _latestSpeedChangedTime = Time::Now();
    }
    const bool hasSlopeChanged = UpdateSlope();
    // Smoothing needs several ticks to settle, so updates go on for SpeedWindow seconds after the
    // last change and then rest.
    if (hasSlopeChanged || Time::Now() - _latestSpeedChangedTime < SpeedWindow) UpdateSpeed(speed);
    UpdateFlags();
}

bool CharacterAnimation::UpdateSlope() {
    if (!_target->UsesGroundSlope()) return false;
    const float slope = _target->GroundSlope();
    // The stored slope is replaced only when the step is exceeded, so slow drift still adds up:
    // from 0, a slope of 0.04 is ignored, but 0.06 is taken.
    if (std::abs(slope - _previousGroundSlope) <= SlopeStep) return false;
    _previousGroundSlope = slope;
    return true;
}

void CharacterAnimation::UpdateSpeed(float speed) {
    const CharacterAnimationInfo& info = *_characterAnimationInfo;
    const auto [walk, run] = info.WalkToRunAnimationMovementSpeedTransition();
    // With a transition from 2 to 6, a speed of 3 gives 0.25. Equal bounds would divide by zero,
    // so they give 0 below the speed and 1 from it upwards.
    const float wanted = walk < run ? SingleExtender::Range((speed - walk) / (run - walk), 0, 1) : float(speed >= walk);
    float running = Math::SmoothDamp(_animator->GetFloat(CharacterAnimatorHash::MoveLerp), wanted,
                                     _smoothMoveLerpVelocity, MoveSmoothTime, Time::Delta());
    // Smoothing only creeps up on its goal, so values close to an end snap to it.
    if (running > 0.99f) running = 1;
    if (running < 0.01f) running = 0;
    _animator->SetFloat(CharacterAnimatorHash::MoveLerp, running);

    float multiplier = info.WalkAnimationSpeedMultiplier();
    if (_target->UsesGroundSlope()) {
        multiplier = Math::Lerp(multiplier, info.SlopeAnimationSpeedMultiplier(), std::abs(_previousGroundSlope));
        _animator->SetFloat(CharacterAnimatorHash::GroundSlope, _previousGroundSlope);
    }
    // The order of the blends matters, as each covers the ones before: at full running the slope
    // no longer counts, and at full swimming only the swim multiplier is left.
    multiplier = Math::Lerp(multiplier, info.RunAnimationSpeedMultiplier(), running);
    const float swimming = SingleExtender::Range(_animator->GetLayerWeight(Layer::BaseSwimmingLayer), 0, 1);
    multiplier = Math::Lerp(multiplier, info.SwimAnimationSpeedMultiplier(), swimming);
    _animator->SetFloat(CharacterAnimatorHash::MoveSpeed, speed * multiplier);
}

void CharacterAnimation::UpdateFlags() {
    const bool hasMoved = UpdateFlag(CharacterAnimatorHash::IsMoving, _previousIsMoving, _target->IsMoving());
    const bool hasTurned = UpdateFlag(CharacterAnimatorHash::IsTurning, _previousIsTurning, _target->IsTurning());
    UpdateFlag(CharacterAnimatorHash::IsFalling, _previousIsFalling, _target->IsFalling());
    // An action on the Default layer moves between the whole body and the upper half when walking
    // or turning starts or ends.
    if (hasMoved || hasTurned) UpdateActionLayerWeights();
}

bool CharacterAnimation::UpdateFlag(std::int32_t id, bool& previous, bool value) {
    // Stores the new value and compares the old one in a single step, so the animator is written
    // only on a change.
    if (std::exchange(previous, value) == value) return false;
    _animator->SetBool(id, value);
    return true;
}

void CharacterAnimation::SetIsSwimming(bool isSwimming) {
    if (isSwimming == _isSwimming) return;
    _isSwimming = isSwimming;
    // Two tweens must not write the same weight. The new one reads the current weight, so a change
    // of mind halfway doesn't jump.
    _swimTween.Kill();
    _swimTween = TweenTo<float>(
        this, [this] { return _animator->GetLayerWeight(Layer::BaseSwimmingLayer); },
        [this](float weight) { _animator->SetLayerWeight(Layer::BaseSwimmingLayer, weight); }, isSwimming ? 1 : 0,
        isSwimming ? SwimFadeIn : SwimFadeOut);
    // The speed multiplier depends on this layer's weight, so the window opens again even if the
    // speed stays the same.
    _latestSpeedChangedTime = Time::Now();
}

// Actions

void CharacterAnimation::Play(CharacterActionAnimation actionAnimation, float duration, int comboIndex,
                              ActionLayer layer) {
    using enum CharacterActionAnimation;
    // For these, index 0 begins the action and index 1 enters its channel state; later calls are
    // dropped before they could restart it.
    const bool isChannel = actionAnimation == Spin || actionAnimation == ThrowMagic || actionAnimation == UseMagic;
    if (!_characterAnimationInfo || (isChannel && comboIndex >= 2)) return;    // a channel goes on by itself

    const std::int32_t id = _characterAnimationInfo->GetIDAttack(actionAnimation, comboIndex);
    const CharacterActionAnimations::Item& item = _characterAnimationInfo->GetActionInfo(id);
    // What still waits to end the action before must not end this one.
    _animator->ResetTrigger(CharacterAnimatorHash::ActionInterrupt);
    _animator->ResetTrigger(CharacterAnimatorHash::ActionEnd);
    _animator->SetBool(CharacterAnimatorHash::IsHoldingAction, false);
    // The effect comes at Ratio of the clip, so the whole takes longer than the wait for it: 0.5
    // seconds at a ratio of 0.25 make 2 seconds.
    _actionTimeNormalized = std::max(duration, ShortestAction) / item.Ratio;
    _animator->CrossFade(id, ActionFade, Layer::BaseActionsLayer);
    ShowActionOn(actionAnimation, layer);
    // Each action sets this anew, so one that doesn't need the head releases it from the one
    // before.
    _isActionPausing = item.PauseProceduralAnimations;
}

void CharacterAnimation::PlayHold(CharacterActionAnimation actionAnimation, ActionLayer layer) {
    if (!_characterAnimationInfo) return;
    // A hold that already runs is not faded to again, so repeated calls only update the latest
    // action and its layer.
    if (!IsHoldingAction()) {
        _animator->SetBool(CharacterAnimatorHash::IsHoldingAction, true);
        _animator->CrossFade(_characterAnimationInfo->GetIDHold(actionAnimation), ActionFade, Layer::BaseActionsLayer);
    }
    ShowActionOn(actionAnimation, layer);
}

void CharacterAnimation::ShowActionOn(CharacterActionAnimation actionAnimation, ActionLayer layer) {
    _latestActionAnimation = actionAnimation;
    _latestActionAnimationLayer = layer;
    UpdateActionLayerWeights();
}

void CharacterAnimation::UpdateActionLayerWeights() {
    // Without a target the character counts as standing.
    const bool isWalking = _target && (_target->IsMoving() || _target->IsTurning());
    const bool isWhole = _latestActionAnimationLayer == ActionLayer::Base ||
                         (_latestActionAnimationLayer == ActionLayer::Default && !isWalking);
    _animator->SetLayerWeight(Layer::BaseActionsLayer, isWhole ? 1 : 0);
    _animator->SetLayerWeight(Layer::UpperBodyActionsLayer, isWhole ? 0 : 1);
}

void CharacterAnimation::PlayHurt() {
    // Rolls outside 0.7 to 1 land on the bounds, so the weakest and the strongest flinch both come
    // up often.
    _animator->SetLayerWeight(Layer::BaseStrafingLayer, SingleExtender::Range(Random::Range(0.5f, 1.2f), 0.7f, 1));
    _animator->SetTrigger(CharacterAnimatorHash::Hurt);
}

void CharacterAnimation::PlaySpawn() {
    _animator->Play(CharacterAnimatorHash::Spawn);
    _isPlayingSpawn = true;
}

SequenceHandle CharacterAnimation::Play(std::vector<PlayAnimationInfo> playAnimationInfos) {
    _clipSequence.Start(PlayClipListSequence(std::move(playAnimationInfos)), &sceneObject());
    return _clipSequence;
}

// Takes the list by value because the coroutine outlives the call; a reference could dangle after
// the first wait.
Sequence CharacterAnimation::PlayClipListSequence(std::vector<PlayAnimationInfo> clips) {
    for (const auto& [clip, transitionDuration, normalizedSpeed] : clips) {
        _clipPlayer->CrossFade(clip, transitionDuration, normalizedSpeed);
        // A clip of 2 seconds at speed 0.5 waits 4 seconds. The speed must be above 0.
        co_await Seconds(clip->Length() / normalizedSpeed);
    }
    _clipPlayer->Stop();
}

void CharacterAnimation::Stop(bool isInterruption) {
    if (_clipSequence.IsRunning()) {
        _clipSequence.Stop();
        // A stopped sequence never reaches its own last line, so the clip player has to be stopped
        // here.
        _clipPlayer->Stop();
    }
    if (!_characterAnimationInfo) return;
    _animator->SetBool(CharacterAnimatorHash::IsHoldingAction, false);
    // With no action under way, the trigger would stay set and wait for a later one.
    if (!_animator->GetBool(CharacterAnimatorHash::IsActing)) return;
    _animator->SetTrigger(isInterruption ? CharacterAnimatorHash::ActionInterrupt : CharacterAnimatorHash::ActionEnd);
}

bool CharacterAnimation::IsHoldingAction() const { return _animator->GetBool(CharacterAnimatorHash::IsHoldingAction); }
