/*
 * Checks rewards and prices against the game's own content: what a chest holds, when the shop and
 * the town hall renew themselves, and how a card brings a crewmate. The fixture gives a test blank
 * profiles for the inventory and the crew. The shop and town hall tests load a profile and keep a
 * pointer to it, so they can read and alter the saved state behind the object's back and then load
 * it again. Waits are made by moving the date with Time::SkipDate. Random draws are judged by
 * range and step, not by exact value.
 */
#include <set>

#include "Engine/Core/Random.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Lootboxes/Rewards.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/TownHall.h"
#include "Tests/TestWorld.h"

namespace {

// In seconds, the unit Time::SkipDate takes.
constexpr double Hour = 3600;

Ref<ItemData> Item(const std::string& name) { return Content::Load<ItemData>("Items/" + name); }

/// Kit, newly arrived, with the real shop and town hall.
class Economy : public testing::Test {
protected:
    // Belongings() and TheCrew() are reached from everywhere, so blank profiles are loaded to
    // begin with no gold, items or cards. The player's profile stays in a member because a test
    // below writes a card rank straight into it.
    Economy() {
        inventory.LoadPlayerProfile(player);
        inventory.LoadLevelProfile(std::make_shared<LevelProfile>());
        TheCrew().LoadProfile(std::make_shared<CrewProfile>());
    }

    // Both ends count: 25 to 185 in steps of 5 accepts 25 and 185 but not 27. The step must not be
    // zero, so even the empty rows of the chest table, which accept nothing but 0, carry a step of
    // 1.
    static bool IsMultiple(int value, int min, int max, int step) {
        return value >= min && value <= max && value % step == 0;
    }
    // Joins counts and names in the order's own sequence, with a space after the last one too, so
    // that two orders can be compared as one string.
    std::string Order() const {
        std::string order;
        for (const auto& line : townHall.Items())
            order += std::to_string(line.Count()) + " " + line.Data()->Name() + " ";
        return order;
    }

    // Members are built in the order they are declared: the world has to stand before the
    // references below are taken from the game, and game has to come before shop and townHall,
    // which are fetched through it.
    TestWorld world;
    Game& game = Game::Instance();
    PlayerInventory& inventory = Belongings();
    Shop& shop = *game.Shop();
    TownHall& townHall = *game.Get<TownHall>();
    std::shared_ptr<PlayerProfile> player = std::make_shared<PlayerProfile>();
};

}    // namespace

TEST_F(Economy, ChestsHoldWhatTheirSizePromises) {
    struct Part {
        // kinds is the number of different items of a type. The other three bound the count of a
        // single item, not the sum: a small chest holds two raw materials with 40 to 60 of either.
        int kinds, min, max, step;
    };
    const struct {
        ChestType type;
        Part rawMaterials, materials;
        int cards;
    } rows[] = {
        {ChestType::NoChest, {0, 0, 0, 1}, {0, 0, 0, 1}, 0},
        {ChestType::SmallChest, {2, 40, 60, 10}, {1, 10, 20, 5}, 1},
        {ChestType::Chest, {3, 200, 300, 10}, {2, 60, 100, 10}, 3},
        {ChestType::LargeChest, {3, 1000, 1500, 50}, {3, 300, 600, 10}, 15},
    };
    // Gives the Axe a rank, so that its card passes the rank check below if it is drawn.
    inventory.AddCards(Content::Load<CardData>("Cards/Axe"), 1);
    for (const auto& row : rows) {
        for (int i = 0; i < 200; ++i) {
            const Rewards chest = Rewards::Draw(row.type);
            std::map<ItemType, int> kinds;
            for (const auto& entry : chest.Items()) {
                const ItemType type = entry.Data()->Type();
                ++kinds[type];
                const Part& part = type == ItemType::RawMaterial ? row.rawMaterials : row.materials;
                EXPECT_TRUE(IsMultiple(entry.Count(), part.min, part.max, part.step)) << entry.Count();
            }
            // A type that never came up is read as 0 here, which is what the row without a chest
            // expects.
            EXPECT_EQ(kinds[ItemType::RawMaterial], row.rawMaterials.kinds);
            EXPECT_EQ(kinds[ItemType::Material], row.materials.kinds);

            // An upper limit, unlike the exact number of kinds above.
            EXPECT_LE(int(chest.Cards().size()), row.cards);
            std::set<std::int32_t> found;
            for (const Ref<CardData>& card : chest.Cards()) {    // a locked tool has its place on an island
                EXPECT_TRUE(inventory.GetCardRank(card) > 0 || card->Type() == CardType::Meal ||
                            card->Type() == CardType::Crewmate)
                    << card->Id();
                // insert reports false for an id that is already in the set, so a card drawn twice
                // for one chest fails here.
                EXPECT_TRUE(found.insert(card.InstanceId()).second) << card->Id() << " twice";
            }
        }
    }
}

