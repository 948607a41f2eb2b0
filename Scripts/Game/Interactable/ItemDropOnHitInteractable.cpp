/*
 * Wears a resource node down hit by hit, throws out its items in proportion, and lets it grow
 * back. Beginning to interact lists a worker and listens to its body and its action range; the
 * range's targets switch the work on and off, and the body's animation brings the hits. ApplyHit
 * takes health, drops items and starts the refill anew, and the hit that empties the node also
 * starts EndSequence, which disables it until ResetSequence fills it up. Events look their worker
 * up in _workers, so a worker has to be listed for as long as they are attached.
 */
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Characters/ActionRange.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/Looks.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/Utils/AnimatorHash.h"
#include "Scripts/Game/Utils/InteractorExtender.h"

COMPONENT(ItemDropOnHitInteractable, {.needs = {&AudioSourcePlus::Class()}})

namespace {

constexpr float Rounding = 0.00001f;    // so that the last hit drops the last item
constexpr float FlightTime = 1;         // of an item, before it jumps to whoever struck it out
constexpr float EndDelay = 0.1f;
constexpr float RoomToGrow = 2;    // it does not grow back through somebody
constexpr float RoomTestInterval = 2;
constexpr float ShortestPause = 0.5f, LongestPause = 1;    // so that a whole wood does not come back at once

bool IsOfNode(const ActionRangeTarget& target) { return bool(target.GetInParents<ItemDropOnHitInteractable>()); }

bool IsSomebodyNear(Vector3 place) {
    // One slot will do, since only whether there is anybody matters.
    Ref<Collider> body;
    return Physics::OverlapSphere({&body, 1}, place, RoomToGrow, {Layer::MaskCharacterPhysic()});
}

/// Up, and somewhere to the side.
Vector3 ThrowDirection() {
    const float angle = Random::Range(0.0f, 2 * Math::Pi), length = Random::Range(0.8f, 1.0f);
    return {length * std::cos(angle), 1, length * std::sin(angle)};
}

}    // namespace

void ItemDropOnHitInteractable::OnCreated() {
    Interactable::OnCreated();
    _currentHealthPoint = float(_healthPoint);
}

void ItemDropOnHitInteractable::OnActivated() {
    Interactable::OnActivated();
    OnReset();
}

Ref<SceneObject> ItemDropOnHitInteractable::HeadTrackingTarget() const {
    return ListExtender::FirstWhere(_headTrackingTargets, [](const SceneObject& target) { return target.IsActive(); });
}

// Who works at it.

bool ItemDropOnHitInteractable::CanInteract(IInteractor& interactor) {
    if (!interactor.TryGetComponent<IInventoryProvider>()) return false;
    const Ref<CrewmateAI> ai = interactor.TryGetComponent<CrewmateAI>();
    // A crewmate that its AI steers works only on the item it was sent for. Anybody without an
    // enabled AI may begin until the level is completed.
    if (ai && ai->IsEnabled()) return ai->TargetItemData() == _item;
    return !GameLevel::Current()->IsCompleted();
}

void ItemDropOnHitInteractable::OnBeginInteract(IInteractor& interactor) {
    const Ref<CrewmateCharacter> body = interactor.TryGetComponent<CrewmateCharacter>();
    if (!body) return;
    // Listed before the range's events are attached, since their handlers use what FindWorker
    // returns without a check.
    Worker& worker = _workers.emplace_back(Worker{.body = body});
    body->ActionAnimationHit.Add(this, &ItemDropOnHitInteractable::CharacterActionAnimationHit);

    // What it reaches already has to come in anew, so that it is heard of here.
    ActionRange& range = *body->ActionRange();
    range.sceneObject().SetActive(false);
    range.sceneObject().SetActive(true);
    range.TargetEntered.Add(this, &ItemDropOnHitInteractable::ActionTargetEntered);
    range.TargetExited.Add(this, &ItemDropOnHitInteractable::ActionTargetExited);

    if (GamePlayer::IsPlayer(interactor)) {
        worker.showsItem = true;
        GameUI::Instance().Items()->RegisterShow(_item);
    }
    if (_forceLookAt) worker.lookAt.Start(LookAtSequence(body), this, Segment::Slow);
}

