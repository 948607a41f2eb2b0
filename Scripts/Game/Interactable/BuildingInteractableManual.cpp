#include "Scripts/Game/Interactable/BuildingInteractableManual.h"

#include "Engine/Animation/Animator.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"

COMPONENT(BuildingInteractableManual)

namespace {
constexpr std::int32_t Hit = NameId("Hit");
}

// Who comes to it.

bool BuildingInteractableManual::CanInteract(IInteractor& interactor) {
    return BuildingInteractable::CanInteract(interactor) && (CanBuild() || GamePlayer::IsPlayer(interactor));
}

void BuildingInteractableManual::OnBeginInteract(IInteractor& interactor) {
    const Ref<CrewmateCharacter> body = interactor.TryGetComponent<CrewmateCharacter>();
    if (!body) return;
    if (GamePlayer::IsPlayer(interactor)) _player = body;
    if (CanBuild()) AddBuilder(*body);
}

void BuildingInteractableManual::OnEndInteract(IInteractor& interactor) {
    const Ref<CrewmateCharacter> body = interactor.TryGetComponent<CrewmateCharacter>();
    if (!body) return;
    if (body == _player) {
        _player = nullptr;
        _collecting.Stop();
    }
    RemoveBuilder(*body);
}

// The player brings items.

void BuildingInteractableManual::Tick() {
    if (_player && !CanBuild()) _collecting.Update(*this, sceneObject());
}

void BuildingInteractableManual::OnCollectFinished() {
    _collecting.Stop();
    if (_player) AddBuilder(*_player);
    BuildingInteractable::OnCollectFinished();
    Haptics::Pulse(HapticType::MediumImpact);
    NotifyCanInteractChanged();
}

// All build.

void BuildingInteractableManual::AddBuilder(CrewmateCharacter& character) {
    _builders.emplace_back(character);
    if (!_building.IsRunning()) _building.Start(BuildCoroutine(), this, Segment::Late);
    character.ActionAnimationHit.Add(this, &BuildingInteractableManual::CharacterActionAnimationHit);
    character.Struck.Add(this, &BuildingInteractableManual::OnStruck);
    character.SetCurrentAction(CrewmateCharacter::Action::Build);
}

void BuildingInteractableManual::RemoveBuilder(CrewmateCharacter& character) {
    if (!std::erase(_builders, Ref(character))) return;
    character.StrafingTarget = nullptr;
    character.ActionAnimationHit.Remove(this, &BuildingInteractableManual::CharacterActionAnimationHit);
    character.Struck.Remove(this, &BuildingInteractableManual::OnStruck);
    character.SetCurrentAction(CrewmateCharacter::Action::None);
}

/// What stands there gives way under the blow.
void BuildingInteractableManual::OnStruck(CrewmateCharacter& builder) {
    const Ref<SceneObject> work = WhatStandsThere();
    if (const Ref<Animator> animator = work ? work->GetInChildren<Animator>() : nullptr) animator->SetTrigger(Hit);
    if (GamePlayer::IsPlayer(builder)) Haptics::Pulse(HapticType::LightImpact);
}

Sequence BuildingInteractableManual::BuildCoroutine() {
    while (!_builders.empty()) {
        co_await NextFrame();
        float power = 0;
        for (const Ref<CrewmateCharacter>& builder : _builders) {
            if (!builder) continue;
            const bool works =
                builder->CurrentAction() == CrewmateCharacter::Action::Build && !builder->Navigator()->IsMoving();
            builder->StrafingTarget = works ? &sceneObject() : nullptr;
            if (works) power += builder->ActualBuildPower();
        }
        AddBuildTime(power * BuildSpeedMultiplier() * Time::Delta());
    }
}

void BuildingInteractableManual::OnBuildStepFinished() {
    for (const Ref<CrewmateCharacter>& builder : std::vector(_builders)) {
        if (builder) RemoveBuilder(*builder);
    }
    _builders.clear();
    BuildingInteractable::OnBuildStepFinished();
    // The crew may go until the next items have come.
    if (!IsBuild()) NotifyCanInteractChanged();
}
