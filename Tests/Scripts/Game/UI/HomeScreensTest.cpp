/*
 * Walks through the screens reached from home: shop, chests, card pack, orders, map and warehouse.
 * Most tests press parts by their path, then compare the words on the screen with what the player
 * really owns. Several cut the game off in the middle of an animation and start it again, to show
 * that a purchase, a reward or a journey counts once from the moment it was chosen. Waiting times
 * are tested by moving the date on, followed by a few seconds of play in which the open screen has
 * to notice. Many end with ExpectPlaying, so a screen that fails to let go of the game is caught.
 */
#include "Engine/Interface/ScrollView.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/UI/UIInventory.h"
#include "Scripts/Game/UI/UIPack.h"
#include "Scripts/Game/UI/UIShop.h"
#include "Scripts/Game/UI/UIShopConfirmation.h"
#include "Scripts/Game/UI/UIShopItem.h"
#include "Tests/Scripts/Game/Home.h"

namespace {

// In seconds, the unit in which Restart and SkipDate are given their time here.
constexpr double Hour = 3600;
const std::string Offers = "Shop/Column/Sheet/Content/Offers/Content/";

}    // namespace

TEST_F(Home, TheShopSellsEachOfTodaysOffersOnce) {
    Press("HUD/Buttons/Shop");
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());
    // A reference to the shop's own list, so the lines below replace the real offers. Today's
    // offers are otherwise not known to the test. The screen is closed and opened again to show
    // the new ones.
    std::vector<DailyShopItem>& offers = Game::Instance().Shop()->DailyShopItems();
    offers[0] = {.ItemData = Item("Wood"), .Count = 500, .Cost = 60};
    offers[1] = {.CardData = Card("Kiln"), .Count = 1, .Cost = 200};
    offers[2] = {.ItemData = Item("Clay"), .Count = 800, .Cost = 41};
    Belongings().AddGold(300);
    Press("Shop/Column/Close");
    Press("HUD/Buttons/Shop");

    // The second press must do nothing: 300 gold less 60 leaves 240, not 180.
    for (int i = 0; i < 2; ++i) Press(Offers + "Today/1");
    EXPECT_EQ(Count("Wood"), 500);
    EXPECT_EQ(Words("Shop/Column/Purse"), "240");
    Press(Offers + "Today/2");
    TakeCards();
    EXPECT_EQ(Belongings().GetCardRank(Card("Kiln")), 1);
    Press(Offers + "Today/3");
    // 240 less 200 for the card leaves 40, and the clay costs 41.
    EXPECT_EQ(Belongings().Gold(), 40) << "one gold too few for the third";

    player.Restart(2 * Hour);
    player.Run(1);
    Press("HUD/Buttons/Shop");
    // Sold offers stay sold after a restart, so pressing them again changes neither wood nor gold.
    for (const char* sold : {"1", "2"}) Press(Offers + "Today/" + sold);
    EXPECT_EQ(Count("Wood"), 500);
    EXPECT_EQ(Belongings().Gold(), 40);
    // Two of eight hours went by while the game was closed, which leaves six.
    EXPECT_EQ(Words(Offers + "Today heading/Next"), "Next: 6h 0m");
    Time::SkipDate(6 * Hour);
    player.Run(5);
    EXPECT_FALSE(Part(Offers + "Today/1/Sold").IsActive()) << "there are others now";
    Press("Shop/Column/Close");
    ExpectPlaying();
}

TEST_F(Home, AChestIsOpenedOnceWheneverTheGameEnds) {
    const std::string small = Offers + "Chests/Small";
    for (const double moment : {0.0, 1.0, 3.2, 4.5, 20.0}) {
        // Empties the store so that the count below shows this round's chest alone. It goes from
        // the back because taking a whole stack removes its entry and would shift those still to
        // come.
        for (int i = Belongings().Items().Count() - 1; i >= 0; --i) {
            Belongings().RemoveItems(Belongings().Items().Item(i).Data(), Belongings().Items().Item(i).Count());
        }
        Press("HUD/Buttons/Shop");
        // Tapped directly, so that the loop's moment decides how far the opening gets before the
        // game ends. At 0.0 nothing has been shown yet, and the contents must still arrive.
        player.Tap(*Part(small).Get<Control>());
        EXPECT_TRUE(GameUI::Instance().IsHUDHidden());
        player.Run(moment);
        player.Restart();
        player.Run(1);
        // Whatever it was, it is there, and not twice.
        ASSERT_EQ(Belongings().Items().Count(), 3) << "after " << moment << " s";
        for (const auto& item : Belongings().Items()) {
            // Raw materials come in stacks of 40 to 60, other items in stacks of 10 to 20.
            const bool isRaw = item.Data()->Type() == ItemType::RawMaterial;
            EXPECT_GE(item.Count(), isRaw ? 40 : 10) << "after " << moment << " s";
            EXPECT_LE(item.Count(), isRaw ? 60 : 20) << "after " << moment << " s";
        }
        Press("HUD/Buttons/Shop");
        EXPECT_FALSE(Part(small).Get<Control>()->IsInteractable());
        EXPECT_EQ(Words(small + "/Next"), "8h 0m");
        // The shop stays open while the date moves on, so the button has to wake up without the
        // screen being opened again.
        Time::SkipDate(8 * Hour);
        player.Run(5);
        EXPECT_TRUE(Part(small).Get<Control>()->IsInteractable()) << "it comes back while one looks";
        Press("Shop/Column/Close");
    }
}

