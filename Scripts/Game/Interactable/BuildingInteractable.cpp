/*
 * Carries a site through its build steps, with the step index, the delivered counts and the work
 * done kept in a saved record. AddItems fills the counts; once nothing is missing CanBuild holds,
 * and AddBuildTime may add work until the step is full. A full step moves the record on to the
 * next one, or retires the site if it was the last. What is visible is derived from that state, so
 * it has to be shown anew after each change.
 */
#include "Scripts/Game/Interactable/BuildingInteractable.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/Looks.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/WorldSpace/UIBuilding.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"
#include "Scripts/Game/Utils/AnimatorHash.h"
#include "Scripts/Game/Utils/Melody.h"

COMPONENT(BuildingInteractable)

namespace {

// A finished building springs up.
constexpr float SpringTime = 0.35f;
constexpr Vector3 SpringSize{0.92f, 0.7f, 0.92f};

}    // namespace

// From step to step.

void BuildingInteractable::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    // What is built may have changed since it was saved.
    _profile->CurrentBuildStepIndex = std::clamp(_profile->CurrentBuildStepIndex, 0, int(_buildSteps.size()) - 1);
    auto& delivered = _profile->CurrentCountItemsNeeded;
    // Gives each needed item a count, new ones starting at 0. Longer records are not cut: 2 saved
    // for 3 needed become 3, 4 saved stay 4.
    delivered.resize(std::max(delivered.size(), ItemsNeeded().size()));

    // One that was saved as finished is retired directly, without the effects and level updates of
    // finishing it now.
    if (IsLastBuildStep() && BuildPercentage() >= 1) {
        Retire();
    } else {
        ShowWhatStandsThere();
    }
}

void BuildingInteractable::OnStarted() {
    int count = 0;
    for (const BuildStep& step : _buildSteps) {
        for (const Ref<SceneObject>& stage : step.WipSteps()) {
            const Ref<AudioSource> sound = stage->GetInChildren<AudioSource>(true);
            // The count runs on through all steps, so each stage with an enabled sound gets the
            // next pitch; silent stages use none up.
            if (sound && sound->IsEnabled()) sound->SetPitch(Melody::Pitch(count++));
        }
    }
    BeginStep();
}

void BuildingInteractable::BeginStep() {
    // It counts in the record itself.
    const std::shared_ptr<GameProfile>& record = _profile;
    _uiBuilding->UIItemsNeeded()->Initialize(ItemsNeeded(), {record, &record->CurrentCountItemsNeeded});
    _uiBuilding->Refresh(*this);
}

int BuildingInteractable::MissingCount(std::size_t index) const {
    // Too many delivered is not a negative need: 7 of 5 gives 0.
    return std::max(ItemsNeeded()[index].Count() - _profile->CurrentCountItemsNeeded[index], 0);
}

int BuildingInteractable::GetItemCount(const Ref<ItemData>& item) const {
    const Items& items = ItemsNeeded();
    const auto found = DataCounts::Find(items, item);
    // The delivered counts run parallel to the needed items, so the position found serves for
    // both.
    return found == items.end() ? 0 : MissingCount(std::size_t(found - items.begin()));
}

bool BuildingInteractable::CanBuild() const {
    if (_isBuild) return false;
    for (std::size_t i = 0; i < ItemsNeeded().size(); ++i) {
        if (MissingCount(i) > 0) return false;
    }
    // A step that needs no items gets here at once.
    return true;
}

void BuildingInteractable::AddItems(std::size_t index, int count) {
    _profile->CurrentCountItemsNeeded[index] += count;
    // This fires after any call that leaves nothing missing, even one that adds 0, so
    // OnCollectFinished has to bear being called repeatedly for one step.
    if (CanBuild()) OnCollectFinished();
}

Vector3 BuildingInteractable::LandingPlace() const { return Math::Flat(Random::InsideUnitSphere()); }

void BuildingInteractable::OnItemsLanded(std::size_t index, int) {
    // The items were counted when they set off; only the display catches up here. Meanwhile the
    // site may have been retired, or have moved on to a step with fewer kinds of items.
    if (!_uiBuilding || index >= _profile->CurrentCountItemsNeeded.size()) return;    // it came too late
    GiveWay();
    _uiBuilding->UIItemsNeeded()->RefreshItemsNeededProgress(int(index), _profile->CurrentCountItemsNeeded[index]);
}

void BuildingInteractable::OnCollectFinished() { _uiBuilding->Refresh(*this); }

float BuildingInteractable::AddBuildTime(float buildTime) {
    if (_isBuild || buildTime <= 0) return 0;
    const float before = _profile->CurrentBuildDuration;
    // With 8 of 10 seconds done, a buildTime of 5 adds 2, and the caller keeps the other 3.
    _profile->CurrentBuildDuration += std::min(buildTime, BuildTimeLeft());
    // Taken before OnBuildStepFinished, which may set the duration back to 0.
    const float added = _profile->CurrentBuildDuration - before;
    if (BuildTimeLeft() > 0) {    // the sum may have been rounded up to the whole
        ShowWhatStandsThere();
        _uiBuilding->Refresh(*this);
    } else {
        OnBuildStepFinished();
    }
    return added;
}

