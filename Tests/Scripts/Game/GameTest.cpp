/*
 * Plays the whole game through TestGame: starting, travelling, saving, being killed and coming
 * back, with sound saves and with odd ones. A test changes the running game, lets time pass with
 * Run, Frame or Time::SkipDate, and then looks at the shared objects or at the saved text. Restart
 * and Kill put a new game in the place of the old one, so references into the game are fetched
 * again afterwards. Gold, cards and crew go with the player, while items belong to the island they
 * were gathered on, which is why several tests travel before they count.
 */
#include "Engine/Interface/Control.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/SwimCharacter.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Items/ItemObject.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Scripts/Game/UI/UISurveyPopup.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// Something on an island that grows with cards.
class Grindstone : public Component, public IUpgradable {
public:
    std::vector<Ref<CardData>> Cards;
    // Stays at -1 until SetUpgradeRank is called, so a stone that was never told its rank differs
    // from one with rank 0.
    int Rank = -1;

    const std::vector<Ref<CardData>>& CardsData() const override { return Cards; }
    void SetUpgradeRank(const Ref<CardData>&, int rank) override { Rank = rank; }

    // Cards is listed because it is set on the loaded island and has to be found on the copy that
    // is played; Rank is the result and is not.
    FIELDS(Component, Cards)
};
COMPONENT(Grindstone)

std::string LevelNow() { return GameLevel::Current()->sceneObject().Name(); }

TEST(Game, BeginsOnTheFirstIslandWithKit) {
    TestGame game;
    EXPECT_EQ(LevelNow(), "01");
    EXPECT_TRUE(game.Game().IsInitialized());
    ASSERT_EQ(TheCrew().Crewmates().size(), 1u);
    EXPECT_EQ(game.Game().Player()->Character()->Data()->Id(), "CREW.Kit");
    EXPECT_EQ(Belongings().GetCardRank(game.Data<CardData>("CARD.Kit")), 1);
    EXPECT_FALSE(game.Game().HUB()->IsUnlocked());
    // Gives the screen time to brighten and Kit time to reach his place near x = 3.
    game.Run(0.6);
    EXPECT_NEAR(game.Game().Player()->Character()->sceneObject().Position().x, 3, 0.1);
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
    EXPECT_NE(Files::Read(game.DataFolder() + "/Player.log").value_or("").find("GAME ► Loading Complete"),
              std::string::npos);
}

TEST(Game, FindsEverythingInPlaceAfterBeingKilled) {
    TestGame game;
    const auto play = [&game] {
        ::Game& now = game.Game();
        PlayerInventory& inventory = now.Player()->Inventory();
        inventory.AddGold(120);
        inventory.AddCards(game.Data<CardData>("CARD.Lily"), 1);
        now.SetUnlockedExpeditionLevelCount(2);
        now.CutsceneProgression().Cutscene01LilyUnlock = true;
        now.TutorialProgression().SetIsDone("UICrew01", true);
        // The trip comes before the Wood, so that the 7 are counted on island 02, where the game
        // is to go on.
        game.TravelTo("02");
        inventory.AddItems(game.Data<ItemData>("ITEM.Wood"), 7);
    };
    play();
    game.Run(61);    // the game saves once a minute
    // Earned after the last save and therefore lost: 120 and not 1120 below shows that being
    // killed does not save.
    Belongings().AddGold(1000);
    game.Kill();

    EXPECT_EQ(LevelNow(), "02");
    // Fetched anew, as the inventory used in play belonged to the game that was killed.
    const PlayerInventory& inventory = Belongings();
    EXPECT_EQ(inventory.Gold(), 120);
    EXPECT_EQ(inventory.Items().GetDataCount(game.Data<ItemData>("ITEM.Wood")), 7);
    EXPECT_EQ(inventory.GetCardRank(game.Data<CardData>("CARD.Lily")), 1);
    // Just the card was added in play; it has brought Lily into the crew, and she is still there.
    EXPECT_TRUE(TheCrew().Contains(game.Data<CrewmateData>("CREW.Lily")));
    EXPECT_EQ(game.Game().UnlockedExpeditionLevelCount(), 2);
    EXPECT_TRUE(game.Game().CutsceneProgression().Cutscene01LilyUnlock);
    EXPECT_TRUE(game.Game().TutorialProgression().GetIsDone("UICrew01"));
}

