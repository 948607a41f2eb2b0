/*
 * Draws what a chest holds and hands it to the screen that opens it. The chest type picks a row of
 * amounts, from which two draws of items, raw materials and then materials, and one draw of cards
 * fill a Rewards value. Cards come from those that the player can use at that moment.
 * BeginOpenLootbox draws everything before the screen begins.
 */
#include "Scripts/Game/Lootboxes/Rewards.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Utils/RandomUtils.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIRewards.h"

namespace {

/// So many different items, and how many there can be of each.
struct ItemDraw {
    int kinds, min, max, nearest;
};
struct ChestContent {
    ItemDraw rawMaterials, materials;
    int cards;
};

// A small chest, for one, has 2 kinds of raw material with 40 to 60 of each in tens, 1 material
// with 10 to 20 in fives, and 1 card. A type without a row, such as NoChest, gives zeros
// throughout and so asks for nothing.
ChestContent ContentOf(ChestType type) {
    switch (type) {
        case ChestType::SmallChest: return {{2, 40, 60, 10}, {1, 10, 20, 5}, 1};
        case ChestType::Chest: return {{3, 200, 299, 10}, {2, 60, 100, 10}, 3};
        case ChestType::LargeChest: return {{3, 1000, 1499, 50}, {3, 300, 600, 10}, 15};
        default: return {};
    }
}

void DrawItems(DataCountTable<ItemData>& items, ItemType type, const ItemDraw& draw) {
    std::vector<Ref<ItemData>> candidates;
    for (const Ref<ItemData>& item : GameResources::Instance().ItemDatas()) {
        if (item->Type() == type) candidates.push_back(item);
    }
    for (const Ref<ItemData>& item : ListExtender::GetRandom(candidates, draw.kinds)) {
        items.Add(item, RandomUtils::RoundedRange(draw.min, draw.max, draw.nearest));
    }
}

Rewards::CardList CardsForPlayer() {
    const std::vector<Ref<CrewmateData>> crewmates = TheCrew().GetCrewmatesAvailableForGatcha();
    const PlayerInventory& inventory = Belongings();
    Rewards::CardList cards;
    for (const Ref<CardData>& card : GameResources::Instance().CardDatas()) {
        // Meals are open to everyone. A crewmate's card needs that crewmate among those available,
        // and the other types need a rank above 0, so a perk, tool or building still at rank 0
        // does not come up.
        const bool isAvailable = card->Type() == CardType::Meal ||
                                 (card->Type() == CardType::Crewmate
                                      ? std::find(crewmates.begin(), crewmates.end(), card->Crewmate()) != crewmates.end()
                                      : inventory.GetCardRank(card) > 0);
        if (isAvailable) cards.push_back(card);
    }
    return cards;
}

/// Each card is of any type with the same chance; there may be none of it left.
void DrawCards(Rewards::CardList& cards, int count) {
    static constexpr std::array Types{CardType::Crewmate, CardType::Perk, CardType::Tool, CardType::Building,
                                      CardType::Meal};
    // Types are drawn first and cards after: 3 cards may come out as {0, 2, 0, 0, 1}, two perks
    // and a meal. The cards are then added type by type, which sets their order in the list.
    std::array<int, Types.size()> counts{};
    for (int i = 0; i < count; ++i) ++counts[std::size_t(Random::Range(0, int(Types.size())))];

    Rewards::CardList available = CardsForPlayer();
    for (std::size_t i = 0; i < Types.size(); ++i) {
        const auto isOfType = [&](const Ref<CardData>& card) { return card->Type() == Types[i]; };
        const Rewards::CardList drawn = ListExtender::GetRandom(available, counts[i], isOfType);
        cards.insert(cards.end(), drawn.begin(), drawn.end());
    }
}

}    // namespace

Rewards Rewards::Draw(ChestType type) {
    const ChestContent content = ContentOf(type);
    Rewards rewards;
    rewards._type = type;
    DrawItems(rewards._items, ItemType::RawMaterial, content.rawMaterials);
    DrawItems(rewards._items, ItemType::Material, content.materials);
    DrawCards(rewards._cards, content.cards);
    return rewards;
}

SequenceHandle Rewards::BeginOpenLootbox(ChestType type) {
    return GameUI::Instance().Screen<UIRewards>().BeginOpen(Draw(type));
}
