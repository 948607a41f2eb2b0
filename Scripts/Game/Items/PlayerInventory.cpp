/*
 * Keeps the player's gold and cards in one record and the island's items in another, and raises
 * events when they change. Gold that comes as an item goes to the player's record, the rest to the
 * island's. What is owed waits in two tables outside both records until it is settled. The
 * player's record has to be loaded before gold or cards are used.
 */
#include "Scripts/Game/Items/PlayerInventory.h"

#include "Engine/Core/Random.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/ItemObject.h"

namespace {

struct Price {
    int gold, cards;
};
constexpr std::array<Price, 3> UpgradePrices{{{50, 3}, {100, 5}, {300, 7}}};    // from rank 1, 2 and 3
constexpr int HighestRank = int(UpgradePrices.size()) + 1;

// Rank 1 reads entry 0. Rank 0 wraps round to a huge index and rank 4 asks for entry 3, so at()
// throws for both.
const Price& NextPrice(int rank) { return UpgradePrices.at(std::size_t(rank) - 1); }

}    // namespace

PlayerInventory& Belongings() { return Game::Instance().Player()->Inventory(); }

void PlayerInventory::LoadPlayerProfile(std::shared_ptr<PlayerProfile> profile) {
    _playerProfile = std::move(profile);
    _playerProfile->Gold = std::max(_playerProfile->Gold, 0);
    // Gold in the record shows the counter even if the flag was not saved with it.
    if (Gold() > 0) _playerProfile->AlreadyGainedGold = true;
    GoldChanged.Raise(true);
}

void PlayerInventory::LoadLevelProfile(std::shared_ptr<LevelProfile> profile) {
    // Has to come before the exchange, as AddItems writes to the record that is bound at that
    // moment.
    SettleAll();    // what was earned on an island stays there
    _levelProfile = std::move(profile);
    ItemsReplaced.Raise();
}

int PlayerInventory::AddItems(const Ref<ItemData>& item, int count) {
    if (item->Type() != ItemType::Gold || count < 1) return Inventory::AddItems(item, count);
    AddGold(count);
    return count;
}

void PlayerInventory::ClearItems() {
    Inventory::ClearItems();
    ItemsReplaced.Raise();
}

void PlayerInventory::SettleAll() {
    ItemObject::HandAllOver();
    // Emptied first: whoever hears of these may save the game.
    for (const auto& item : std::exchange(_owedItems, {})) AddItems(item.Data(), item.Count());
    for (const auto& card : std::exchange(_owedCards, {})) {
        // One by one, because AddCards uses up a whole batch to unlock a card. Three owed copies
        // of a locked card thus give rank 1 and two spare ones.
        for (int i = 0; i < card.Count(); ++i) AddCards(card.Data(), 1);
    }
}

// Added in 64 bits, so that a large sum cannot overflow before SetGold limits it.
void PlayerInventory::AddGold(int count, bool isInstant) { SetGold(std::int64_t(Gold()) + count, isInstant); }
void PlayerInventory::RemoveGold(int count, bool isInstant) { SetGold(std::int64_t(Gold()) - count, isInstant); }

void PlayerInventory::SetGold(std::int64_t gold, bool isInstant) {
    // Taking 50 from 30 gives -20, which is kept as 0.
    _playerProfile->Gold = std::max(Numbers::ToInt(double(gold)), 0);
    _playerProfile->AlreadyGainedGold = true;
    GoldChanged.Raise(isInstant);
}

int PlayerInventory::GetCardRank(const Ref<CardData>& card) const {
    return std::min(CardRanks().GetDataCount(card), HighestRank);
}

void PlayerInventory::AddCards(const Ref<CardData>& card, int count) {
    if (GetCardRank(card) > 0) {
        _playerProfile->Cards.Add(card, count);
    } else if (count > 0) {
        RaiseCardRank(card);
    }
}

int PlayerInventory::GetCardUpgradeGoldCost(const Ref<CardData>& card) const { return NextPrice(GetCardRank(card)).gold; }
int PlayerInventory::GetCardUpgradeCardCost(const Ref<CardData>& card) const { return NextPrice(GetCardRank(card)).cards; }

bool PlayerInventory::CanUpgradeCard(const Ref<CardData>& card) const {
    const int rank = GetCardRank(card);
    // Checked before NextPrice, which throws for these ranks.
    if (rank < 1 || rank >= HighestRank) return false;
    return Gold() >= NextPrice(rank).gold && Cards().GetDataCount(card) >= NextPrice(rank).cards;
}

bool PlayerInventory::UpgradeCard(const Ref<CardData>& card) {
    if (!CanUpgradeCard(card)) return false;
    // Looked up while the old rank still holds: from rank 2 it is 100 gold and 5 cards. The rank
    // rises last, so whoever hears of it finds the price paid.
    const Price& price = NextPrice(GetCardRank(card));
    RemoveGold(price.gold);
    RemoveCards(card, price.cards);
    RaiseCardRank(card);
    return true;
}

void PlayerInventory::RaiseCardRank(const Ref<CardData>& card) {
    _playerProfile->CardRanks.Add(card, 1);
    CardRankChanged.Raise(card, GetCardRank(card));
}

Ref<CardData> PlayerInventory::PickRandomCard() const {
    if (CardRanks().Count() == 0) return {};
    // Picks among the entries of the table, so a higher rank gives a card no better chance.
    return CardRanks().Item(Random::Range(0, CardRanks().Count())).Data();
}