TEST(Game, GoesOnAfterAYear) {
    TestGame game;
    Belongings().AddGold(50);
    // The game is away for a year. The shop has to count its next interval from now, so the time
    // left lies between 0 and the full interval instead of far in the past.
    game.Restart(365 * 24 * 3600.0);
    EXPECT_EQ(LevelNow(), "01");
    EXPECT_EQ(Belongings().Gold(), 50);
    EXPECT_LE(game.Game().Shop()->GetTimeUntilDailyShopReset(), Shop::DailyShopResetIntervalHours * 3600);
    EXPECT_GT(game.Game().Shop()->GetTimeUntilDailyShopReset(), 0) << "the shop has new offers";
    game.Run(1);
}

TEST(Game, LoadsASaveThatNamesWhatItNoLongerHas) {
    // Known and unknown ids stand side by side, so that one bad entry can be seen to cost no more
    // than itself. The row of 02 comes before that of 01, so going back to whichever row is first
    // would be noticed.
    TestGame game(R"({
        "Levels": { "_rows": [
            { "GameLevel": { "_dataId": "LEVEL.02" } },
            { "GameLevel": { "_dataId": "LEVEL.Atlantis" } },
            { "GameLevel": { "_dataId": "LEVEL.01" }, "Items": { "_slots": [
                { "_data": { "_dataId": "ITEM.Unobtainium" }, "_count": 3 },
                { "_data": { "_dataId": "ITEM.Wood" }, "_count": 4 } ] } } ] },
        "CurrentLevel": { "_dataId": "LEVEL.Atlantis" },
        "Player": { "Gold": 70 },
        "Crew": { "Crewmates": { "_rows": [
            { "DataIdReference": { "_dataId": "CREW.Nobody" }, "InParty": true },
            { "DataIdReference": { "_dataId": "CREW.Lily" }, "InParty": true } ] } }
    })");
    EXPECT_TRUE(game.Game().IsInitialized());
    EXPECT_EQ(LevelNow(), "01");
    EXPECT_EQ(Belongings().Gold(), 70);
    // The 4 Wood come from the same list as the unknown item, which is dropped alone.
    EXPECT_EQ(Belongings().Items().GetDataCount(game.Data<ItemData>("ITEM.Wood")), 4);
    EXPECT_EQ(TheCrew().Crewmates().size(), 2u) << "Lily and Kit";
    const auto troubles = game.TakeTroubles();
    // The save names this island twice, in its row and as the current one, but the log reports it
    // once.
    EXPECT_EQ(std::count(troubles.begin(), troubles.end(),
                         "GAME ► GameLevel id 'LEVEL.Atlantis' not found in GameResources."),
              1);
}

TEST(Game, PlaysOnWithWhateverASaveHolds) {
    // save is a piece of a JSON object that is put behind the fields common to the cases. Several
    // hold the largest or smallest int, where adding or subtracting one more would overflow.
    const struct {
        const char *what, *save;
    } cases[] = {
        {"no island", R"("Levels":{"_rows":[null]})"},
        {"no crewmate", R"("Crew":{"Crewmates":{"_rows":[null]}})"},
        {"nothing in the lists of an island", R"("Levels":{"_rows":[{"GameLevel":{"_dataId":"LEVEL.01"},
            "Buildings":[null],"Storages":[null],"Chests":[null],"Factories":[null]}]})"},
        {"a card beyond all ranks", R"("Player":{"CardRanks":{"_slots":[
            {"_data":{"_dataId":"CARD.Kit"},"_count":2147483647},
            {"_data":{"_dataId":"CARD.Swimming"},"_count":2147483647}]}})"},
        {"more energy than there is", R"("Crew":{"Energy":1e30,"MaxStage":2147483647})"},
        {"an energy that is no number", R"("Crew":{"Energy":"NaN","MaxStage":3})"},
        {"more islands than there are", R"("UnlockedExpeditionLevelCount":5)"},
        {"fewer islands than none", R"("UnlockedExpeditionLevelCount":-2147483648)"},
    };
    for (const auto& [what, save] : cases) {
        SCOPED_TRACE(what);
        // SurveyDone is not the starting value, so finding it set later proves that the save was
        // read and not put aside for a new game.
        TestGame game(std::string(R"({"SaveDate":{"Ticks":637999000000000000},"SurveyDone":true,)") + save + "}");
        // The second start reads what the first has saved, so an odd value must not do harm after
        // a round through the file either.
        for (int start = 1; start <= 2; ++start) {
            game.Run(0.1);
            EXPECT_TRUE(game.Game().IsInitialized());
            EXPECT_TRUE(GameLevel::Current());
            EXPECT_TRUE(game.Game().SurveyDone()) << "the rest of the save has been read";
            // The case with the largest rank for the Swimming card would give an enormous speed if
            // the rank were used without a limit.
            EXPECT_LE(game.Game().Player()->Character()->SwimCharacter()->MoveSpeedMultiplier(), 1.2f);
            game.Restart(60);
        }
        game.ForgetWarnings();
    }
}

