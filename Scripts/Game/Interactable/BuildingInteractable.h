#pragma once
#include "Plugins/TavrikTech/Interaction/TGuidInteractable.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Items/PlayerDelivery.h"
#include "Scripts/Game/Items/Saved.h"

class CrewmateCharacter;
class NavigationPositionGroup;
class UIBuilding;

/// Something to be built, step by step: each step wants its items first, and then somebody's time.
///
/// Its origin is where one builds, on the side from which the crew comes.
class BuildingInteractable : public TGuidInteractable,
                             public ICrewmateAccessible,
                             public IUpgradable,
                             public IDeliveryTarget {
public:
    using GameProfile = BuildingProfile;

    class BuildStep : public Record {
    public:
        /// Seconds of work for somebody of power 1.
        float Duration() const { return _duration; }
        const Items& ItemsNeeded() const { return _itemsNeeded; }
        /// What stands there meanwhile, one after the other.
        const std::vector<Ref<SceneObject>>& WipSteps() const { return _wipSteps; }
        /// What stands there when all is built; only of the last step. May be empty, then it is what stood there last.
        const Ref<SceneObject>& EndWipStep() const { return _endWipStep; }

    private:
        float _duration = 10;
        Items _itemsNeeded;
        std::vector<Ref<SceneObject>> _wipSteps;
        Ref<SceneObject> _endWipStep;

        FIELDS(Record, _duration, _itemsNeeded, _wipSteps, _endWipStep)
    };

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    const std::vector<BuildStep>& BuildSteps() const { return _buildSteps; }
    const BuildStep& CurrentBuildStep() const { return _buildSteps[std::size_t(_profile->CurrentBuildStepIndex)]; }

    // What the current step needs.

    const Items& ItemsNeeded() const override { return CurrentBuildStep().ItemsNeeded(); }
    int MissingCount(std::size_t index) const override;
    void AddItems(std::size_t index, int count) override;
    Vector3 LandingPlace() const override;
    void OnItemsLanded(std::size_t index, int count) override;
    /// How many of an item it still needs.
    int GetItemCount(const Ref<ItemData>& item) const;

    /// The current step has its items, and wants to be built.
    bool CanBuild() const;
    /// Of the current step; 1 is done.
    float BuildPercentage() const { return _profile->CurrentBuildDuration / CurrentBuildStep().Duration(); }
    float BuildTimeLeft() const { return CurrentBuildStep().Duration() - _profile->CurrentBuildDuration; }
    /// All of it is built. For the rest of its life it does nothing.
    bool IsBuild() const { return _isBuild; }

    /// Works at the current step, which must have its items. Returns how much of the time it took; the next step takes
    /// none of it.
    float AddBuildTime(float buildTime);
    /// What there is to see of it now.
    Ref<SceneObject> WhatStandsThere() const;
    /// Without items and time.
    void InstantBuild();

    // For the crew.

    const Ref<NavigationPositionGroup>& NavPositionGroup() const { return _navPositionGroup; }
    /// Every place has its builder.
    bool IsFull() const;

    // Cards: that of a tool makes it faster. That of a building has to be won before anybody can begin.

    const std::vector<Ref<CardData>>& CardsData() const override { return _cardsData; }
    void SetUpgradeRank(const Ref<CardData>& card, int rank) override;
    /// May be empty.
    Ref<CardData> WipCardData() const;
    bool HasWipCardData() const { return bool(WipCardData()); }
    bool CardNotUnlocked() const { return HasWipCardData() && _wipCardRank < 1; }

    bool CanInteract(IInteractor&) override { return !CardNotUnlocked(); }
    using TGuidInteractable::NotifyCanInteractChanged;

    FIELDS(TGuidInteractable, _uiBuilding, _cardsData, _buildSteps, _navPositionGroup, _finishedFX)

protected:
    // Derived ones that override these call them, too.
    void OnActivated() override;
    void OnStarted() override;
    void OnDeactivated() override;
    /// The current step has its last item.
    virtual void OnCollectFinished();
    /// The current step is built: the next one begins, if there is one.
    virtual void OnBuildStepFinished();

    float BuildSpeedMultiplier() const { return _buildSpeedMultiplier; }
    /// What stands there feels a blow, or what lands on it.
    void GiveWay() const;
    const Ref<::UIBuilding>& UIBuilding() const { return _uiBuilding; }
    /// The hammer of a builder hits.
    void CharacterActionAnimationHit(CrewmateCharacter& sender);

private:
    bool IsLastBuildStep() const { return &CurrentBuildStep() == &_buildSteps.back(); }
    void BeginStep();
    void OnBuildFinished();
    void Retire();
    void ShowWhatStandsThere();
    void SetUIActive(bool isActive);

    Ref<::UIBuilding> _uiBuilding;
    std::vector<Ref<CardData>> _cardsData;
    std::vector<BuildStep> _buildSteps;
    Ref<NavigationPositionGroup> _navPositionGroup;
    Ref<SceneObject> _finishedFX;    // appears when somebody has finished it; may be empty

    Saved<GameProfile> _profile;
    bool _isBuild = false;
    int _wipCardRank = 0;
    float _buildSpeedMultiplier = 1;
};
