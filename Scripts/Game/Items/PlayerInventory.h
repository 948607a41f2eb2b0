#pragma once
#include "Engine/Core/Event.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/Inventory.h"

/// All that the player owns: the items on the present island, gold and cards. The HUD, the crew and the island listen
/// to what changes.
class PlayerInventory : public Inventory {
public:
    using Inventory::Inventory;

    Event<const Ref<ItemData>&, int> ItemsChanged;       // by so many
    Event<> ItemsReplaced;                               // all of them at once
    Event<bool> GoldChanged;                             // true: show the new sum at once
    Event<const Ref<CardData>&, int> CardRankChanged;    // to this rank; 1: it has just been unlocked

    void LoadPlayerProfile(std::shared_ptr<PlayerProfile> profile);
    void LoadLevelProfile(std::shared_ptr<LevelProfile> profile);
    void UnloadLevelProfile() { LoadLevelProfile(nullptr); }

    int AddItems(const Ref<ItemData>& item, int count) override;
    void ClearItems() override;

    // What the player has earned already but is still being shown: an item that flies, a card that waits for its turn.
    // It counts when it arrives, or earlier if the game is saved or the island left meanwhile.
    void Owe(const Ref<ItemData>& item, int count) { _owedItems.Add(item, count); }
    void Owe(const Ref<CardData>& card) { _owedCards.Add(card, 1); }
    /// It arrives. Nothing happens if it counts already.
    void Settle(const Ref<ItemData>& item, int count = 1) { AddItems(item, _owedItems.Remove(item, count)); }
    void Settle(const Ref<CardData>& card) { AddCards(card, _owedCards.Remove(card, 1)); }
    void SettleAll();

    int Gold() const { return _playerProfile->Gold; }
    /// The gold counter stays hidden until then.
    bool AlreadyGainedGold() const { return _playerProfile->AlreadyGainedGold; }
    void AddGold(int count, bool isInstant = false);
    /// Stops at 0.
    void RemoveGold(int count, bool isInstant = false);

    /// Items that are no supplies, and come along from island to island.
    const DataCountTable<ItemData>& AccountItems() const { return _playerProfile->Items; }

    /// Spare copies, which upgrades cost.
    const DataCountTable<CardData>& Cards() const { return _playerProfile->Cards; }
    /// Of the unlocked cards.
    const DataCountTable<CardData>& CardRanks() const { return _playerProfile->CardRanks; }
    /// 0 for a locked card, and at most 4.
    int GetCardRank(const Ref<CardData>& card) const;

    /// The first copy unlocks the card, and is used up by that with all that come along.
    void AddCards(const Ref<CardData>& card, int count);
    void RemoveCards(const Ref<CardData>& card, int count) { _playerProfile->Cards.Remove(card, count); }

    // The price of the next rank. Throws std::out_of_range for a locked card and for one that has none.
    int GetCardUpgradeGoldCost(const Ref<CardData>& card) const;
    int GetCardUpgradeCardCost(const Ref<CardData>& card) const;
    bool CanUpgradeCard(const Ref<CardData>& card) const;
    /// False, and nothing happens, if the player cannot pay.
    bool UpgradeCard(const Ref<CardData>& card);

    /// Any of the unlocked ones; empty if there is none.
    Ref<CardData> PickRandomCard() const;

protected:
    DataCountTable<ItemData>* ItemsOrNull() const override { return _levelProfile ? &_levelProfile->Items : nullptr; }
    void OnItemsChanged(const Ref<ItemData>& item, int difference) override { ItemsChanged.Raise(item, difference); }

private:
    void SetGold(std::int64_t gold, bool isInstant);
    void RaiseCardRank(const Ref<CardData>& card);

    std::shared_ptr<PlayerProfile> _playerProfile;
    std::shared_ptr<LevelProfile> _levelProfile;
    DataCountTable<ItemData> _owedItems;
    DataCountTable<CardData> _owedCards;
};

/// Those of the running game.
PlayerInventory& Belongings();
