/*
 * Plays several days of short visits through the real buttons while a second set of books,
 * _account, is kept by hand. Live alternates LookIn, which books whatever it does with Pay and
 * Get, and ComeBackAfter, which lets time pass and has Arrive book the hourly income. Mistakes
 * compares the books with what the game says is owned, at the end of a visit and on arrival. An
 * action added here has to be booked as well, or the next comparison fails. Much of what happens
 * depends on the number of the visit, so a run keeps to a fixed plan.
 */
#include "Engine/Core/Random.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/TownHall.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UIRewards.h"
#include "Tests/Scripts/Game/Home.h"

namespace {

constexpr double Hour = 3600;

/// Somebody who has been everywhere, and looks in at home three times a day: builds what can be paid, delivers what is
/// ordered, opens chests, improves cards, buys an offer, sails to an old island.
/// Keeps an own account of what there should be.
class DaysAtHome : public Home {
protected:
    DaysAtHome() {
        Game::Instance().SetUnlockedExpeditionLevelCount(5);
        CutsceneProgression& seen = Game::Instance().CutsceneProgression();
        seen.Cutscene02TroyUnlock = seen.Cutscene02BusinessmanUnlock = seen.Cutscene02BuildWorkshop = true;
        seen.Cutscene03StrongMan = seen.Cutscene03JohnUnlock = true;
        // Gives a copy of those cards that have no rank yet, before the books are opened.
        for (const Ref<CardData>& card : GameResources::Instance().CardDatas()) {
            if (Belongings().GetCardRank(card) == 0) Belongings().AddCards(card, 1);
        }
        player.Run(0.1);
        _lastArrival = Now();
        // The books start from what is owned now, so only later changes are checked.
        _account = Owned();
    }

    void Live(int days) {
        // Together 23.5 hours, so three visits make about a day and the hour of a visit slowly
        // shifts.
        const double pauses[]{4.3 * Hour, 5.7 * Hour, 13.5 * Hour};
        for (_visit = 0; _visit < 3 * days && !HasFailure(); ++_visit) {
            LookIn();
            ExpectPlaying();
            EXPECT_EQ(Mistakes(), "") << "at the end of visit " << _visit;
            // Comes on top of the usual pause. At visit 8 the clock goes back two hours, Arrive
            // checks that this earned nothing, and then 13.5 hours pass.
            if (_visit % 10 == 8) ComeBackAfter(-2 * Hour);    // the clock is set back
            ComeBackAfter(pauses[_visit % 3]);
        }
    }
    bool HasBuiltAll() const { return _builtSites == Sites.size(); }
    int ImprovedCards() const { return _improvedCards; }

private:
    using Amounts = std::map<std::string, int>;
    struct Site {
        const char* name;
        Amounts cost;
        double seconds;
        Amounts income;    // what arrives each hour once it stands
    };
    // The order matters: Build takes them one after another, and later ones cost what earlier ones
    // yield. The Loom needs planks from the Sawmill, the Smelter bricks from the Kiln. The
    // Lighthouse is paid for three times, with a price and a time of its own for each.
    static inline const std::vector<Site> Sites{
        {"Shop", {{"ITEM.Wood", 50}, {"ITEM.Stone", 40}}, 20, {}},
        {"CardHouse", {{"ITEM.Wood", 40}, {"ITEM.Stone", 40}}, 45, {}},
        {"TownHall", {{"ITEM.Wood", 100}, {"ITEM.Stone", 60}, {"ITEM.Clay", 60}}, 60, {}},
        {"Sawmill", {{"ITEM.Wood", 300}, {"ITEM.Stone", 200}}, 600, {{"ITEM.Plank", 100}}},
        {"Kiln", {{"ITEM.Stone", 400}, {"ITEM.Clay", 300}}, 900, {{"ITEM.Brick", 130}}},
        {"Loom", {{"ITEM.Plank", 300}, {"ITEM.Fibre", 500}}, 1800, {{"ITEM.Cloth", 80}}},
        {"Smelter", {{"ITEM.Brick", 600}, {"ITEM.Ore", 400}}, Hour, {{"ITEM.Ingot", 50}}},
        {"Lighthouse", {{"ITEM.Plank", 1500}, {"ITEM.Brick", 1500}}, 2 * Hour, {}},
        {"Lighthouse", {{"ITEM.Cloth", 1500}, {"ITEM.Ingot", 1000}}, 6 * Hour, {}},
        {"Lighthouse", {{"ITEM.Brick", 2500}, {"ITEM.Ingot", 1500}}, 12 * Hour, {}},
    };
    struct Island {
        const char* name;
        Vector2 chest;
        Amounts holds;
    };
    static inline const Island Islands[]{
        {"Fernshore", {0, 25}, {{"Gold", 20}, {"CARD.Axe", 1}, {"CARD.BerryBowl", 1}}},
        {"Redstep", {20, -5}, {{"Gold", 40}, {"CARD.DeftHands", 1}, {"CARD.Sawmill", 1}}},
    };