TEST(Game, StartsAlsoWhenTheSaveCannotBeCopied) {
    TestGame game;
    Belongings().AddGold(5);
    // A folder in the place of the kept copy makes copying the save fail. The game has to go on
    // without the copy and still load its 5 gold.
    std::filesystem::create_directory(game.DataFolder() + "/profile-before");
    game.Restart();
    EXPECT_TRUE(game.Game().IsInitialized());
    EXPECT_EQ(Belongings().Gold(), 5);
    game.ForgetWarnings();
}

TEST(Game, EndsWithoutSavingWhenAnIslandCannotBeLoaded) {
    TestGame game;
    // Long enough for the save made once a minute, so there is a good file to compare with.
    game.Run(61);
    const std::string saved = game.Profile();
    const auto fail = [](GameLevel&) { throw std::runtime_error("a hole in the sea"); };
    // Throws from within the loading of the next island, once the game has already begun to leave
    // the first.
    GameLevel::Loaded->Add(&game.Game(), fail);
    game.Game().SetCurrentLevel(game.Level("02"));
    game.Run(5);
    EXPECT_TRUE(Application::WantsToQuit());
    EXPECT_EQ(Application::ExitCode(), 1);
    // The screen stays dark, so nothing of a half-loaded island is seen.
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 1);
    game->Quit();
    // Quitting would otherwise save. Here it must leave the last good file alone, since the game
    // in memory is in no state to be kept.
    EXPECT_EQ(game.Profile(), saved);
    EXPECT_FALSE(game.TakeTroubles().empty());
}

TEST(Game, SavesWhenPaused) {
    TestGame game;
    Belongings().AddGold(5);
    // Pausing saves at once, without waiting for the minute to be over.
    game->SetPaused(true);
    const std::string saved = game.Profile();
    EXPECT_NE(saved.find("\"Gold\":5"), std::string::npos);
    game->SetPaused(false);
    Belongings().AddGold(5);
    // With true the game leaves without saving, so the second 5 gold must not reach the file.
    game.Game().Quit(true);
    game->Quit();
    EXPECT_EQ(game.Profile(), saved) << "the debug panel can leave without saving";
}

TEST(Game, SavesAlsoIfItsFolderWasRemoved) {
    TestGame game;
    // The folder is gone while the game runs, so saving has to create it again before it can
    // write.
    std::filesystem::remove_all(game.DataFolder());
    game->SetPaused(true);
    EXPECT_NE(game.Profile(), "");
}

TEST(Game, CountsThePauseItWasClosedInAsAbsence) {
    TestGame game;
    game->SetPaused(true);
    const std::string saved = game.Profile();
    // Without a file, the text found at the end must have been written by quitting.
    std::filesystem::remove(game.ProfilePath());    // as if the disk had been full
    Time::SkipDate(5 * 3600);
    game->Quit();
    // The same text includes the same date: the save counts from the start of the pause, so the
    // five hours are absence for the next start. A fresh date would lose them.
    EXPECT_EQ(game.Profile(), saved);
}