TEST_F(Home, AChestShowsWhatItHoldsAndLeadsBackToTheShop) {
    Belongings().AddGold(350);
    Press("HUD/Buttons/Shop");
    Press(Offers + "Chests/Normal");
    // The chest costs 300 and is paid for at once, while its items are added one after another as
    // they are shown: none at first, one after three seconds, five at the end.
    EXPECT_EQ(Belongings().Gold(), 50);
    EXPECT_EQ(Belongings().Items().Count(), 0) << "one sees each first";
    player.Run(3);
    EXPECT_EQ(Belongings().Items().Count(), 1);
    player.Run(6);
    TakeCards();
    player.Run(0.5);
    EXPECT_EQ(Belongings().Items().Count(), 5);
    EXPECT_TRUE(Part("Chest").IsActive());
    Press("Chest/Column/Continue");
    player.Run(0.5);
    EXPECT_FALSE(Part("Chest").IsActive());
    EXPECT_EQ(Words("Shop/Column/Purse"), "50");
    Press("Shop/Column/Close");
    ExpectPlaying();
}

TEST_F(Home, WhatCostsMoneyIsNotForSaleYet) {
    Belongings().AddGold(100);
    player.Frame();
    Press("HUD/Corners/Purse/Gold/Plus");
    // The plus beside the gold opens the shop scrolled to 0, where the gold is sold. The pack lies
    // at the other end, so the list is set to 1 before it is pressed.
    EXPECT_EQ(Part("Shop/Column/Sheet/Content/Offers").Get<ScrollView>()->VerticalPosition(), 0);
    Press(Offers + "Gold/Purse");
    Press("Shop/Not for sale/Dialog/Yes");

    Part("Shop/Column/Sheet/Content/Offers").Get<ScrollView>()->SetVerticalPosition(1);
    player.Frame();
    Press(Offers + "Pack/Offer");
    player.Run(1);
    Press("Shop/Pack/Pack/Buy");
    EXPECT_FALSE(Part("Shop/Pack").IsActive());
    Press("Shop/Not for sale/Dialog/Yes");

    Press(Offers + "Pack/Offer");
    player.Run(1);
    player.Tap(*Part("Shop/Pack/Column/Close").Get<Control>());
    // Both taps land before the pack's popup is gone. The purchase still has to be answered by the
    // dialog, as its Yes is pressed next.
    player.Tap(*Part("Shop/Pack/Pack/Buy").Get<Control>());    // while it shrinks
    player.Run(1);
    Press("Shop/Not for sale/Dialog/Yes");
    Press("Shop/Column/Close");
    ExpectPlaying();
    EXPECT_EQ(Belongings().Gold(), 100);
}

TEST_F(Home, APackOfCardsCanBeHandedOverAgainAndAgain) {
    auto& pack = GameUI::Instance().Screen<UIPack>();
    // The counter is also the number of spare cards expected. The first pack gives Bo his rank and
    // no spare card; the second leaves the rank at 1 and adds one card.
    for (int copies = 0; copies < 2; ++copies) {
        GameUI::Instance().Screen<UIShop>().ShowPackPopup();
        player.Run(1);
        // Called directly, because the button in the shop ends in the dialog that says it is not
        // for sale.
        pack.Buy();
        EXPECT_EQ(Belongings().GetCardRank(Card("Bo")), 1);
        EXPECT_EQ(Belongings().Cards().GetDataCount(Card("Bo")), copies);
        // Long enough for the cards to be handed over, after which the popup closes by itself.
        player.Run(5.6);
        EXPECT_FALSE(pack.sceneObject().IsActive());
        ExpectPlaying();
    }
}