    // Sailing comes last, because it ends with an arrival of its own and that compares the books
    // again.
    void LookIn() {
        Build();
        if (IsBuilt("TownHall")) Deliver();
        ImproveCards();
        if (IsBuilt("Shop")) GoShopping();
        if (_visit % 7 == 4) SailTo(Islands[_visit / 7 % 2]);
    }

    // The account: items, gold, spare copies of cards and their ranks.

    static Amounts Owned() {
        Amounts owned{{"Gold", Belongings().Gold()}};
        for (const auto& item : Belongings().Items()) owned[item.Data()->Id()] = item.Count();
        for (const auto& card : Belongings().Cards()) owned[card.Data()->Id()] = card.Count();
        // The prefix keeps a card's rank apart from its spare copies, which are listed under the
        // plain id.
        for (const auto& card : Belongings().CardRanks()) owned["rank of " + card.Data()->Id()] = card.Count();
        return owned;
    }
    /// What there is too much of, or too little.
    std::string Mistakes() const {
        Amounts surplus = Owned();
        // A thing that is in the books but no longer owned starts from 0 here and so turns up as
        // negative. With 50 wood booked and 30 owned the text says -20 ITEM.Wood.
        for (const auto& [thing, count] : _account) surplus[thing] -= count;
        std::string text;
        for (const auto& [thing, count] : surplus) {
            if (count != 0) text += std::to_string(count) + " " + thing + " ";
        }
        return text;
    }
    void Pay(const Amounts& things) {
        for (const auto& [thing, count] : things) _account[thing] -= count;
    }
    void Get(const Amounts& things) {
        for (const auto& [thing, count] : things) _account[thing] += count;
    }

    // Time goes by.

    static double Now() { return double(Time::UtcTicks()) / double(Time::TicksPerSecond); }

    /// Quits, puts the phone aside, or has the system end the game.
    void ComeBackAfter(double seconds) {
        if (_visit % 3 == 1) {
            LookAwayFor(seconds);
        } else {
            if (_visit % 3 == 2) player->SetPaused(true);
            player.Restart(seconds);
            Random::SetSeed(std::uint64_t(_visit));    // otherwise each run would draw the same cards
        }
        Arrive(seconds);
    }
    void LookAwayFor(double seconds) {
        player->SetPaused(true);
        Time::SkipDate(seconds);
        player->SetPaused(false);
    }
    void Arrive(double secondsLater) {
        player.Run(0.5);
        // Has to come before the income: a site that was finished meanwhile is booked as earning
        // for all the full hours of the absence. A Sawmill done during 4.3 hours brings 4 * 100
        // planks. A clock set back doesn't shorten the wait.
        if (_secondsLeft > 0 && secondsLater > 0) {
            _secondsLeft -= secondsLater;
            if (_secondsLeft <= 0) FinishBuilding();
        }
        // Only full hours pay. After 4.3 hours four are booked and the rest is dropped, since the
        // count starts anew. After less than an hour the old time stays, so that short absences
        // add up.
        const int hours = int((Now() - _lastArrival) / Hour);
        // A clock set back by more than an hour also starts the count anew; otherwise those hours
        // would have to pass again before anything was paid.
        if (hours > 0 || _lastArrival - Now() > Hour) _lastArrival = Now();
        for (const auto& [item, count] : _income) {
            int& owned = _account[item];
            // Income fills up to 10000 and no further, but takes nothing from somebody who has
            // more. 9900 wood and 4 * 200 give 10000, while 10500 stay 10500.
            owned = std::max(owned, std::min(owned + std::max(hours, 0) * count, 10000));
        }
        EXPECT_EQ(Mistakes(), "") << "on arrival after visit " << _visit;
    }