TEST(Game, KnowsTheWayFromIslandToIsland) {
    // An empty name means that there is no next island. From 01 the way leads to 02 with 2
    // unlocked, but nowhere with 4, as it is no longer the furthest. The Hub leads to 02 with 2
    // unlocked, and to 04 with 3, 4 or 5.
    const struct {
        const char *from, *to;
        int unlocked;
    } ways[] = {{"01", "02", 2},  {"02", "03", 3}, {"03", "Hub", 3}, {"Hub", "04", 3}, {"Hub", "04", 4},
                {"Hub", "02", 2}, {"04", "", 4},   {"01", "", 4},    {"Hub", "04", 5}};
    TestGame game;
    for (const auto& way : ways) {
        game.TravelTo(way.from);
        EXPECT_EQ(LevelNow(), way.from);
        // Set after the arrival, so that GetNextLevel sees just this number.
        game.Game().SetUnlockedExpeditionLevelCount(way.unlocked);
        const Ref<GameLevel> next = GameLevel::GetNextLevel();
        EXPECT_EQ(next ? next->sceneObject().Name() : "", way.to) << "from " << way.from;
    }
    EXPECT_TRUE(game.Game().HUB()->IsUnlocked());
}

TEST(Game, BeginsOnAnIslandThatStandsInTheScene) {
    TestGame game;
    game.TravelTo("02");
    Belongings().AddItems(game.Data<ItemData>("ITEM.Wood"), 7);
    game.TravelTo("01");
    // Calls the restart of the base class, which leaves it to the test to put its own scene in
    // place of the usual start.
    game.TestWorld::Restart();
    game.Write("Trial", R"({ "is": "Start", "/02": { "is": "Islands/02" } })");
    Instantiate(Content::Load<SceneObject>("Trial"));
    game.Run(1);
    // The save names 01 as the current island, but the one standing in the scene goes first. Its
    // own saved items come with it, as the 7 Wood show.
    EXPECT_EQ(LevelNow(), "02");
    EXPECT_EQ(game.Game().CurrentLevel(), game.Level("02"));
    EXPECT_EQ(Belongings().Items().GetDataCount(game.Data<ItemData>("ITEM.Wood")), 7);
}

TEST(Game, GoesOnWhereTheShipWasBoundForIfItEndedAtSea) {
    TestGame game;
    game.TravelTo("03");
    // A function and not a reference, because the data has to be fetched again after the restart.
    const auto andy = [&] { return game.Data<CrewmateData>("CREW.Andy"); };
    TheCrew().AddCrewmateFromNewCard(andy());
    andy()->SetInParty(true);
    // With 4 unlocked the party has already left 03, whose next stop is the Hub. The game ended
    // before arriving, so the new start makes up for it.
    game.Game().SetUnlockedExpeditionLevelCount(4);
    game.Restart();
    EXPECT_EQ(LevelNow(), "Hub");
    EXPECT_FALSE(andy()->InParty()) << "guests stay there";

    game.Game().CutsceneProgression().CutsceneHUBEnd = true;    // the map leads back to islands without a ship
    game.TravelTo("01");
    game.Restart();
    // Back on an early island with 4 unlocked, the player is there by choice and must not be sent
    // on.
    EXPECT_EQ(LevelNow(), "01");

    game.TravelTo("04");
    // The ship's counts are filled in and the fifth is unlocked, so 04 counts as left and the
    // start goes on to the Hub.
    game.Game().Profile().GetOrCreateLevelProfile(game.Level("04"))->Ship->CurrentCountItemsNeeded = {18, 24, 16};
    game.Game().SetUnlockedExpeditionLevelCount(5);
    game.Restart();
    EXPECT_EQ(LevelNow(), "Hub");
    game.TravelTo("04");
    game.Restart();
    // A later visit to 04 is not taken for a departure, though the number unlocked is still 5.
    EXPECT_EQ(LevelNow(), "04");
}

