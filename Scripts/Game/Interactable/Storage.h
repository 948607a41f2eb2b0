#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Items/Saved.h"

class BuildingInteractable;
class CrewmateCharacter;
class DelegatePlayerHoldInteractable;
class IInteractor;
class StorageRankModel;
class UIStoragePopup;

/// Keeps items of some types, so many of each. Crewmates who come to it put in what they carry; the player, standing
/// still there, gets all of it.
class Storage : public TGuidComponent, public ICrewmateAccessible, public IUpgradable {
public:
    using GameProfile = StorageProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    const DataCountTable<ItemData>& Items() const { return _profile->Items; }
    const std::vector<Ref<ItemData>>& AcceptedItems() const { return _acceptedItems; }
    bool AcceptedItemsContains(const Ref<ItemData>& item) const;
    /// Of each type.
    int ActualMaxResourcesCount() const { return _actualMaxResourcesCount; }
    /// Never for a missing item.
    bool IsFull(const Ref<ItemData>& item) const {
        return item && Items().GetDataCount(item) >= _actualMaxResourcesCount;
    }
    /// There is no room for anything.
    bool IsCompletelyFull() const;
    bool IsNotEmpty() const { return Items().Count() > 0; }
    /// As many as there is room for. False if there was none.
    bool AddItem(const Ref<ItemData>& item, int count);
    /// So many single ones for testers, of all types in turn, until one has no room. False if none had.
    bool DebugAddItem(int count);

    /// Where one comes to use it.
    const Ref<DelegatePlayerHoldInteractable>& Interactable() const { return _interactable; }
    /// Where things lie in it.
    SceneObject& Container() const;
    /// The site that it is built on; may be empty.
    const Ref<BuildingInteractable>& LinkedBuildingInteractable() const { return _linkedBuildingInteractable; }

    const std::vector<Ref<CardData>>& CardsData() const override { return _cardsData; }
    void SetUpgradeRank(const Ref<CardData>& card, int rank) override;

    FIELDS(TGuidComponent, _interactable, _maxResourcesCount, _acceptedItems, _popup, _linkedBuildingInteractable,
           _cardsData, _storageRankModels)
    OPERATIONS(DebugAddItem)

protected:
    void OnCreated() override;

private:
    void Refresh();
    Vector3 RandomOffset() const;
    void OnBeginInteract(IInteractor& interactor);
    void OnEndInteract(IInteractor& interactor);
    Sequence DepositSequence(Ref<CrewmateCharacter> crewmate);
    Sequence WithdrawAllSequence();
    Sequence WithdrawSequence(Ref<ItemData> item);

    Ref<DelegatePlayerHoldInteractable> _interactable;
    int _maxResourcesCount = 10;    // of each type, before any card
    std::vector<Ref<ItemData>> _acceptedItems;
    Ref<UIStoragePopup> _popup;
    Ref<BuildingInteractable> _linkedBuildingInteractable;
    std::vector<Ref<CardData>> _cardsData;                    // the first one's rank makes it larger
    std::vector<Ref<StorageRankModel>> _storageRankModels;    // for rank 1 and without a card, for rank 2, and so on

    Saved<GameProfile> _profile;
    int _actualMaxResourcesCount = 0;
    int _upgradeRank = -1;
    Ref<StorageRankModel> _shownModel;
    std::vector<SequenceHandle> _withdrawals;
};