    // Houses.

    static BuildingInteractable& SiteOf(const std::string& name) {
        return *GameLevel::Current()->sceneObject().Find(name)->Get<BuildingInteractable>();
    }
    static bool IsBuilt(const std::string& name) { return SiteOf(name).IsBuild(); }

    void Build() {
        if (HasBuiltAll() || _secondsLeft > 0) return;
        const Site& site = Sites[_builtSites];
        // Asks the books, not the game. A thing looked up for the first time is entered with 0,
        // which Mistakes passes over.
        for (const auto& [item, count] : site.cost) {
            if (_account[item] < count) return;
        }
        const Vector3 place = SiteOf(site.name).sceneObject().Position();
        // Stops 3.3 in front of the site, near enough for its button to show up. A failed ASSERT
        // leaves only this method; the rest of the visit still runs, and Live stops after it.
        ASSERT_TRUE(player.WalkTo({place.x, place.z - 3.3f})) << site.name;
        player.Lift();
        player.Run(0.2);
        const auto button = GameUI::Instance().Screen<UIInteractableButtons>().GetInChildren<Button>();
        ASSERT_TRUE(button) << site.name;
        player.Tap(*button);
        Pay(site.cost);
        _secondsLeft = site.seconds;
        // Short ones, up to the 60 seconds of the TownHall, are waited for on the spot. From the
        // Sawmill on they grow while nobody looks, and Arrive counts them down.
        if (_secondsLeft > 60) return;
        player.Run(_secondsLeft + 1);
        FinishBuilding();
    }
    void FinishBuilding() {
        // The index moves on here, so Build turns to the next site once _secondsLeft is 0 again.
        const Site& site = Sites[_builtSites++];
        _secondsLeft = 0;
        EXPECT_FALSE(SiteOf(site.name).CanBuild()) << site.name;
        for (const auto& [item, count] : site.income) _income[item] += count;
    }

    // What they offer. Whoever is in a hurry taps twice.

    void TapTwice(const std::string& path) {
        // What is tapped was booked once, so a second tap that also took effect would show up in
        // Mistakes.
        for (int taps = 0; taps < 2; ++taps) player.Tap(*Part(path).Get<Control>());
    }
    static bool CanPress(const std::string& path) {
        // Asks for the control only if the part is active.
        return Part(path).IsActive() && Part(path).Get<Control>()->IsInteractable();
    }

    void Deliver() {
        const std::string deliver = "Order/Column/Sheet/Content/Deliver";
        Press("HUD/Buttons/Orders");
        if (CanPress(deliver)) {
            const TownHall& town = *Game::Instance().HUB()->TownHall();
            // Price and reward are read before the taps, while the order on the sheet is still the
            // one to be delivered.
            for (const auto& line : town.Items()) Pay({{line.Data()->Id(), line.Count()}});
            Get({{"Gold", town.GoldReward()}});
            TapTwice(deliver);
        }
        Press("Order/Column/Close");
    }

    void ImproveCards() {
        for (const Ref<CardData>& card : GameResources::Instance().CardDatas()) {
            if (Belongings().GetCardRank(card) >= card->RankMax() || !Belongings().CanUpgradeCard(card)) continue;
            // Booked ahead of the taps, because both costs are asked for at the rank the card has
            // now. A card rises by one rank a visit at most.
            Pay({{"Gold", Belongings().GetCardUpgradeGoldCost(card)},
                 {card->Id(), Belongings().GetCardUpgradeCardCost(card)}});
            Get({{"rank of " + card->Id(), 1}});
            ++_improvedCards;
            Press("HUD/Buttons/Cards");
            Press("Card deck/Column/Tabs/" + std::string(EnumName(card->Type())) + "s");
            Part("Card deck/Column/Sheet/Content/List/Content/Cards/" + card->DisplayedName()).Get<Button>()->Submit();
            player.Run(0.2);
            TapTwice("Card deck/Focus/Column/Upgrade");
            Press("Card deck/Focus/Column/Close");
            Press("Card deck/Column/Close");
        }
    }