void ItemDropOnHitInteractable::OnEndInteract(IInteractor& interactor) {
    const Ref<CrewmateCharacter> body = interactor.TryGetComponent<CrewmateCharacter>();
    // An end without a begin, or a second one, stops here.
    if (!body || !FindWorker(*body)) return;
    body->ActionAnimationHit.Remove(this, &ItemDropOnHitInteractable::CharacterActionAnimationHit);

    ActionRange& range = *body->ActionRange();
    range.sceneObject().SetActive(false);    // lets go of all targets, and so ends the work
    // Only now, because the exits caused above have to arrive first: they bring the count to 0,
    // and with it the action and the speed back to normal.
    range.TargetEntered.Remove(this, &ItemDropOnHitInteractable::ActionTargetEntered);
    range.TargetExited.Remove(this, &ItemDropOnHitInteractable::ActionTargetExited);
    range.sceneObject().SetActive(true);

    // By now the player may have another body.
    if (FindWorker(*body)->showsItem && GameUI::HasInstance()) GameUI::Instance().Items()->UnregisterShow(_item);
    FindWorker(*body)->lookAt.Stop();
    if (_forceLookAt) body->StrafingTarget = nullptr;
    // Last, as the lines above still look the worker up.
    std::erase_if(_workers, [&](const Worker& worker) { return worker.body == body; });
}

// Goes by the object tree, so that the body and its range both lead to the same worker. The
// pointer goes into _workers and holds only until that list changes.
ItemDropOnHitInteractable::Worker* ItemDropOnHitInteractable::FindWorker(const Component& part) {
    const auto found = std::find_if(_workers.begin(), _workers.end(), [&](const Worker& worker) {
        return part.sceneObject().IsIn(worker.body->sceneObject());
    });
    return found == _workers.end() ? nullptr : &*found;
}

void ItemDropOnHitInteractable::ActionTargetEntered(ActionRange& sender, ActionRangeTarget& target) {
    // Targets of neighbouring nodes count as well, so the work goes on from one to the next. It
    // begins with the first target and ends when the last is gone.
    if (IsOfNode(target) && ++FindWorker(sender)->targets == 1) SetWorks(*FindWorker(sender)->body, true);
}

void ItemDropOnHitInteractable::ActionTargetExited(ActionRange& sender, ActionRangeTarget& target) {
    if (IsOfNode(target) && --FindWorker(sender)->targets == 0) SetWorks(*FindWorker(sender)->body, false);
}

void ItemDropOnHitInteractable::SetWorks(CrewmateCharacter& body, bool works) const {
    body.SetCurrentAction(works ? _action : CrewmateCharacter::Action::None);
    body.SetMoveSpeedMultiplier(works ? _characterMoveSpeedMultiplier : 1);
}

Sequence ItemDropOnHitInteractable::LookAtSequence(Ref<CrewmateCharacter> body) {
    for (; IsEnabled(); co_await NextFrame()) {
        // Faces the node only while standing; on the move it is free to look where it goes.
        body->StrafingTarget = body->Navigator()->IsMoving() ? nullptr : &sceneObject();
    }
}

// Hit by hit.

void ItemDropOnHitInteractable::CharacterActionAnimationHit(CrewmateCharacter& sender) {
    const std::vector<Ref<ActionRangeTarget>>& targets = sender.ActionRange()->Targets();
    // The list is the range's own, and a hit may have effects on it. An index with the size read
    // anew stands that, where an iterator might not.
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const auto node = targets[i]->GetInParents<ItemDropOnHitInteractable>();
        if (node) node->ApplyHit(sender);
    }
}

void ItemDropOnHitInteractable::ApplyHit(CrewmateCharacter& character) {
    // For EndDelay an empty node is still enabled, and a further hit must not end it twice.
    if (!IsEnabled() || _currentHealthPoint <= 0) return;
    const float before = _currentHealthPoint;
    OnHit(character);
    // Counts the health really lost and not the power: a hit of 5 on a remaining 2 counts as 2.
    // With 3 items on 10 health each point adds 0.30001, so hits of 1 drop an item at the 4th, the
    // 7th and the 10th.
    _dropCumul += (MaxDrop() / float(_healthPoint) + Rounding) * (before - _currentHealthPoint);
    for (; _dropCumul >= 1; --_dropCumul) DropItem(character);
    // Started by every hit and not just the last, so a node left half struck fills up again as
    // well.
    _reset.Start(ResetSequence(), this);
    if (_currentHealthPoint <= 0) ::Run(EndSequence(character), this);
}