TEST(Game, BetterCardsImproveTheIslandAtOnce) {
    TestGame game;
    const auto axe = game.Data<CardData>("CARD.Axe");
    // Added to the loaded island before the trip, since the copy made on arrival is what gets
    // played.
    game.Level("02")->sceneObject().Add<Grindstone>().Cards = {axe};
    PlayerInventory& inventory = Belongings();
    inventory.AddCards(axe, 1);
    game.TravelTo("02");
    const Grindstone& stone = *GameLevel::Current()->Get<Grindstone>();
    // On arrival the stone is told the rank that the card already has.
    EXPECT_EQ(stone.Rank, 1);
    inventory.AddGold(1000);
    inventory.AddCards(axe, 3);
    EXPECT_TRUE(inventory.UpgradeCard(axe));
    // No frame has run since the upgrade, so the island is told within the call itself.
    EXPECT_EQ(stone.Rank, 2);
}

TEST(Game, AsksForARatingAgainAfterAnHourOfPlay) {
    TestGame game;
    game.Game().SetUnlockedExpeditionLevelCount(2);
    UIAppRatingRequestPopup& popup = GameUI::Instance().Screen<UIAppRatingRequestPopup>();
    // The popup needs somewhere to lead; without this it would not be shown.
    popup.StoreURL = "https://tidewright.example";
    game.TravelTo("02");
    ASSERT_TRUE(popup.sceneObject().IsActive()) << "on the first visit of the second island";
    EXPECT_TRUE(game.Game().Player()->DisableMoveInput());
    popup.Hide();
    // The popup's lock on movement is lifted by the next frame, not by Hide itself.
    game.Frame();
    EXPECT_FALSE(game.Game().Player()->DisableMoveInput());
    // Of the 3600 seconds of play until the next question 10 are left: after 9 the popup is still
    // closed, after 11 it is open.
    game.Game().Profile().AppRatingRequestTimeLeft -= 3590;
    game.Run(9);
    EXPECT_FALSE(popup.sceneObject().IsActive());
    game.Run(2);
    EXPECT_TRUE(popup.sceneObject().IsActive());
    popup.Rate();
    game.Frame();
    game.Restart();
    // Rating sets the time left to infinity, which no amount of play can use up, and the save has
    // to carry that through the restart.
    EXPECT_EQ(game.Game().Profile().AppRatingRequestTimeLeft, Math::Infinity) << "never again";
}

TEST(Game, OffersTheSurveyEachHourUntilItIsOpened) {
    TestGame game;
    UISurveyPopup& popup = GameUI::Instance().Screen<UISurveyPopup>();
    popup.SurveyURL = "https://tidewright.example";
    game.Game().TryShowSurveyPopup();
    EXPECT_TRUE(popup.IsEnabled());
    // Closed without an answer, so it will come back. This hour is measured by the date, while the
    // rating counts time played.
    popup.SetEnabled(false);
    game.Run(1);
    Time::SkipDate(3600);
    game.Frame();
    EXPECT_TRUE(popup.IsEnabled());
    // Opening the survey settles it: an hour later, under the same conditions as before, it stays
    // closed.
    popup.sceneObject().Find("Dialog/Yes")->Get<Button>()->Submit();
    popup.SetEnabled(false);
    game.Run(1);
    Time::SkipDate(3600);
    game.Frame();
    EXPECT_FALSE(popup.IsEnabled());
}

TEST(Game, AsksNothingThatWouldLeadNowhere) {
    TestGame game;
    game.Game().SetUnlockedExpeditionLevelCount(2);
    game.TravelTo("02");
    game.Game().TryShowSurveyPopup();
    game.Frame();
    EXPECT_FALSE(GameUI::Instance().Screen<UIAppRatingRequestPopup>().sceneObject().IsActive());
    EXPECT_FALSE(GameUI::Instance().Screen<UISurveyPopup>().IsEnabled());
    // The turn is counted although nothing was shown, so the question waits for its next time
    // instead of being tried again at once.
    EXPECT_EQ(game.Game().Profile().AppRatingRequestIteration, 1) << "later, there may be a page";
}

