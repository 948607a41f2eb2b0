/*
 * Lets the player pay for a whole step at once, after which the site builds itself. The button
 * calls CollectAllItems, which moves the missing items from the belongings into the record; from
 * then on CanBuild is true, which both closes the site to interaction and lets Tick add time. A
 * hub limits how many sites may build at once, so a finished step has all sites check again
 * whether they can be used.
 */
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"

#include "Engine/Core/Random.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/System/Haptics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Interaction/IInteractor.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Items/DeliveryRhythm.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"

COMPONENT(BuildingInteractableAutomatic)

namespace {

constexpr float NoticeHeight = 2;
constexpr int ItemsSeen = 8;    // of each kind; hundreds are handed over

const GameLevel::List<BuildingInteractable>& Sites() { return GameLevel::Current()->Pieces<BuildingInteractable>(); }

bool HasHandsFree() {
    // CanBuild stands for being under construction here, so a step that needs no items takes up a
    // place too.
    const auto busy = std::count_if(Sites().begin(), Sites().end(), [](const auto& site) { return site->CanBuild(); });
    return GameLevel::Current()->Type() != GameLevelType::HUB || busy < GameLevel::MaxBuildSameTimeHub;
}

}    // namespace

// Who may begin.

bool BuildingInteractableAutomatic::CanInteract(IInteractor& interactor) {
    if (!GamePlayer::IsPlayer(interactor) || !BuildingInteractable::CanInteract(interactor) || CanBuild()) return false;
    // The limit is tested before the items, so the notice also appears to a player who could not
    // pay.
    if (HasHandsFree()) return HasItems();
    _notice.Show("One building already in progress", interactor.sceneObject().Position() + NoticeHeight * Math::Up);
    return false;
}

bool BuildingInteractableAutomatic::HasItems() const {
    const Items& items = CurrentBuildStep().ItemsNeeded();
    for (std::size_t i = 0; i < items.size(); ++i) {
        // Only the rest is asked for: with 4 of 10 already delivered, 6 are enough.
        if (Belongings().Items().GetDataCount(items[i].Data()) < MissingCount(i)) return false;
    }
    return true;
}

/// The player may buy or spend items, or see another building finished, without a step.
void BuildingInteractableAutomatic::OnStarted() {
    BuildingInteractable::OnStarted();
    Belongings().ItemsChanged.Add({this, [this](const Ref<ItemData>&, int) { NotifyCanInteractChanged(); }});
}

void BuildingInteractableAutomatic::OnBeginInteract(IInteractor&) {
    GameUI::Instance().Screen<UIInteractableButtons>().SetNormalButton(
        _buildIcon, "BUILD", {this, &BuildingInteractableAutomatic::CollectAllItems});
}

void BuildingInteractableAutomatic::OnEndInteract(IInteractor&) {
    GameUI::Instance().Screen<UIInteractableButtons>().ResetNormalButton(
        {this, &BuildingInteractableAutomatic::CollectAllItems});
}

void BuildingInteractableAutomatic::CollectAllItems() {
    const Items items = CurrentBuildStep().ItemsNeeded();
    for (std::size_t i = 0; i < items.size(); ++i) {
        // Read before AddItems changes it, so that the same number leaves the belongings and
        // enters the record.
        const int count = MissingCount(i);
        Belongings().RemoveItems(items[i].Data(), count);
        AddItems(i, count);
    }
    NotifyCanInteractChanged();
    Haptics::Pulse(HapticType::MediumImpact);
    ::Run(ShowItemsSequence(items), this);
}

/// They count already.
Sequence BuildingInteractableAutomatic::ShowItemsSequence(Items items) {
    // One of each kind per round: 3 kinds make 24 flights, however many were paid. The list is
    // passed by value, so it outlives the waits between rounds.
    for (int i = 0; i < ItemsSeen; ++i) {
        for (const auto& item : items) {
            ItemFlight::FromPlayer(Math::Flat(Random::InsideUnitSphere())).Start(item.Data(), sceneObject());
        }
        co_await Seconds(DeliveryRhythm::StepTime);
    }
}

// It grows.

void BuildingInteractableAutomatic::Tick() {
    const bool isGrowing = CanBuild();
    _workingFX->SetActive(isGrowing);
    if (!isGrowing) return;
    _work += Time::Delta() * BuildSpeedMultiplier();
    // What the step did not take is kept: if 0.03 meets a remainder of 0.01, then 0.02 goes into
    // the next step once that can be built.
    _work -= AddBuildTime(_work);
    // Rounded up, so 2.1 shows as 3 and 0 does not appear while work is left.
    _uiBuilDuration->SetDuration(Numbers::ToInt(std::ceil(BuildTimeLeft())));
}

void BuildingInteractableAutomatic::OnDeactivated() {
    BuildingInteractable::OnDeactivated();
    _workingFX->SetActive(false);
}

void BuildingInteractableAutomatic::OnBuildStepFinished() {
    BuildingInteractable::OnBuildStepFinished();
    // After the base class has moved on, so that the sites count this one in its new state.
    for (const Ref<BuildingInteractable>& site : Sites()) site->NotifyCanInteractChanged();
}

void BuildingInteractableAutomatic::FastForward(int elapsedSeconds) {
    for (const Ref<BuildingInteractable>& site : Sites()) {
        // Ends at most the current step: with 5 seconds left, 60 elapsed add 5 and the rest is
        // dropped.
        if (site->CanBuild()) site->AddBuildTime(float(elapsedSeconds));
    }
}