void ItemDropOnHitInteractable::OnHit(CrewmateCharacter& character) {
    _currentHealthPoint = std::max(_currentHealthPoint - character.GetCurrentActionPower(), 0.0f);
    // Before PlayStep, which animates the step that is shown.
    RefreshStep();
    PlayFX(_hitFX);
    PlayStep(AnimatorHash::Hit);
    AudioSourcePlus& sounds = *Get<AudioSourcePlus>();
    sounds.AudioClips = _actionSFXClips;
    sounds.PlayRandomized();
    if (InteractorExtender::IsPlayer(character)) Haptics::Pulse(HapticType::LightImpact);
}

void ItemDropOnHitInteractable::DropItem(CrewmateCharacter& character) const {
    ItemThrow{.from = sceneObject().Position() + _itemDropYOffset * Math::Up,
              .velocity = _itemDropPower * ThrowDirection(),
              .time = FlightTime}
        .Start(_item, character);
}

// Empty, and full again.

Sequence ItemDropOnHitInteractable::EndSequence(Ref<CrewmateCharacter> character) {
    co_await Seconds(EndDelay);
    OnFinished(character);
    _actionRangeTarget->SetEnabled(false);
    _actionRangeTarget->Get<Collider>()->SetEnabled(false);
    // This ends LookAtSequence too, and ApplyHit ignores a disabled node.
    SetEnabled(false);
}

void ItemDropOnHitInteractable::OnFinished(const Ref<CrewmateCharacter>& character) {
    Looks::ShowOnly(_steps, {});
    _endStep->SetActive(true);
    if (_endFX) PlayFX(_endFX);
    _isEmpty = true;
    if (character && InteractorExtender::IsPlayer(*character)) Haptics::Pulse(HapticType::MediumImpact);
}

Sequence ItemDropOnHitInteractable::ResetSequence() {
    co_await Seconds(_refillTime);
    while (IsSomebodyNear(sceneObject().Position())) co_await Seconds(RoomTestInterval);
    co_await Seconds(Random::Range(ShortestPause, LongestPause));
    // A node that was not emptied has these on already, and is only filled up.
    _actionRangeTarget->SetEnabled(true);
    _actionRangeTarget->Get<Collider>()->SetEnabled(true);
    co_await NextFrame();
    // Comes before PlayStep, because an emptied node shows no step that could play.
    OnReset();
    PlayStep(AnimatorHash::Show);
    SetEnabled(true);
}

void ItemDropOnHitInteractable::OnReset() {
    _currentHealthPoint = float(_healthPoint);
    // There has to be at least one step; the first is the look of a full node.
    Looks::ShowOnly(_steps, _steps.front());
    _endStep->SetActive(false);
    _isEmpty = false;
}

// Looks.

void ItemDropOnHitInteractable::RefreshStep() {
    if (_currentHealthPoint <= 0) return;    // what nearly nothing was left of stays for its last moment
    // With 3 steps and 10 health, 7 left give ceil(2.1) = 3 and so index 0, 6 give index 1, and 3
    // give index 2. The return above keeps the result at 1 or more, as 0 would lead past the end.
    const float left = _currentHealthPoint / float(_healthPoint) * float(_steps.size());
    Looks::ShowOnly(_steps, _steps[_steps.size() - std::size_t(std::ceil(left))]);
}

void ItemDropOnHitInteractable::PlayStep(std::int32_t trigger) {
    // Does nothing when no step is shown or the one shown has no animator.
    const auto shown = ListExtender::FirstWhere(_steps, [](const SceneObject& step) { return step.IsActiveSelf(); });
    const Ref<Animator> animator = shown ? shown->GetInChildren<Animator>() : nullptr;
    if (!animator) return;
    animator->SetEnabled(true);
    animator->SetTrigger(trigger);
}

void ItemDropOnHitInteractable::PlayFX(const Ref<PoolableParticleFX>& fx) {
    Pool::Instance().Spawn(*fx, sceneObject().Position() + _particleYOffset * Math::Up, Math::Unturned,
                           &Game::Instance().sceneObject());
}
