#include "Scripts/Game/Interactable/BuildingInteractableManual.h"

#include "Engine/Core/Random.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/DeliveryRhythm.h"
#include "Scripts/Game/Items/ItemFlight.h"

COMPONENT(BuildingInteractableManual)

namespace {

constexpr float StandingSpeed = 0.01f;
constexpr float HandHeight = 0.5f, FlightHeight = 3, FlightTime = 0.75f;

}    // namespace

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
    if (!_player || CanBuild()) return;
    const bool isStanding = _player->Navigator()->ActualSpeed() < StandingSpeed;
    if (!isStanding) {
        _collecting.Stop();
    } else if (!_collecting.IsRunning()) {
        _collecting.Start(CollectItemsCoroutine(), this);
    }
}

/// What has gone from the rucksack has been delivered, in the same moment: the game may end between any two steps.
Sequence BuildingInteractableManual::CollectItemsCoroutine() {
    PlayerInventory& rucksack = Game::Instance().Player()->Inventory();
    DeliveryRhythm rhythm;
    for (std::size_t i = 0; i < CurrentBuildStep().ItemsNeeded().size(); ++i) {
        const Ref<ItemData> item = CurrentBuildStep().ItemsNeeded()[i].Data();
        while (const int most = std::min(MissingCount(i), rucksack.Items().GetDataCount(item))) {
            if (most < rhythm.Amount()) rhythm.SlowDown();
            const int count = std::min(rhythm.Amount(), most);
            rucksack.RemoveItems(item, count);
            ::Run(JumpToSequence(i), this);
            AddItems(i, count);
            rhythm.Next();
            co_await Seconds(DeliveryRhythm::StepTime);
        }
    }
}

/// It counts already, and is seen to count when it lands.
Sequence BuildingInteractableManual::JumpToSequence(std::size_t index) {
    const ItemFlight flight{.from = Vector3Extender::Y(_player->sceneObject().Position(), HandHeight),
                            .end = Math::Flat(Random::InsideUnitSphere()),
                            .endRotation = Random::Rotation(),
                            .height = FlightHeight,
                            .duration = FlightTime};
    co_await flight.Start(CurrentBuildStep().ItemsNeeded()[index].Data(), sceneObject());
    RefreshItemsNeeded(index);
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
    character.SetCurrentAction(CrewmateCharacter::Action::Build);
}

void BuildingInteractableManual::RemoveBuilder(CrewmateCharacter& character) {
    if (!std::erase(_builders, Ref(character))) return;
    character.StrafingTarget = nullptr;
    character.ActionAnimationHit.Remove(this, &BuildingInteractableManual::CharacterActionAnimationHit);
    character.SetCurrentAction(CrewmateCharacter::Action::None);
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