    void GoShopping() {
        const std::string offers = "Shop/Column/Sheet/Content/Offers/Content/";
        Press("HUD/Buttons/Shop");
        if (CanPress(offers + "Chests/Small")) {
            // _lastFreeChest starts at 0, which is so long ago that the first free chest passes.
            EXPECT_GE(Now() - _lastFreeChest, 8 * Hour);
            _lastFreeChest = Now();
            OpenChest(offers + "Chests/Small", 0);
        }
        while (Belongings().Gold() >= 350) OpenChest(offers + "Chests/Normal", 300);
        if (_visit % 9 == 6 && CanPress(offers + "Today/1")) {
            // Copied before the purchase, so the booking doesn't depend on what the shop lists
            // afterwards. Index 0 belongs to the button named 1.
            const DailyShopItem offer = Game::Instance().Shop()->DailyShopItems()[0];
            Pay({{"Gold", offer.Cost}});
            Get({{offer.CardData.Data() ? offer.CardData.Id() : offer.ItemData.Id(), offer.Count}});
            TapTwice(offers + "Today/1");
            TakeCards();
        }
        Press("Shop/Column/Close");
    }
    void OpenChest(const std::string& chest, int cost) {
        TapTwice(chest);
        while (GameUI::Instance().Screen<UIRewards>().IsActive()) {
            player.Run(0.5);
            TakeCards();
            if (Part("Chest/Column/Continue").IsActive()) Press("Chest/Column/Continue");
        }
        // The contents are drawn by chance, so they can't be booked beforehand. The books are
        // replaced by what is owned now, and the old ones serve as a lower bound: gold has to fall
        // by exactly the price and nothing else may shrink.
        const Amounts before = std::exchange(_account, Owned());    // whatever was in it
        Amounts least = before;
        least["Gold"] -= cost;
        EXPECT_EQ(_account["Gold"], least["Gold"]);
        for (const auto& [thing, count] : least) EXPECT_GE(_account[thing], count) << thing;
    }

    // Elsewhere.

    void SailTo(const Island& island) {
        Press("HUD/Buttons/Map");
        Press(std::string("Map/Column/List/Islands/") + island.name);
        player.Run(2);
        GameLevel::Current()->UnlockAll(true);    // as it was left
        player.Run(1);
        player.WalkTo(island.chest);    // it opens before one is quite there
        player.Lift();
        player.Run(8);
        TakeCards();
        // A chest gives its contents once. Visits 4 and 18 both lead to Fernshore, and the second
        // one must bring nothing.
        if (_openedChests.insert(island.name).second) Get(island.holds);
        LookAwayFor(2.2 * Hour);
        Press("HUD/Buttons/Home");
        player.Run(1);
        Press("Way home/Fade/Frame/Yes");
        player.Run(2);
        ASSERT_EQ(Place(), "Hub");
        // The pause was spent on the island, but its income is booked here, at home.
        Arrive(2.2 * Hour);
    }

    int _visit = 0;
    Amounts _account;
    // What arrives each hour from the start; FinishBuilding adds what new houses yield.
    Amounts _income{
        {"ITEM.Wood", 200}, {"ITEM.Stone", 160}, {"ITEM.Clay", 100}, {"ITEM.Fibre", 160}, {"ITEM.Ore", 100}};
    double _lastArrival = 0, _lastFreeChest = 0;
    std::size_t _builtSites = 0;
    double _secondsLeft = 0;    // of the one that grows
    int _improvedCards = 0;
    std::set<std::string> _openedChests;
};

}    // namespace

TEST_F(DaysAtHome, LoseNothingAndGiveNothingTwice) {
    // Fifteen visits, enough to see all ten sites paid for and finished.
    Live(5);
    EXPECT_TRUE(HasBuiltAll());
}

/// `build/release/Tests --gtest_also_run_disabled_tests --gtest_filter='*AMonth'`
TEST_F(DaysAtHome, DISABLED_LastForAMonth) {
    Live(30);
    EXPECT_GE(ImprovedCards(), 30);
    EXPECT_LE(ImprovedCards(), 50) << "and then there is nothing left to do";
}
