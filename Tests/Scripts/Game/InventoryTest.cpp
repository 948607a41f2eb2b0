/*
 * Tests for the inventories of crewmates and of the player, without the rest of the game. A bare
 * Carrier component provides the inventory, and the tests hand it profile records to write into,
 * so they can check the record as well as the inventory. Profiles must be loaded before anything
 * is counted. The crewmate tests cover capacity and items in flight; the player tests cover
 * bundles, gold, change events and card upgrades.
 */
#include "Scripts/Game/Items/Inventory.h"

#include "Scripts/Game/Items/ItemObject.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Tests/TestWorld.h"

namespace {

// Given as the owner to subscriptions that belong to no object.
Object* const Nobody = nullptr;

Ref<ItemData> Item(const std::string& name) { return Content::Load<ItemData>("Items/" + name); }
Ref<CardData> Card(const std::string& name) { return Content::Load<CardData>("Cards/" + name); }

/// Somebody with a rucksack and nothing else.
template <class TInventory>
class Carrier : public Component, public IInventoryProvider {
public:
    // The inventory is handed its carrier as provider, so it must not outlive the component that
    // holds it.
    TInventory Rucksack{*this};
    Inventory& GetInventory() override { return Rucksack; }
    SceneObject& CollectTransform() override { return sceneObject(); }
    FIELDS(Component)
};
using Porter = Carrier<CrewmateInventory>;
using Owner = Carrier<PlayerInventory>;
template <>
COMPONENT(Porter)
template <>
COMPONENT(Owner)

template <class T>
T& Appear() {
    return SceneObject::Create("Carrier").Add<T>();
}

/// A player on an island, with nothing yet.
PlayerInventory& NewPlayer() {
    // The reference points into a component in the scene and is good for as long as that exists.
    // Both profiles are loaded here, one for the player and one for the island.
    PlayerInventory& inventory = Appear<Owner>().Rucksack;
    inventory.LoadPlayerProfile(std::make_shared<PlayerProfile>());
    inventory.LoadLevelProfile(std::make_shared<LevelProfile>());
    return inventory;
}

ItemObject& Drop() {
    return Content::Load<ItemObject>("World/Item").Spawn(Item("Wood"), Vector3(0), Quaternion(1, 0, 0, 0));
}

}    // namespace

TEST(Inventory, UnpacksBundles) {
    TestWorld world;
    world.Write("Items/Pack", R"({ "ItemData": { "_bundle": [{ "_count": 3, "_data": "Items/Wood" },
                                                            { "_count": 1, "_data": "Items/Stone" }] } })");
    // Bundles nest: a crate holds two packs and five coins, a pack three wood and one stone. Two
    // crates thus make 12 wood, 4 stone and 10 gold. Adding a bundle returns 0, while plain coins
    // further down return their count.
    world.Write("Items/Crate", R"({ "ItemData": { "_bundle": [{ "_count": 2, "_data": "Items/Pack" },
                                                             { "_count": 5, "_data": "Items/Coin" }] } })");
    PlayerInventory& player = NewPlayer();
    EXPECT_EQ(player.AddItems(Item("Crate"), 2), 0);
    EXPECT_EQ(player.Items().GetDataCount(Item("Wood")), 12);
    EXPECT_EQ(player.Items().GetDataCount(Item("Stone")), 4);
    EXPECT_EQ(player.Gold(), 10);
    player.RemoveItems(Item("Crate"), 1);
    EXPECT_EQ(player.Items().GetDataCount(Item("Wood")), 6);
    // Two stones are left by now, yet the call returns the ten asked for; the count stops at zero.
    EXPECT_EQ(player.RemoveItems(Item("Stone"), 10), 10);
    EXPECT_EQ(player.Items().GetDataCount(Item("Stone")), 0);
}

TEST(Inventory, OfACrewmateIsFullAt25) {
    TestWorld world;
    CrewmateInventory& rucksack = Appear<Porter>().Rucksack;
    // Without a profile there is nowhere to count, and asking is an error rather than an empty
    // answer.
    EXPECT_THROW(rucksack.Items(), std::logic_error);
    const auto record = std::make_shared<CrewmateProfile>();
    rucksack.LoadProfile(record);
    EXPECT_TRUE(rucksack.IsEmpty());
    rucksack.AddItems(Item("Wood"), 24);
    EXPECT_FALSE(rucksack.IsFull());
    rucksack.AddItems(Item("Stone"), 3);    // it takes more than it should
    EXPECT_TRUE(rucksack.IsFull());
    // The limit is not enforced when adding, so the room left can go negative: 25 less 27 is -2.
    // Callers have to ask IsFull first.
    EXPECT_EQ(rucksack.ItemsCountLeft(), -2);
    EXPECT_EQ(record->Items.TotalDataCount(), 27);
}