TEST(Game, EndsWithTheLastChestAndASurvey) {
    TestGame game;
    GameUI::Instance().Screen<UISurveyPopup>().SurveyURL = "https://tidewright.example";
    // Placed where Kit stands, so he is inside the zone from the start and just the chest is left
    // to decide. The chest lies outside it, 9 units further on.
    game.Write("End", R"({
        "at": [3, 0, 1],
        "/Chest": { "at": [9, 0, 0], "ChestInteractable": {}, "BoxCollider": { "isTrigger": true } },
        "/Zone": {
            "BoxCollider": { "size": [4, 4, 4], "isTrigger": true },
            "SurveyPopupTrigger": { "_nearbyChest": "/Chest" }
        } })");
    const SceneObject& end = Instantiate(Content::Load<SceneObject>("End"));
    // The chest shares this record, so setting AlreadyOpen here is the same as opening it.
    const auto record = std::make_shared<ChestProfile>();
    end.GetInChildren<ChestInteractable>()->LoadProfile(record);
    const auto isAsked = [] { return GameUI::Instance().Screen<UISurveyPopup>().IsEnabled(); };
    game.Run(1);
    EXPECT_FALSE(isAsked());
    record->AlreadyOpen = true;
    game.Frame();
    EXPECT_TRUE(isAsked());
    // The zone switches itself off once it has asked, and so asks a single time.
    EXPECT_FALSE(end.Find("Zone")->IsActive());
}

TEST(Game, LeavesNothingLyingBetweenTheIslands) {
    TestGame game;
    game.Run(0.5);
    const float pitch = TargetCamera::Instance().Pitch();
    // Changes the view on the first island; the pitch noted above must be back on the next one.
    GameCamera::Instance().SetPlayerTrackingHeight(true);
    const Ref<PoolableObject> plank =
        GameResources::Instance().PoolableObject()->Spawn("Models/Arrow", {3, 0, 3}, Quaternion(1, 0, 0, 0));
    // Far from where the next island begins, so a camera that glides over instead of jumping would
    // still be on its way when it is checked.
    game.Game().Player()->Character()->Navigator()->WarpTo({-20, 0, -20}, Quaternion(1, 0, 0, 0), false);
    game.Run(1);
    game.Game().SetCurrentLevel(game.Level("02"));
    while (LevelNow() != "02") game.Frame();
    // Going back to the pool switches it off; left active, it would lie about on island 02.
    EXPECT_FALSE(plank->sceneObject().IsActive());
    game.Frames(3);
    const Vector3 seen = TargetCamera::Instance().CurrentPosition();
    EXPECT_LT(glm::distance(seen, TargetCamera::Instance().TargetPosition()), 0.01f) << "the camera is there at once";
    game.Run(0.5);
    EXPECT_NEAR(TargetCamera::Instance().Pitch(), pitch, 0.01f);
}

TEST(Game, CountsWhatIsPickedUpInTheLastMomentOnTheIslandItCameFrom) {
    TestGame game;
    game.Run(1);
    const auto wood = game.Data<ItemData>("ITEM.Wood");
    PlayerInventory& inventory = Belongings();
    ItemObject& original = *GameResources::Instance().ItemObject();
    ItemObject& flying = original.Spawn(wood, {3, 0, 3}, Quaternion(1, 0, 0, 0));
    // The screen is darkening, but for 0.2 seconds and a little longer island 01 is still the
    // current one. The Wood picked up then belongs there.
    game.Game().SetCurrentLevel(game.Level("02"));
    game.Run(0.2);
    inventory.AddItemObject(flying);
    while (LevelNow() != "02") game.Frame();

    const ItemObject& next = original.Spawn(wood, {9, 0, 9}, Quaternion(1, 0, 0, 0));
    // The rest proves something just if the same object is used again, with whatever is left of
    // its flight to the player.
    ASSERT_EQ(&next, &flying) << "from the pool";
    game.Run(1);
    EXPECT_TRUE(next.sceneObject().IsActive());
    // A flight that had not been ended would have carried the object off or collected it within
    // this second.
    EXPECT_EQ(next.sceneObject().Position(), Vector3(9, 0, 9));
    EXPECT_EQ(inventory.Items().GetDataCount(wood), 0);
    game.TravelTo("01");
    // Counted once, and on the island it was picked up on.
    EXPECT_EQ(inventory.Items().GetDataCount(wood), 1);
}

}    // namespace
