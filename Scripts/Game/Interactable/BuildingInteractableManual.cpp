/*
 * Runs a building site in two phases: while items are missing, Tick lets the player deliver them;
 * once CanBuild holds, whoever interacts joins _builders and adds build time. OnCollectFinished
 * turns the waiting player into a builder, and BuildCoroutine sums up the builders' power frame by
 * frame until the list is empty. OnBuildStepFinished sends them away, which lets the coroutine
 * end.
 */
#include "Scripts/Game/Interactable/BuildingInteractableManual.h"

#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/UI/WorldSpace/UIBuilding.h"
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"

COMPONENT(BuildingInteractableManual)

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
    // Does nothing for a body that never joined, such as a player who leaves before the items are
    // complete.
    RemoveBuilder(*body);
}

// The player brings items.

void BuildingInteractableManual::Tick() {
    if (_player && !CanBuild()) _collecting.Update(*this, sceneObject());
}

void BuildingInteractableManual::OnCollectFinished() {
    _collecting.Stop();
    // OnBeginInteract skipped AddBuilder for a player who came while items were missing, so it is
    // made up for here.
    if (_player) AddBuilder(*_player);
    BuildingInteractable::OnCollectFinished();
    UIBuilding()->UIEtaProgress()->SpringUp(ItemFlight::DeliveryDuration);    // the last item has yet to land
    Haptics::Pulse(HapticType::MediumImpact);
    NotifyCanInteractChanged();
}

// All build.

void BuildingInteractableManual::AddBuilder(CrewmateCharacter& character) {
    _builders.emplace_back(character);
    // Started after the list has grown, since the loop ends on an empty list; later builders join
    // the one already running.
    if (!_building.IsRunning()) _building.Start(BuildCoroutine(), this, Segment::Late);
    character.ActionAnimationHit.Add(this, &BuildingInteractableManual::CharacterActionAnimationHit);
    character.Struck.Add(this, &BuildingInteractableManual::OnStruck);
    character.SetCurrentAction(CrewmateCharacter::Action::Build);
}

void BuildingInteractableManual::RemoveBuilder(CrewmateCharacter& character) {
    // The handlers and the action are undone only for a body that was in the list, so a second
    // call changes nothing.
    if (!std::erase(_builders, Ref(character))) return;
    character.StrafingTarget = nullptr;
    character.ActionAnimationHit.Remove(this, &BuildingInteractableManual::CharacterActionAnimationHit);
    character.Struck.Remove(this, &BuildingInteractableManual::OnStruck);
    character.SetCurrentAction(CrewmateCharacter::Action::None);
}

void BuildingInteractableManual::OnStruck(CrewmateCharacter& builder) {
    GiveWay();
    if (GamePlayer::IsPlayer(builder)) Haptics::Pulse(HapticType::LightImpact);
}

Sequence BuildingInteractableManual::BuildCoroutine() {
    while (!_builders.empty()) {
        co_await NextFrame();
        float power = 0;
        for (const Ref<CrewmateCharacter>& builder : _builders) {
            if (!builder) continue;
            // Whoever walks or does something else stays in the list, but adds no power and loses
            // the strafing target meanwhile.
            const bool works =
                builder->CurrentAction() == CrewmateCharacter::Action::Build && !builder->Navigator()->IsMoving();
            builder->StrafingTarget = works ? &sceneObject() : nullptr;
            if (works) power += builder->ActualBuildPower();
            if (works && builder == _player) builder->StepUpTo(sceneObject().Position(), PlaceNear(*builder));
        }
        // Powers add up: builders of 1 and 2, a multiplier of 1.5 and a frame of 0.02 seconds give
        // 3 * 1.5 * 0.02 = 0.09.
        AddBuildTime(power * BuildSpeedMultiplier() * Time::Delta());
    }
}

Vector3 BuildingInteractableManual::PlaceNear(const CrewmateCharacter& builder) const {
    const auto& places = NavPositionGroup()->Positions();
    const auto distance = [&](const Ref<SceneObject>& place) {
        return Vector3Utils::SqrDistanceXZ(place->Position(), builder.sceneObject().Position());
    };
    // The group must have at least one position, as the result is dereferenced at once.
    return (*std::ranges::min_element(places, {}, distance))->Position();
}

void BuildingInteractableManual::OnBuildStepFinished() {
    // Goes through a copy, because RemoveBuilder erases from _builders.
    for (const Ref<CrewmateCharacter>& builder : std::vector(_builders)) {
        if (builder) RemoveBuilder(*builder);
    }
    // Drops the references to bodies that are gone, which the loop has passed over.
    _builders.clear();
    BuildingInteractable::OnBuildStepFinished();
    // The crew may go until the next items have come.
    if (!IsBuild()) NotifyCanInteractChanged();
}