void BuildingInteractable::OnBuildStepFinished() {
    if (IsLastBuildStep()) {
        // Comes before the spring, because WhatStandsThere picks the end stage only once _isBuild
        // is set. Index and duration stay full, by which LoadProfile recognizes a finished
        // building.
        OnBuildFinished();
        ScaleTo(WhatStandsThere(), 1, SpringTime).From(SpringSize).SetEase(Ease::OutBack);
        if (_finishedFX) _finishedFX->SetActive(true);
        Haptics::Pulse(HapticType::Success);
        return;
    }
    ++_profile->CurrentBuildStepIndex;
    _profile->CurrentBuildDuration = 0;
    // The index must have advanced by now, as ItemsNeeded reads the step it points to.
    _profile->CurrentCountItemsNeeded.assign(ItemsNeeded().size(), 0);
    ShowWhatStandsThere();
    BeginStep();
}

void BuildingInteractable::InstantBuild() {
    if (_isBuild) return;
    // The record is filled as if the last step had been worked off, so that it loads as finished
    // later.
    _profile->CurrentBuildStepIndex = std::int32_t(_buildSteps.size()) - 1;
    _profile->CurrentBuildDuration = CurrentBuildStep().Duration();
    _profile->CurrentCountItemsNeeded.clear();
    for (const auto& item : ItemsNeeded()) {
        _profile->CurrentCountItemsNeeded.push_back(item.Count());
    }
    OnBuildFinished();
}

void BuildingInteractable::OnBuildFinished() {
    // Goes first, so that both updates find IsBuild true.
    Retire();
    GameLevel::Current()->UpdateCrewmatesUnlock();
    GameLevel::Current()->UpdateAccessibleInteractables();
}

void BuildingInteractable::Retire() {
    _isBuild = true;
    ShowWhatStandsThere();
    SetEnabled(false);
    // Items may still land after this, which is why OnItemsLanded and SetUIActive test for the UI.
    Destroy(_uiBuilding->sceneObject());
}

// What is to be seen.

Ref<SceneObject> BuildingInteractable::WhatStandsThere() const {
    const BuildStep& step = CurrentBuildStep();
    if (_isBuild && step.EndWipStep()) return step.EndWipStep();
    const auto& stages = step.WipSteps();
    if (stages.empty()) return {};
    // Each stage covers an equal share of the time: of 3 stages, 50% gives index 1. The limit
    // keeps 100% on index 2 instead of one past the end.
    return stages[std::min(std::size_t(BuildPercentage() * float(stages.size())), stages.size() - 1)];
}

void BuildingInteractable::ShowWhatStandsThere() {
    const Ref<SceneObject> shown = WhatStandsThere();
    // Goes through all steps, not just the current one, so that nothing of an earlier or later
    // step remains visible.
    for (const BuildStep& step : _buildSteps) {
        Looks::ShowOnly(step.WipSteps(), shown);
        if (step.EndWipStep()) step.EndWipStep()->SetActive(step.EndWipStep() == shown);
    }
}

void BuildingInteractable::GiveWay() const {
    const Ref<SceneObject> work = WhatStandsThere();
    const Ref<Animator> animator = work ? work->GetInChildren<Animator>() : nullptr;
    if (animator) animator->SetTrigger(AnimatorHash::Hit);
}

void BuildingInteractable::SetUIActive(bool isActive) {
    if (_uiBuilding) _uiBuilding->sceneObject().SetActive(isActive);
}

void BuildingInteractable::OnActivated() {
    TGuidInteractable::OnActivated();
    SetUIActive(true);
}

void BuildingInteractable::OnDeactivated() {
    TGuidInteractable::OnDeactivated();
    SetUIActive(false);
}

void BuildingInteractable::CharacterActionAnimationHit(CrewmateCharacter& sender) {
    const SceneObject& builder = sender.sceneObject();
    Pool::Instance().Spawn(*GameResources::Instance().BuildingFX(), builder.Position() + builder.Forward(),
                           Math::Unturned, &Game::Instance().sceneObject());
}

// Who may build, and how fast.

bool BuildingInteractable::IsFull() const { return _navPositionGroup->IsFull(); }

Ref<CardData> BuildingInteractable::WipCardData() const {
    return ListExtender::FirstWhere(_cardsData, [](const CardData& card) { return card.Type() == CardType::Building; });
}

void BuildingInteractable::SetUpgradeRank(const Ref<CardData>& card, int rank) {
    if (card->Type() == CardType::Tool) {
        // Between 1 and 2: rank 5 of 10 gives 1.5.
        _buildSpeedMultiplier = 1 + std::clamp(float(rank) / float(card->RankMax()), 0.0f, 1.0f);
    } else if (card == WipCardData() && !_isBuild) {
        _wipCardRank = rank;
        _uiBuilding->Refresh(*this);
        // The first rank lifts CardNotUnlocked, and with it the answer of CanInteract.
        NotifyCanInteractChanged();
    }
}