TEST_F(Home, AConfirmedOfferIsBoughtOnce) {
    auto& dialog = GameUI::Instance().Screen<UIShopConfirmation>();
    Belongings().AddGold(100);
    Press("HUD/Buttons/Shop");
    std::vector<DailyShopItem>& offers = Game::Instance().Shop()->DailyShopItems();
    offers[0] = {.ItemData = Item("Wood"), .Count = 500, .Cost = 60};
    // The offers were changed in the list itself while the shop is open, so the screen must be
    // told to draw them again.
    Game::Instance().Shop()->Changed.Raise();
    // Puts the question about one offer into the dialog, replacing any earlier one.
    const auto ask = [&](const std::string& offer) {
        dialog.SetVisuals(Part(Offers + offer).Get<UIShopItem>());
        player.Frame();
    };
    // Asked about the pack first and the wood second, the dialog must show the price of the wood,
    // and Yes must buy that: 100 less 60 leaves 40.
    ask("Pack/Offer");
    ask("Today/1");
    EXPECT_EQ(Words("Shop/Confirmation/Dialog/Yes"), "60");
    Press("Shop/Confirmation/Dialog/Yes");
    EXPECT_EQ(Belongings().Gold(), 40);
    EXPECT_EQ(Count("Wood"), 500);
    ask("Today/1");
    Press("Shop/Confirmation/Dialog/Yes");
    EXPECT_EQ(Count("Wood"), 500) << "it is sold";
    Press("Shop/Confirmation/Dialog/No");
    Press("Shop/Column/Close");
    ExpectPlaying();
}

TEST_F(Home, AnOrderIsPaidOnceWheneverTheGameEnds) {
    const std::string order = "Order/Column/Sheet/Content/";
    Belongings().AddItems(Item("Wood"), 150);
    Belongings().AddItems(Item("Stone"), 100);
    Press("HUD/Buttons/Orders");
    // The words give what is owned and then what is asked for: 150 of 100 wood, in green because
    // it is enough.
    EXPECT_EQ(Words(order + "Items/Item"), "<color=green>150</color>/100");
    EXPECT_FALSE(Part(order + "Deliver").Get<Control>()->IsInteractable()) << "the clay is missing";
    Press("Order/Column/Close");
    Belongings().AddItems(Item("Clay"), 80);
    Press("HUD/Buttons/Orders");
    Press(order + "Deliver");
    EXPECT_FALSE(Part(order + "Deliver").IsActive());
    EXPECT_EQ(Words("Order/Column/Next"), "<color=white>Next: </color>4h 0m");

    // Three of the four hours pass while the game is closed, so one is left below. The payment may
    // not depend on the coins arriving on the screen.
    player.Restart(3 * Hour);    // the coins were still on their way
    player.Run(1);
    EXPECT_EQ(Belongings().Gold(), 220);
    // 150 less the 100 that were asked for. A second payment would show here and in the gold.
    EXPECT_EQ(Count("Wood"), 50);
    EXPECT_EQ(Count("Stone") + Count("Clay"), 0);
    Press("HUD/Buttons/Orders");
    EXPECT_EQ(Words("Order/Column/Next"), "<color=white>Next: </color>1h 0m");
    Time::SkipDate(Hour);
    player.Run(5);
    EXPECT_TRUE(Part(order + "Deliver").IsActive()) << "the next order";
    Press("Order/Column/Close");
    ExpectPlaying();
}

TEST_F(Home, TheMapLeadsToIslandsAndBack) {
    Game::Instance().SetUnlockedExpeditionLevelCount(4);
    // The eggs stay at home: the store is empty on the island and holds all 30 again after the way
    // back. Each round ends at the hub, where the next one begins.
    Belongings().AddItems(Item("Egg"), 30);
    const std::string islands = "Map/Column/List/Islands/";
    for (const double moment : {0.0, 0.2, 0.4, 2.0}) {    // behind the fading screen, and on arrival
        Press("HUD/Buttons/Map");
        EXPECT_TRUE(Part(islands + "Lantern Cove/Name/Here").IsActive());
        player.Tap(*Part(islands + "Redstep").Get<Control>());
        player.Run(moment);
        // The journey must be settled by the tap, since even a game ended at 0.0 has to start
        // again on the island.
        player.Restart();
        player.Run(1);
        ASSERT_EQ(Place(), "03") << "after " << moment << " s";
        EXPECT_EQ(Belongings().Items().Count(), 0);
        ExpectPlaying();

        Press("HUD/Buttons/Map");
        Press(islands + "Redstep");
        EXPECT_EQ(Place(), "03") << "one is there already";
        ExpectPlaying();
        Press("HUD/Buttons/Home");
        player.Run(1);
        Press("Way home/Fade/Frame/No");
        // Pressed straight after No, so the map has to open although the question is still on the
        // screen.
        Press("HUD/Buttons/Map");    // the question still fades
        EXPECT_TRUE(Part("Map").IsActive());
        Press("Map/Bar/Close");
        player.Run(1);
        Press("HUD/Buttons/Home");
        player.Run(1);
        Press("Way home/Fade/Frame/Yes");
        player.Run(2);
        ASSERT_EQ(Place(), "Hub");
        EXPECT_EQ(Count("Egg"), 30);
        ExpectPlaying();
    }
}

