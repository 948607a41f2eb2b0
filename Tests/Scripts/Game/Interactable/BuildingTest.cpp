/*
 * Tests building sites from the first delivered log to the finished piece. Bridge plays on
 * Fernshore with a thumb that walks Kit to the site; Sites writes a small island with a site
 * described by the test and starts with Kit beside it. In both, items go from the rucksack into
 * the site, building starts once the current step has all it needs, and the board changes from
 * missing counts to a percentage. Several tests restart the game midway to see that progress is
 * kept. The last test reads the progress popups on their own.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Files.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"
#include "Tests/Scripts/Game/TestGame.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

int Owned(const char* item) { return Belongings().Items().GetDataCount(TestGame::Data<ItemData>(item)); }
void Give(const char* item, int count) { Belongings().AddItems(TestGame::Data<ItemData>(item), count); }
// Looked up anew on each call, so it can be used after a restart, when the level has been loaded
// again. A reference kept from before must not be.
BuildingInteractable& Site() { return *GameLevel::Current()->Pieces<BuildingInteractable>()[0]; }
// Counts what the site still wants, not what it has: after 12 of 18 logs this is 6.
int Missing(const char* item) { return Site().GetItemCount(TestGame::Data<ItemData>(item)); }

/// What the player reads over a site.
std::string Board(const BuildingInteractable& site) {
    std::string words;
    for (const auto* popup : site.AllInChildren<UIWorldspacePopup>()) {
        // Hidden popups are left out, so an empty result means that the player reads nothing
        // there.
        if (!popup->IsActive()) continue;
        for (const Text* text : popup->AllInChildren<Text>()) words += (words.empty() ? "" : " ") + text->Written();
    }
    return words;
}

/// Kit on Fernshore, before the bridge.
class Bridge : public testing::Test {
protected:
    static constexpr Vector2 Bank{0, 6.6f}, OtherBank{0, 14};

    // The player member exists before this body runs, so there is a current level whose first tile
    // can be opened.
    Bridge() { GameLevel::Current()->Tiles()[0]->PlayUnlock(true); }
    void Visit(Vector2 place) {
        ASSERT_TRUE(player.WalkTo(place));
        // The thumb is lifted so that Kit stands still there.
        player.Lift();
    }

    Thumb player;
};

/// The game on an island with a site of the test's own, where Kit stands.
class Sites : public testing::Test {
protected:
    // The argument is the inside of a JSON object, without its outer braces, because it is set
    // behind the "is" entry. The site lies 1.5 in front of the spawn point, near enough for Kit to
    // deliver and build without walking.
    void Land(const std::string& site) {
        game.Write("Site", R"({ "is": "Sites/Site", )" + site + "}");
        game.Write("Islands/01", R"({
            "GameLevel": { "_type": "Expedition", "_spawnPosition": "/Spawn" },
            "/Spawn": { "at": [0, 0, 0] },
            "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [90, 1, 90] } },
            "/Site": { "is": "Site", "at": [0, 0, -1.5] }
        })");
        // Both files have to be written before this, since the restart is what loads the island
        // from them.
        game.Restart();
        game.Run(1);
    }
    bool IsSeen(const char* part) { return Site().sceneObject().Find(part)->IsActive(); }

    TestGame game;
};

// Two steps: 2 seconds for 2 wood and 3 stones, then 4 seconds for a plank. Pit and Wall share the
// first step, so each is seen for about half of it, and Roof remains at the end.
constexpr const char* Tower = R"(
    "BuildingInteractableManual": { "_buildSteps": [
        { "_duration": 2, "_itemsNeeded": [{ "_count": 2, "_data": "Items/Wood" }, { "_count": 3, "_data": "Items/Stone" }],
          "_wipSteps": ["/Pit", "/Wall"] },
        { "_duration": 4, "_itemsNeeded": [{ "_count": 1, "_data": "Items/Plank" }], "_wipSteps": ["/Frame"], "_endWipStep": "/Roof" }
    ] },
    "/Pit": {}, "/Wall": {}, "/Frame": {}, "/Roof": {})";

// One long step and a solid body. The body is 1.8 deep around z = -1.5, so its front wall stands
// at z = -0.6.
constexpr const char* Hut = R"(
    "BuildingInteractableManual": { "_buildSteps": [
        { "_duration": 9, "_itemsNeeded": [{ "_count": 1, "_data": "Items/Wood" }], "_wipSteps": ["/Frame"] }
    ] },
    "BoxCollider": { "center": [0, 1, 0], "size": [2.4, 3, 1.8] }, "/Frame": {})";

}    // namespace

TEST_F(Bridge, RisesUnderThePlayersHammerAndIsCrossed) {
    Give("ITEM.Wood", 12);
    Visit(Bank);
    player.Run(2);
    EXPECT_EQ(Owned("ITEM.Wood"), 0);
    EXPECT_EQ(Missing("ITEM.Wood"), 6);
    EXPECT_EQ(Board(Site()), "6");
    // Two more seconds change nothing: no hammering starts while 6 logs are missing.
    player.Run(2);
    EXPECT_EQ(Site().BuildPercentage(), 0);

    Give("ITEM.Wood", 12);
    player.Run(5);
    // The site takes the 6 it lacks and leaves the other 6 of the second dozen.
    EXPECT_EQ(Owned("ITEM.Wood"), 6);
    EXPECT_GT(Site().BuildPercentage(), 0.4f);
    EXPECT_LT(Site().BuildPercentage(), 0.7f);
    EXPECT_EQ(Board(Site()).back(), '%');
    EXPECT_FALSE(player.WalkTo(OtherBank)) << "half of its planks are missing";

    // The failed walk has led Kit away, so he must come back before the work goes on.
    Visit(Bank);
    player.Run(5);
    EXPECT_TRUE(Site().IsBuild());
    // Whoever has finished must drop the hammering action, or Kit would go on swinging at a
    // finished bridge.
    EXPECT_EQ(Game::Instance().Player()->Character()->CurrentAction(), CrewmateCharacter::Action::None);
    EXPECT_TRUE(player.WalkTo(OtherBank));
    EXPECT_EQ(Owned("ITEM.Wood"), 6);
    player.Restart();
    EXPECT_TRUE(Site().IsBuild());
    EXPECT_TRUE(player.WalkTo(OtherBank));
}

TEST_F(Bridge, GivesWayUnderEachBlowWhichIsFeltInTheHand) {
    // Fetched before any work is done, because another part takes its place later; the loop below
    // ends when this one is switched off.
    const Ref<SceneObject> plan = Site().WhatStandsThere()->GetInChildren<Animator>()->sceneObject();
    int blows = 0;
    float lowest = 1;
    // Adds one for a light impact and nothing for other kinds of pulse.
    Haptics::Pulsed().Add(&Site(), [&blows](HapticType type) { blows += type == HapticType::LightImpact; });
    Give("ITEM.Wood", 18);
    Visit(Bank);
    // The limit of 1000 frames lets the test fail instead of hanging if the plan never gives way.
    for (int left = 1000; plan->IsActive() && left > 0; --left) {
        player.Frame();
        lowest = std::min(lowest, plan->LocalScale().y);
    }
    EXPECT_EQ(blows, 2);
    EXPECT_LT(lowest, 0.97f);
}

TEST_F(Bridge, IsFacedByWhoeverBringsItsWood) {
    // Walking from left to right leaves Kit looking along the bank and not at the bridge, which
    // the first check confirms.
    Visit({-1.5f, 6.6f});
    Visit({1.2f, 6.6f});
    const SceneObject& body = Game::Instance().Player()->Character()->sceneObject();
    const auto facing = [&] {
        // The product is 1 when Kit looks straight at the site. Below 0.5 he is more than 60
        // degrees off, above 0.95 less than about 18. Heights are left out.
        return glm::dot(body.Forward(), glm::normalize(Math::Flat(Site().sceneObject().Position() - body.Position())));
    };
    EXPECT_LT(facing(), 0.5f);
    Give("ITEM.Wood", 5);
    player.Run(0.3);
    EXPECT_GT(facing(), 0.95f);
}

TEST_F(Bridge, ShowsHowFarItIsOnceTheLastLogHasLanded) {
    Give("ITEM.Wood", 18);
    Visit(Bank);
    // Stepping by single frames stops at the moment the last log is in, from which the two waits
    // below are measured. The board is still closed 0.7 seconds later and has begun to open by
    // 1.1.
    for (int left = 1000; !Site().CanBuild() && left > 0; --left) player.Frame();
    const SceneObject& board = Site().GetInChildren<UIEtaProgress>()->sceneObject();
    player.Run(0.7);
    EXPECT_EQ(board.LocalScale().x, 0);
    player.Run(0.4);
    EXPECT_GT(board.LocalScale().x, 0);
}

TEST_F(Bridge, LosesAndDoublesNothingWheneverTheGameEnds) {
    Give("ITEM.Wood", 30);
    const std::string file = player.DataFolder() + "/" + GameProfile::FileName;
    // Collect the different states in which the game was ended, to prove at the end that the
    // rounds caught both the delivery and the building at several points.
    std::set<int> missing;
    std::set<float> built;
    for (int i = 0; i < 40 && !Site().IsBuild(); ++i) {
        Visit(Bank);
        // Short rounds while logs are flying, longer ones while the hammer is at work.
        player.Run(Missing("ITEM.Wood") ? 0.3 : 1.2);
        // Saved on the way to another program, played on for a moment, and killed.
        player->SetPaused(true);
        player->SetPaused(false);
        // Pausing has written the save. This copy stands for what is on the disk when the game is
        // killed.
        const std::string saved = *Files::Read(file);
        const int left = Missing("ITEM.Wood");
        const float percentage = Site().BuildPercentage();
        player.Run(0.2);
        player->Quit();
        // Put back after Quit and before Restart, so nothing from the moments played in between
        // can survive.
        Files::Write(file, saved);
        player.Restart();
        EXPECT_EQ(Missing("ITEM.Wood"), left);
        // The player starts with 30 logs and the bridge needs 18, so 12 remain beyond what is
        // missing. With 5 still missing, 17 must be in the rucksack.
        EXPECT_EQ(Owned("ITEM.Wood"), 12 + left);
        EXPECT_EQ(Site().BuildPercentage(), percentage);
        missing.insert(left);
        built.insert(percentage);
    }
    EXPECT_GT(missing.size(), 3u);
    EXPECT_GT(built.size(), 4u);
    EXPECT_TRUE(player.WalkTo(OtherBank));
}

TEST_F(Bridge, IsBuiltByTheCrewOnceItsWoodIsThere) {
    Belongings().AddCards(TestGame::Data<CardData>("CARD.Lily"), 1);
    // A function and not a variable, so the data is looked up again after the restart below.
    const auto lily = [] { return TestGame::Data<CrewmateData>("CREW.Lily"); };
    lily()->SetInParty(true);
    // Lily gets her body when the level is loaded, so the card and the place in the party must be
    // given first.
    player.Restart();
    CrewmateCharacter& body = *lily()->InstantiatedCharacter();
    // Keeps her from walking away, so that she works just where she is put.
    body.AI()->SetEnabled(false);
    body.Navigator()->WarpTo({-0.9f, 0, 6.4f}, Quaternion(1, 0, 0, 0), true);
    Give("ITEM.Wood", 18);
    // The wood is still in the rucksack and Kit is away from the bank, so there is nothing for her
    // to build yet.
    player.Run(1);
    EXPECT_EQ(body.CurrentAction(), CrewmateCharacter::Action::None);

    Visit({0.6f, 6.6f});
    player.Run(2.5);
    EXPECT_EQ(body.CurrentAction(), CrewmateCharacter::Action::Build);
    float before = Site().BuildTimeLeft();
    player.Run(1);
    // Each builder takes off one second per second, so two of them take off 2.
    EXPECT_NEAR(before - Site().BuildTimeLeft(), 2, 0.1f) << "two hammers";

    // With Kit away, only Lily's share is left, which shows that the work does not need the
    // player.
    ASSERT_TRUE(player.WalkTo({0, 0}));
    before = Site().BuildTimeLeft();
    player.Run(1);
    EXPECT_NEAR(before - Site().BuildTimeLeft(), 1, 0.1f);
    player.Run(5);
    EXPECT_TRUE(Site().IsBuild());
    EXPECT_EQ(body.CurrentAction(), CrewmateCharacter::Action::None);
    // She must let go of the site as well, or she would keep facing it while she walks.
    EXPECT_FALSE(body.StrafingTarget);
}

TEST_F(Bridge, StandsWithAllElseOnIslandsThatAreLeft) {
    GameLevel::Current()->UnlockAll(true);
    player.Run(0.5);
    for (const auto& site : GameLevel::Current()->Pieces<BuildingInteractable>()) EXPECT_TRUE(site->IsBuild());
    for (const auto& storage : GameLevel::Current()->Pieces<Storage>()) EXPECT_TRUE(storage->IsActive());
    EXPECT_TRUE(player.WalkTo(OtherBank));
    // Unlocked pieces have to come back from the save, so the same checks are made again.
    player.Restart();
    for (const auto& site : GameLevel::Current()->Pieces<BuildingInteractable>()) EXPECT_TRUE(site->IsBuild());
    for (const auto& storage : GameLevel::Current()->Pieces<Storage>()) EXPECT_TRUE(storage->IsActive());

    // Set before the restart, because the island is then loaded as one that the player has left
    // behind.
    Game::Instance().SetUnlockedExpeditionLevelCount(2);
    Game::Instance().CutsceneProgression().CutsceneHUBEnd = true;    // one can come back
    player.Restart();
    EXPECT_TRUE(player.WalkTo({0, -15})) << "nobody stores anything here any more";
}

TEST_F(Sites, AreBuiltStepByStep) {
    Land(Tower);
    EXPECT_TRUE(IsSeen("Pit"));
    EXPECT_FALSE(IsSeen("Roof"));
    // The numbers are 2 wood and 3 stones, in the order of the step's list.
    EXPECT_EQ(Board(Site()), "2 3");
    Give("ITEM.Stone", 5);
    game.Run(1.5);
    EXPECT_EQ(Board(Site()), "2") << "stones go in while there is no wood";
    Give("ITEM.Wood", 2);
    game.Run(1.5);
    EXPECT_TRUE(IsSeen("Wall"));
    EXPECT_FALSE(IsSeen("Pit"));
    // This passes the end of the first step, so the board asks for the one plank of the second.
    game.Run(1.5);
    EXPECT_TRUE(IsSeen("Frame"));
    EXPECT_FALSE(IsSeen("Wall"));
    EXPECT_EQ(Board(Site()), "1");
    // Of 5 stones the step took its 3 and left the rest.
    EXPECT_EQ(Owned("ITEM.Stone"), 2);

    Give("ITEM.Plank", 1);
    game.Run(2);
    // The second step is cut off partway; after the restart it must go on from there, with its
    // plank already paid.
    game.Restart();
    game.Run(0.5);
    EXPECT_TRUE(IsSeen("Frame"));
    EXPECT_EQ(Board(Site()).back(), '%');
    game.Run(3);
    EXPECT_TRUE(IsSeen("Roof"));
    EXPECT_EQ(Board(Site()), "");
}

TEST_F(Sites, LetNobodySlideAlongTheirWalls) {
    Land(Hut);
    CrewmateCharacter& body = *Game::Instance().Player()->Character();
    // Beside the hut and a little in front of it, where a push towards its middle could slide a
    // body along the wall.
    body.Navigator()->WarpTo({2.4f, 0, 0.4f}, Math::Unturned, false);
    // The angle at which Kit stands around the site: 2.4 across and 1.9 ahead give about 52
    // degrees. Stepping straight closer keeps it, sliding along a wall changes it.
    const auto bearing = [&] {
        const Vector3 way = body.sceneObject().Position() - Site().sceneObject().Position();
        return glm::degrees(std::atan2(way.x, way.z));
    };
    game.Run(0.2);
    const float before = bearing();
    Give("ITEM.Wood", 1);
    game.Run(2);
    // Without this check, a Kit who had not worked at all would pass too.
    EXPECT_GT(Site().BuildPercentage(), 0);
    EXPECT_NEAR(bearing(), before, 1);
}

TEST_F(Sites, AreBuiltFromTheSecondRowWithoutPushingWhoStandsInTheFirst) {
    Land(Hut);
    const auto crewmate = TestGame::Data<CrewmateData>("CREW.Lily");
    const SceneObject& lily =
        crewmate->InstantSpawnCharacter({0, 0, 0.2f}, Math::Unturned, &game.Game().sceneObject())->sceneObject();
    // Lily is at z = 0.2, between Kit and the front wall, so he has to work across her. Moving up
    // to the wall would push her.
    Game::Instance().Player()->Character()->Navigator()->WarpTo({0, 0, 0.96f}, Math::Unturned, false);
    game.Run(0.2);
    const Vector3 place = lily.Position();
    Give("ITEM.Wood", 1);
    game.Run(2);
    EXPECT_GT(Site().BuildPercentage(), 0);
    EXPECT_LT(glm::distance(lily.Position(), place), 0.05f);
}

TEST_F(Sites, TakeAsMuchTimeAsTheyNeedFromThoseWhoWereAway) {
    Land(Tower);
    Give("ITEM.Stone", 3);
    Give("ITEM.Wood", 2);
    game.Run(0.6);
    ASSERT_TRUE(Site().CanBuild());
    // Read and not assumed to be 2, because some of the first step may already be done by now.
    const float left = Site().BuildTimeLeft();
    EXPECT_EQ(Site().AddBuildTime(0), 0);
    // Returns the time that was used, not the time offered. The rest of the 100 is not carried
    // into the next step, which still has its full 4 seconds.
    EXPECT_EQ(Site().AddBuildTime(100), left);
    EXPECT_FALSE(Site().CanBuild()) << "the next step wants its plank";
    EXPECT_EQ(Site().BuildTimeLeft(), 4);
}

TEST_F(Sites, AreFinishedHoweverSmallTheLastBlowsAre) {
    Land(Tower);
    Give("ITEM.Stone", 3);
    Give("ITEM.Wood", 2);
    game.Run(0.6);
    // Each blow leaves a quarter of the time: 1 second becomes 0.25, then 0.0625, and so on
    // without reaching zero. A tiny rest therefore has to count as done, or the step would stay
    // open.
    for (int i = 0; i < 50 && Site().CanBuild(); ++i) Site().AddBuildTime(0.75f * Site().BuildTimeLeft());
    EXPECT_EQ(Site().BuildTimeLeft(), 4) << "the next step wants its plank";
}

TEST_F(Sites, WaitForTheirCardAndAreFasterWithBetterTools) {
    // The step lasts 60 seconds so that it cannot end while the speeds are measured.
    Land(R"(
        "BuildingInteractableManual": { "_cardsData": ["Cards/Mallet", "Cards/Storehouse"], "_buildSteps": [
            { "_duration": 60, "_itemsNeeded": [{ "_count": 1, "_data": "Items/Wood" }], "_wipSteps": ["/Frame"] }
        ] },
        "/Frame": { "BuildingWIPUpgradable": { "_upgradeRanks": ["/Frame/Plain", "/Frame/Fine"] }, "/Plain": {}, "/Fine": {} })");
    PlayerInventory& inventory = Belongings();
    const auto card = [](const char* id) { return TestGame::Data<CardData>(id); };
    Give("ITEM.Wood", 1);
    game.Run(1);
    EXPECT_EQ(Owned("ITEM.Wood"), 1);
    EXPECT_EQ(Board(Site()), "");

    // This card alone opens the site: the wood goes in while the Mallet is still missing.
    inventory.AddCards(card("CARD.Storehouse"), 1);
    game.Run(1.5);
    EXPECT_EQ(Owned("ITEM.Wood"), 0);
    // Seconds of building time that go by in one second of play.
    const auto speed = [&] {
        const float before = Site().BuildTimeLeft();
        game.Run(1);
        return before - Site().BuildTimeLeft();
    };
    const float bare = speed();
    inventory.AddCards(card("CARD.Mallet"), 1);
    // A first Mallet adds one part in RankMax to the speed; with a top rank of 5, that would be
    // 1.2 times the bare speed.
    EXPECT_NEAR(speed(), bare * (1 + 1 / float(card("CARD.Mallet")->RankMax())), 0.03f);

    EXPECT_TRUE(IsSeen("Frame/Plain"));
    EXPECT_FALSE(IsSeen("Frame/Fine"));
    // Gold and spare cards to pay for the upgrade, which is asserted because the checks below mean
    // nothing without it.
    inventory.AddGold(10000);
    inventory.AddCards(card("CARD.Storehouse"), 50);
    ASSERT_TRUE(inventory.UpgradeCard(card("CARD.Storehouse")));
    // No time passes after the upgrade, so the site has to change its look at once.
    EXPECT_TRUE(IsSeen("Frame/Fine"));
    EXPECT_FALSE(IsSeen("Frame/Plain"));
}

TEST(BuildProgress, IsReadAsAPercentageOrAsTheTimeLeft) {
    TestGame game;
    const auto popup = [](const char* name) {
        return Instantiate(Content::Load<SceneObject>(std::string("Interface/") + name)).GetInChildren<UIEtaProgress>();
    };
    const Ref<UIEtaProgress> progress = popup("UIEtaProgress");
    // Halves go to the even neighbour: 12.5 reads 12, 13.5 reads 14, 37.5 reads 38 and 0.5 reads
    // 0. Values above 1 are not cut to 100%.
    for (const auto& [percent, text] :
         {std::pair(0.5f, "50%"), {0.125f, "12%"}, {0.135f, "14%"}, {0.375f, "38%"}, {0.005f, "0%"}, {1.2f, "120%"}}) {
        progress->SetPercent(percent);
        EXPECT_EQ(progress->ProgressTxt(), text);
    }
    const Vector3 size = progress->sceneObject().LocalScale();
    // The second spring starts before the first has ended. The popup must grow back to its full
    // size, not to the size it had at that moment.
    for (int i = 0; i < 2; ++i) {
        progress->SpringUp(0.1f);
        game.Run(0.2);
    }
    game.Run(0.3);
    EXPECT_EQ(progress->sceneObject().LocalScale(), size) << "in the middle of the first time it began again";
    // The popup is found by its base type, and the cast makes sure that this one really is the
    // kind that shows a time.
    const auto duration = dynamic_cast<UIEtaDuration*>(popup("UIEtaDuration").Get());
    ASSERT_TRUE(duration);
    // Below an hour the text has minutes and seconds: 309 is 5 times 60 and 9. From 3600 on it has
    // hours and minutes, so the last 9 seconds of 7509 are dropped.
    for (const auto& [seconds, text] : {std::pair(0, "00s"), {59, "59s"}, {309, "05m 09s"}, {3599, "59m 59s"},
                                        {3600, "1h 00m"}, {7509, "2h 05m"}, {90000, "1h 00m"}}) {
        duration->SetDuration(seconds);
        // The percentage must not alter the text, which still shows the duration just set and not
        // half of it.
        duration->SetPercent(0.5f);
        EXPECT_EQ(duration->ProgressTxt(), text);
    }
}