TEST_F(Economy, ChestsAreTheSameForTheSameSeed) {
    const auto draw = [](int seed) {
        // The generator is shared, so the seed is set right before the draw; a number taken in
        // between would shift the result. Comparing the written text covers kinds, counts and
        // their sequence at once.
        Random::SetSeed(std::uint64_t(seed));
        return WriteRecord(Rewards::Draw(ChestType::LargeChest).Items()).ToText();
    };
    EXPECT_EQ(draw(5), draw(5));
    EXPECT_NE(draw(5), draw(6));
}

TEST_F(Economy, TheShopRenewsItsOffersEvery8Hours) {
    const auto profile = std::make_shared<ShopProfile>();
    shop.LoadProfile(profile);
    // A round lasts eight hours, so the hundred rounds look at 600 offers in about 33 days.
    for (int day = 0; day < 100; ++day) {
        ASSERT_EQ(profile->DailyShopItems.size(), 6u);
        for (const DailyShopItem& offer : profile->DailyShopItems) {
            // The two must differ, so an offer has either a card or an item, not both and not
            // neither.
            ASSERT_NE(bool(offer.CardData.Data()), bool(offer.ItemData.Data()));
            if (offer.CardData.Data()) {
                EXPECT_TRUE(offer.Count == 1 && IsMultiple(offer.Cost, 100, 300, 10)) << offer.Cost;
            } else if (offer.ItemData.Data()->Type() == ItemType::RawMaterial) {
                EXPECT_TRUE(IsMultiple(offer.Count, 500, 1500, 50) && IsMultiple(offer.Cost, 25, 185, 5)) << offer.Cost;
            } else {
                EXPECT_TRUE(IsMultiple(offer.Count, 250, 750, 50) && IsMultiple(offer.Cost, 30, 170, 5)) << offer.Cost;
            }
        }
        // The mark shows whether the offers were drawn anew, as a new one is unsold. After 28799
        // seconds it must still be there, after 28800 it must be gone; the next round then starts
        // with a full interval ahead.
        profile->DailyShopItems[0].Sold = true;
        Time::SkipDate(8 * Hour - 1);
        shop.TryReset();
        EXPECT_TRUE(profile->DailyShopItems[0].Sold);
        Time::SkipDate(1);
        shop.TryReset();
        EXPECT_FALSE(profile->DailyShopItems[0].Sold);
    }

    shop.SetFreeChestClaimed(true);
    Time::SkipDate(8 * Hour - 1);
    shop.TryReset();
    EXPECT_TRUE(shop.FreeChestClaimed());
    Time::SkipDate(1);
    shop.TryReset();
    EXPECT_FALSE(shop.FreeChestClaimed());
}