TEST_F(Home, TheMapTellsWhatIsKnownOfEachIsland) {
    GoTo("03");
    Game::Instance().SetUnlockedExpeditionLevelCount(3);
    // Opens one of the two chests of the first island, which makes its line read "1/2". Redstep is
    // unlocked, but its number of chests is still a question mark.
    Game::Instance().Profile().Levels.Item(0)->Chests[1]->AlreadyOpen = true;
    Press("HUD/Buttons/Map");
    const std::string islands = "Map/Column/List/Islands/";
    EXPECT_EQ(Words(islands + "Fernshore/Chests"), "1/2");
    EXPECT_TRUE(Part(islands + "Fernshore/Products").IsActive());
    EXPECT_EQ(Words(islands + "Redstep/Chests"), "0/?");
    EXPECT_FALSE(Part(islands + "Redstep/Products").IsActive());
    EXPECT_FALSE(Part(islands + "Redstep/Name/Lock").IsActive());
    EXPECT_FALSE(Part(islands + "Tallwind/Chests").IsActive());
    EXPECT_TRUE(Part(islands + "Tallwind/Name/Lock").IsActive());
    // With three islands unlocked the fourth is locked, and pressing it must leave the player
    // where he is.
    Press(islands + "Tallwind");
    EXPECT_EQ(Place(), "03");
    Press("Map/Bar/Close");
    ExpectPlaying();
}

TEST_F(Home, TheFirstMapPointsAtTheNewIsland) {
    Game::Instance().SetUnlockedExpeditionLevelCount(4);
    Game::Instance().TutorialProgression().UIWorldMap01 = false;
    Press("HUD/Buttons/Map");
    // While the lesson begins, the map cannot be closed. It can a second later, and leaving then
    // does not count as having learnt it: the lesson is there again at the next visit.
    player.Tap(*Part("Map/Bar/Close").Get<Control>());
    EXPECT_TRUE(Part("Map").IsActive()) << "one moment";
    player.Run(1);
    Press("Map/Bar/Close");
    ExpectPlaying();

    Press("HUD/Buttons/Map");
    player.Run(1);
    EXPECT_TRUE(Part("Map/UIWorldMap01/1").IsActive());
    Press("Map/Column/List/Islands/Tallwind");
    player.Run(2);
    EXPECT_EQ(Place(), "04");
    ExpectPlaying();
    Press("HUD/Buttons/Map");
    // Travelling to the new island has completed the lesson.
    EXPECT_FALSE(Part("Map/UIWorldMap01").IsActive()) << "one knows it now";
}

TEST_F(Home, TheWarehouseHasRoomForOneMore) {
    auto& store = GameUI::Instance().Screen<UIInventory>();
    const SceneObject& cells = Part("Store/Column/Sheet/Content/List/Content/Items");
    // Counts the cells in which the named part is switched on. Every cell must have both "Empty"
    // and "Full", as the result of Find is used without a check.
    const auto shown = [&](const std::string& part) {
        return std::count_if(cells.Children().begin(), cells.Children().end(),
                             [&](const SceneObject* cell) { return cell->Find(part)->IsActive(); });
    };
    store.SetEnabled(true);
    EXPECT_EQ(shown("Empty"), 20);
    std::vector<Ref<ItemData>> items = GameResources::Instance().ItemDatas();
    std::erase_if(items, [](const Ref<ItemData>& item) { return item->Type() == ItemType::Gold; });
    // 1999 is chosen for its label: it must read "1.9k", cut off and not rounded up to 2.
    for (std::size_t i = 0; i < items.size(); ++i) Belongings().AddItems(items[i], 1999);
    player.Run(2);
    EXPECT_EQ(shown("Full"), Belongings().Items().Count());
    // The total stays at 20, so a cell that fills up replaces an empty one and none is added.
    EXPECT_EQ(shown("Full") + shown("Empty"), 20);
    EXPECT_EQ(Words("Store/Column/Sheet/Content/List/Content/Items/Item/Full"), "1.9k");
    // Takes the whole stack, so the item leaves the list and its cell must follow.
    Belongings().RemoveItems(Belongings().Items().Item(0).Data(), 1999);
    player.Run(2);
    EXPECT_EQ(shown("Full"), Belongings().Items().Count());
    Press("Store/Column/Close");
    ExpectPlaying();
}
