#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Items/Saved.h"
#include "Scripts/Game/UI/WorldSpace/IUIFactoryTarget.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

class Animator;
class AudioClip;
class AudioSourcePlus;
class BuildingInteractable;
class CrewmateAI;
class DelegatePlayerHoldInteractable;
class DynamicStorage;
class FactoryRankModel;
class IInteractor;
class UIFactory;

/// A workshop: it makes items of others while somebody works at it. The player crafts what it holds, or else what is in
/// the rucksack, and has the products at once. One crewmate works from the stock that the player stores to the one that
/// the player collects.
class Factory : public TGuidComponent, public ICrewmateAccessible, public IUpgradable, public IUIFactoryTarget {
public:
    using GameProfile = FactoryProfile;
    using Items = std::vector<DataCount<ItemData>>;

    void LoadProfile(std::shared_ptr<GameProfile> profile);
    /// Makes up for the time away, in which somebody has always been at work.
    void FastForwardData(int elapsedSeconds);

    const Items& CraftIn() const override { return _craftIn; }
    const Items& CraftOut() const override { return _craftOut; }
    const DataCountTable<ItemData>& ItemsIn() const override { return _profile->ItemsIn; }
    const DataCountTable<ItemData>& ItemsOut() const override { return _profile->ItemsOut; }
    bool CanMakeOneRecipe() const override;
    bool InFull() const;
    /// There is no room for any product. The player can still craft.
    bool OutFull() const override;
    float Progress() const override { return _progress; }
    /// Somebody could work at it now.
    bool CanCraft() const { return CanCrewmateAICraft() || InventoryCanMakeOneRecipe(); }

    /// The site that it is built on; may be empty.
    const Ref<BuildingInteractable>& LinkedBuildingInteractable() const { return _linkedBuildingInteractable; }

    // For the crew.

    bool CanCrewmateAICraft() const { return CanMakeOneRecipe() && !OutFull(); }
    /// Who works here or is on the way; empty for nobody. It begins as soon as it stands at its place.
    const Ref<CrewmateAI>& WorkingCrewmateAI() const { return _workingCrewmateAI; }
    void SetWorkingCrewmateAI(const Ref<CrewmateAI>& crewmate);
    /// Where it stands, and what it looks at there.
    const Ref<SceneObject>& CrewmatePosTarget() const { return _crewmatePosTarget; }
    SceneObject& CraftTransform() const;

    const std::vector<Ref<CardData>>& CardsData() const override { return _cardsData; }
    void SetUpgradeRank(const Ref<CardData>& card, int rank) override;

    FIELDS(TGuidComponent, _dynamicStorageIn, _dynamicStorageOut, _craftIn, _craftOut, _maxItemsCraftedAtOnce,
           _craftDuration, _linkedBuildingInteractable, _storeInteractable, _collectInteractable, _craftInteractable,
           _crewmatePosTarget, _audioClips, _audioSourcePlus, _uiFactory, _workingFX, _cardsData, _factoryRankModels)

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    /// How many recipes there is room for among the products.
    int Room() const;
    bool InventoryCanMakeOneRecipe() const;
    void Refresh();
    void RefreshPile(const Ref<ItemData>& item);
    void SetProgress(float progress);
    /// Where an item comes and goes.
    SceneObject& PlaceOf(const Ref<ItemData>& item) const;
    SequenceHandle Fly(const Ref<ItemData>& item, SceneObject& to, const ItemFlight& flight);
    Sequence FlySequence(Ref<ItemData> item, Ref<SceneObject> to, ItemFlight flight);

    bool CanStore() const { return !InFull() && InventoryCanMakeOneRecipe(); }
    bool CanCollect() const;
    /// To where these come and go.
    void TurnPlayerTo(const Items& items) const;
    Sequence StoreSequence();
    Sequence CollectSequence();

    bool CanInteractCraft(IInteractor& interactor);
    void OnBeginCraft(IInteractor& interactor);
    void OnEndCraft(IInteractor& interactor);
    void LetCrewmateIn(const Ref<CrewmateAI>& crewmate);
    float ProductionSpeed() const;
    float ActualCraftDuration() const;
    Sequence CraftSequence();
    bool FinishBatch();
    void StopCrafting();
    void ResetInteraction();
    void ShowWork(bool isWorking);
    Sequence ShowBatchSequence(bool isFromStock, bool isToStock);

    std::vector<Ref<DynamicStorage>> _dynamicStorageIn, _dynamicStorageOut;
    Items _craftIn, _craftOut;
    int _maxItemsCraftedAtOnce = 1;    // recipes a batch
    float _craftDuration = 1;          // seconds a batch, before any card
    Ref<BuildingInteractable> _linkedBuildingInteractable;
    Ref<DelegatePlayerHoldInteractable> _storeInteractable, _collectInteractable, _craftInteractable;
    Ref<SceneObject> _crewmatePosTarget;
    std::vector<Ref<AudioClip>> _audioClips;
    Ref<AudioSourcePlus> _audioSourcePlus;
    Ref<UIFactory> _uiFactory;
    Ref<SceneObject> _workingFX;                              // there while somebody works; may be empty
    std::vector<Ref<CardData>> _cardsData;                    // the first one's rank makes it faster
    std::vector<Ref<FactoryRankModel>> _factoryRankModels;    // for rank 1 and without a card, for rank 2, and so on

    Saved<GameProfile> _profile;
    int _maxOutputs = 0;    // recipes' worth of stock on each side
    int _upgradeRank = -1;
    Ref<Animator> _animator;

    SequenceHandle _store, _collect, _craft;
    bool _playerWorks = false, _crewmateWorks = false;
    Ref<CrewmateAI> _workingCrewmateAI;
    float _progress = 0;
    TextNotice _notice;
};

/// Marks a forge in the content.
class ForgeInteractable : public Component {
    FIELDS(Component)
};