TEST_F(Economy, TheShopKeepsOnlyOffersThatCanBeSold) {
    const auto profile = std::make_shared<ShopProfile>();
    shop.LoadProfile(profile);
    profile->DailyShopItems[0].Sold = true;
    // One hour is well within the eight, so loading the same profile again has to keep the offers
    // and what was bought.
    Time::SkipDate(Hour);
    shop.LoadProfile(profile);
    EXPECT_TRUE(profile->DailyShopItems[0].Sold);

    // Turns the third offer into a card at no cost. One such offer is enough to have the whole set
    // replaced: the first loses its mark although its time is not over.
    ReadRecord(profile->DailyShopItems[2], Data::Parse(R"({"CardData":{"_dataId":"CARD.Harpoon"}})"));
    profile->DailyShopItems[2].Cost = 0;
    shop.LoadProfile(profile);
    EXPECT_FALSE(profile->DailyShopItems[0].Sold);
    EXPECT_GT(profile->DailyShopItems[2].Cost, 0);
}

TEST_F(Economy, TheTownHallPaysForOrders) {
    const auto profile = std::make_shared<TownHallProfile>();
    townHall.LoadProfile(profile);
    EXPECT_EQ(Order(), "100 Wood 100 Stone 80 Clay ");
    EXPECT_EQ(townHall.GoldReward(), 220);
    Time::SkipDate(100 * Hour);
    EXPECT_FALSE(townHall.TryReset());    // the first order waits

    // The order takes 100 of the 150 Wood and leaves 50, and the reward lifts the gold from 0 to
    // 220.
    inventory.AddItems(Item("Wood"), 150);
    townHall.CompleteRequest();
    EXPECT_EQ(inventory.Gold(), 220);
    EXPECT_EQ(inventory.Items().GetDataCount(Item("Wood")), 50);
    EXPECT_TRUE(townHall.IsCompleted());

    // The next order comes four hours after the last was completed, and TryReset tells by its
    // result whether it has drawn one.
    Time::SkipDate(4 * Hour - 1);
    EXPECT_FALSE(townHall.TryReset());
    Time::SkipDate(1);
    EXPECT_TRUE(townHall.TryReset());
    EXPECT_FALSE(townHall.IsCompleted());
    EXPECT_EQ(townHall.Items().Count(), 3);

    // The profile stores the items of an order but not its reward, so loading has to arrive at the
    // same gold again.
    const std::string order = Order();
    const int reward = townHall.GoldReward();
    townHall.LoadProfile(profile);    // the next day
    EXPECT_EQ(Order(), order);
    EXPECT_EQ(townHall.GoldReward(), reward);

    // With the Egg the order has four items; loading drops it and keeps three.
    profile->Items.Add(Item("Egg"), 1);    // nobody orders eggs any more
    townHall.LoadProfile(profile);
    EXPECT_EQ(townHall.Items().GetDataCount(Item("Egg")), 0);
    EXPECT_EQ(townHall.Items().Count(), 3);

    profile->Items.Clear();    // the game has none of it any more
    townHall.LoadProfile(profile);
    EXPECT_EQ(townHall.Items().Count(), 3);
    EXPECT_GT(townHall.GoldReward(), 0);
}

TEST_F(Economy, ACardBringsItsCrewmate) {
    const Ref<CrewmateData> hazel = Content::Load<CrewmateData>("Crewmates/Hazel");
    EXPECT_FALSE(TheCrew().Contains(hazel));
    // The second card must not add the crewmate again: Kit and Hazel make two.
    inventory.AddCards(hazel->Card(), 1);
    inventory.AddCards(hazel->Card(), 1);
    EXPECT_EQ(TheCrew().Crewmates().size(), 2u);
    EXPECT_TRUE(TheCrew().Contains(hazel));

    const Ref<CrewmateData> john = Content::Load<CrewmateData>("Crewmates/John");
    // Written past the inventory, so the rank is there while the crew knows nothing of John. The
    // cards and the upgrade that follow have to make up for it.
    player->CardRanks.Add(john->Card(), 1);    // a damaged save has kept the card alone
    inventory.AddGold(50);
    inventory.AddCards(john->Card(), 3);
    EXPECT_TRUE(inventory.UpgradeCard(john->Card()));
    EXPECT_TRUE(TheCrew().Contains(john));
}