TEST(Inventory, CountsAnItemWhenItLands) {
    TestWorld world;
    Porter& porter = Appear<Porter>();
    const auto record = std::make_shared<CrewmateProfile>();
    porter.Rucksack.LoadProfile(record);
    ItemObject& drop = Drop();
    porter.Rucksack.AddItemObject(drop);
    // Claimed from the moment it sets off, though it is not counted until it lands, between 0.4
    // and 0.6 seconds later.
    EXPECT_FALSE(drop.IsPickable());
    world.Run(0.4);
    EXPECT_TRUE(porter.Rucksack.IsEmpty());
    world.Run(0.2);
    EXPECT_EQ(record->Items.GetDataCount(Item("Wood")), 1);
    EXPECT_TRUE(drop.IsUnspawned());
}

TEST(Inventory, LetsGoOfWhoLeavesWhileAnItemFlies) {
    TestWorld world;
    Porter& dismissed = Appear<Porter>();
    Porter& destroyed = Appear<Porter>();
    const auto record = std::make_shared<CrewmateProfile>();
    // Both carriers write to the same record, so a landing for either one would show up in it.
    for (Porter* porter : {&dismissed, &destroyed}) {
        porter->Rucksack.LoadProfile(record);
        porter->Rucksack.AddItemObject(Drop());
    }
    dismissed.Rucksack.LoadProfile(nullptr);
    DestroyNow(destroyed.sceneObject());
    // Longer than a flight takes, so both items have had their chance to land.
    world.Run(1);
    EXPECT_EQ(record->Items.Count(), 0);
}

TEST(PlayerInventory, TellsTheScreenWhatChanges) {
    TestWorld world;
    PlayerInventory& player = NewPlayer();
    std::string seen;
    player.ItemsChanged.Add(Nobody, [&](const Ref<ItemData>& item, int difference) {
        seen += std::to_string(difference) + " " + item->Name() + ", ";
    });
    player.ItemsReplaced.Add(Nobody, [&] { seen += "all, "; });
    player.GoldChanged.Add(Nobody, [&](bool) { seen += std::to_string(player.Gold()) + " gold, "; });

    EXPECT_FALSE(player.AlreadyGainedGold());
    player.AddItems(Item("Wood"), 4);
    // Adding a negative count does nothing: no event follows, and the four wood are still there to
    // be removed below.
    player.AddItems(Item("Wood"), -4);
    EXPECT_EQ(player.AddItems(Item("Coin"), 30), 30);
    // Nine are asked for and four are there, so the event reports -4, the real change.
    player.RemoveItems(Item("Wood"), 9);
    player.RemoveGold(500);
    player.AddGold(INT_MAX);
    // Gold stops at the largest int instead of overflowing, and the event is sent even though the
    // sum stays the same.
    player.AddGold(INT_MAX);
    player.UnloadLevelProfile();
    // Coins show up as a gold change and never as an item. Dropping the island's profile is
    // reported once for all items.
    EXPECT_EQ(seen, "4 Wood, 30 gold, -4 Wood, 0 gold, 2147483647 gold, 2147483647 gold, all, ");
    EXPECT_TRUE(player.AlreadyGainedGold());
}

TEST(PlayerInventory, PaysForUpgradesWithGoldAndCopies) {
    TestWorld world;
    PlayerInventory& player = NewPlayer();
    std::vector<int> ranks;
    player.CardRankChanged.Add(Nobody, [&](const Ref<CardData>&, int rank) { ranks.push_back(rank); });
    const Ref<CardData> axe = Card("Axe");

    EXPECT_FALSE(player.CanUpgradeCard(axe));
    EXPECT_FALSE(player.PickRandomCard());
    player.AddCards(axe, 5);    // the first find unlocks it, and that is all
    EXPECT_EQ(player.GetCardRank(axe), 1);
    EXPECT_EQ(player.Cards().GetDataCount(axe), 0);
    EXPECT_EQ(player.PickRandomCard(), axe);

    const struct {
        int gold, copies;
    } prices[] = {{50, 3}, {100, 5}, {300, 7}};
    // Each round tries the upgrade one gold short, then one copy short, then with both in full:
    // for the first rank 49 gold with 3 copies, 50 with 2, and 50 with 3. A refused attempt must
    // take nothing, or the last one would fail too.
    for (const auto& price : prices) {
        EXPECT_EQ(player.GetCardUpgradeGoldCost(axe), price.gold);
        EXPECT_EQ(player.GetCardUpgradeCardCost(axe), price.copies);
        player.AddCards(axe, price.copies);
        player.AddGold(price.gold - 1);
        EXPECT_FALSE(player.UpgradeCard(axe));
        player.AddGold(1);
        player.RemoveCards(axe, 1);
        EXPECT_FALSE(player.UpgradeCard(axe));
        player.AddCards(axe, 1);
        EXPECT_TRUE(player.UpgradeCard(axe));
        EXPECT_EQ(player.Gold(), 0);
        EXPECT_EQ(player.Cards().GetDataCount(axe), 0);
    }
    // The leading 1 comes from finding the card; the three upgrades add the rest.
    EXPECT_EQ(ranks, (std::vector{1, 2, 3, 4}));
    player.AddCards(axe, 100);
    player.AddGold(10'000);
    EXPECT_FALSE(player.CanUpgradeCard(axe));    // there is no fifth rank
}
