/*
 * Plays the scenes of the real islands from a table and checks that each comes to its end, hands
 * out its cards once and sets the player free, whenever the game was left. Prepare turns a Story
 * into a game on the right island at the moment the scene begins, and Audience::Watch taps it
 * along. One suite doubles its patience after each restart, one has visits of equal length, and
 * one sails away by ship. Voyages follows a single departure into the next island's scene without
 * a restart.
 */
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICrew.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Somebody who watches the scenes of the real islands, and taps from line to line.
class Audience : public Thumb {
public:
    Audience() : Thumb(true) {}

    /// For so many seconds at most. True if the player is free again by then.
    bool Watch(double seconds) {
        // The time is looked at between rounds only, so a watch can overrun by one round.
        for (const double end = Time::Now() + seconds; Time::Now() < end;) {
            Touches::Press(0, Screen::Size() * 0.5f);
            Frame();
            Touches::Release(0, Screen::Size() * 0.5f);
            Run(0.25);
            GameUI::Instance().Screen<UICrew>().SetEnabled(false);    // one of them opens it
            if (Cutscene::CanStart() && IsCalm()) return true;
        }
        return false;
    }
    /// No other scene has waited for its turn.
    bool IsCalm() {
        // A scene that was waiting begins within this moment and makes CanStart false again, so
        // Watch goes on tapping.
        Run(0.1);
        return Cutscene::CanStart();
    }
    CutsceneProgression& Seen() const { return Game::Instance().CutsceneProgression(); }
};

void ExpectFreedom(Audience& player) {
    player.Run(1);
    EXPECT_TRUE(GameCamera::Instance().IsTrackingPlayer());
    EXPECT_FALSE(Game::Instance().Player()->Character()->DisableInteractions());
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
    const Vector3 before = player.Place();
    // Checks by moving, not only by flags: half a second or so of a nearly full push (0.7 and -0.7
    // make a length of 0.99) has to carry him more than 0.5 units.
    for (int frame = 0; frame < 30; ++frame) player.Push({0.7f, -0.7f});
    EXPECT_GT(glm::distance(player.Place(), before), 0.5f);
    player.Lift();
}

// One scene and what it takes to set it off. Friends are names parted by spaces, without "CREW.";
// tiles and sites are indices into the level's own lists; gifts are whole ids. Members left out at
// the end of a row stay empty.
struct Story {
    // Also becomes the name of the test, so it must be unique in its suite and have no spaces or
    // punctuation.
    const char* name;
    bool CutsceneProgression::*isSeen;
    std::string island, friends;
    std::vector<std::size_t> tilesToOpen, sitesToBuild;
    std::vector<const char*> gifts;
};
// GoogleTest finds this through the namespace of Story and prints the name instead of raw bytes.
void PrintTo(const Story& story, std::ostream* out) { *out << story.name; }

template <class T>
Ref<T> Find(const std::string& id) {
    return GameResources::Instance().GetData<T>(id);
}

/// On the island, with those friends, at the moment in which it begins.
void Prepare(Audience& player, const Story& story) {
    Game::Instance().TutorialProgression().UICrew01 = true;    // its lesson would wait for taps on the screen itself
    // Marks the arrivals as seen, except the one under test. For "Palmreach" only Cutscene02Start
    // stays false; for "Lily" all four are true, so no arrival comes before her scene.
    for (const auto arrival : {&CutsceneProgression::Cutscene01Start, &CutsceneProgression::Cutscene02Start,
                               &CutsceneProgression::Cutscene03Start, &CutsceneProgression::Cutscene04Start}) {
        player.Seen().*arrival = arrival != story.isSeen;
    }
    // Takes the last digit of the id, so "LEVEL.03" gives 3; an id with two digits would give a
    // wrong count.
    Game::Instance().SetUnlockedExpeditionLevelCount(story.island.back() - '0');
    std::istringstream friends(story.friends);
    for (std::string name; friends >> name;) {
        const auto crewmate = Find<CrewmateData>("CREW." + name);
        Belongings().AddCards(crewmate->Card(), 1);
        crewmate->SetInParty(true);
    }
    TheCrew().ApplyParty();
    // Flags, cards and party are set before this, so the game starts anew with them; the level is
    // chosen afterwards.
    player.Restart();
    Game::Instance().SetCurrentLevel(Find<GameLevel>(story.island));
    player.Run(2);
    ASSERT_EQ(GameLevel::Current()->Id(), story.island);
    for (const std::size_t tile : story.tilesToOpen) GameLevel::Current()->Tiles()[tile]->PlayUnlock(false);
    for (const std::size_t site : story.sitesToBuild) {
        GameLevel::Current()->Pieces<BuildingInteractable>()[site]->InstantBuild();
    }
    // Waits up to 10 seconds for the scene to begin. If none does, it returns all the same, and
    // the checks of the caller fail.
    for (int tries = 0; Cutscene::CanStart() && tries < 40; ++tries) player.Run(0.25);
}

void ExpectGifts(const Story& story) {
    const PlayerInventory& cards = Belongings();
    for (const char* gift : story.gifts) {
        const auto card = Find<CardData>(gift);
        // The first card makes rank 1 and further ones pile up in the count, so rank 1 with a
        // count of 0 means exactly one.
        EXPECT_EQ(cards.GetCardRank(card), 1) << gift;
        EXPECT_EQ(cards.Cards().GetDataCount(card), 0) << "too many of " << gift;
    }
}

class IslandStories : public testing::TestWithParam<Story> {};

/// Each is left again and again, ever later, and the last time nobody is in a hurry.
TEST_P(IslandStories, AreToldToTheEndAndGiveEverythingOnce) {
    const Story& story = GetParam();
    Audience player;
    Prepare(player, story);

    // Tries 0.4, 0.8, 1.6 seconds and so on up to 102.4, where the limit of 100 ends it. After
    // each restart the scene has to be running again, as it was not finished.
    for (double moment = 0.4; !player.Watch(moment); moment *= 2) {
        ASSERT_LT(moment, 100) << "it never ends";
        player.Restart();
        player.Run(0.6);
        ASSERT_FALSE(Cutscene::CanStart()) << "after it was left at " << moment;
    }
    player.Run(0.1);
    EXPECT_TRUE(player.Seen().*story.isSeen);
    ExpectGifts(story);
    for (const auto& ai : TheCrew().CrewmateAIs()) EXPECT_TRUE(ai->IsEnabled());
    ExpectFreedom(player);
    // What was seen must have been saved, or the scene would begin once more here.
    player.Restart();
    EXPECT_TRUE(Cutscene::CanStart());
}

// Arrivals need neither tiles nor sites, as landing sets them off. An empty {} only holds the
// place of a list, so that the gifts land in the last member.
INSTANTIATE_TEST_SUITE_P(
    Game, IslandStories,
    testing::Values(
        Story{"Fernshore", &CutsceneProgression::Cutscene01Start, "LEVEL.01", ""},
        Story{"Lily", &CutsceneProgression::Cutscene01LilyUnlock, "LEVEL.01", "", {0}, {0}, {"CARD.Lily"}},
        Story{"Palmreach", &CutsceneProgression::Cutscene02Start, "LEVEL.02", "Lily"},
        Story{"Troy", &CutsceneProgression::Cutscene02TroyUnlock, "LEVEL.02", "Lily", {0}, {}, {"CARD.Troy"}},
        Story{"Workshop", &CutsceneProgression::Cutscene02BuildWorkshop, "LEVEL.02", "Lily", {}, {0}},
        Story{
            "Nate", &CutsceneProgression::Cutscene02BusinessmanUnlock, "LEVEL.02", "Lily", {1}, {}, {"CARD.Swimming"}},
        Story{"Redstep", &CutsceneProgression::Cutscene03Start, "LEVEL.03", "Lily"},
        Story{"Andy", &CutsceneProgression::Cutscene03StrongMan, "LEVEL.03", "Lily", {0}},
        Story{"AndyAndJohn", &CutsceneProgression::Cutscene03JohnUnlock, "LEVEL.03", "Lily", {0, 1, 2}, {},
              {"CARD.John", "CARD.Storehouse"}},
        Story{"Tallwind", &CutsceneProgression::Cutscene04Start, "LEVEL.04", "Lily"},
        Story{"Marvin", &CutsceneProgression::Cutscene04UnlockMarvin, "LEVEL.04", "Lily", {0, 1, 2}, {}, {"CARD.Gliding"}},
        Story{"MarvinAndNoPlaceLeft", &CutsceneProgression::Cutscene04UnlockMarvin, "LEVEL.04", "Lily Troy Nate John Andy",
              {0, 1, 2}, {}, {"CARD.Gliding"}}),
    [](const auto& info) { return std::string(info.param.name); });

class IslandStoriesInPieces : public testing::TestWithParam<Story> {};

/// Somebody who never has more than some seconds still gets on, and gets everything.
TEST_P(IslandStoriesInPieces, ComeToAnEnd) {
    const Story& story = GetParam();
    Audience player;
    Prepare(player, story);
    // Eleven visits of at most 9 seconds are allowed. As they never grow longer, a longer scene
    // gets to its end only if it goes on from what earlier visits have saved.
    for (int visit = 1; !(player.Seen().*story.isSeen); ++visit) {
        ASSERT_LT(visit, 12) << "it never ends";
        EXPECT_FALSE(Cutscene::CanStart()) << "on visit " << visit;
        player.Watch(9);
        player.Restart();
    }
    ExpectGifts(story);
    ExpectFreedom(player);
}

INSTANTIATE_TEST_SUITE_P(
    Game, IslandStoriesInPieces,
    testing::Values(
        Story{"Redstep", &CutsceneProgression::Cutscene03Start, "LEVEL.03", "Lily"},
        Story{
            "Nate", &CutsceneProgression::Cutscene02BusinessmanUnlock, "LEVEL.02", "Lily", {1}, {}, {"CARD.Swimming"}}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(Voyages, EndWithTheStoryOfTheNextIsland) {
    Audience player;
    // Both are set before the restart, so neither scene of the first island gets in the way of the
    // departure.
    player.Seen().Cutscene01Start = player.Seen().Cutscene01LilyUnlock = true;
    player.Restart();
    GameLevel::Current()->UnlockAll(true);
    player.Run(0.5);
    const float pitch = TargetCamera::Instance().Pitch();
    // The farewell is then watched in pieces of half a second, so the loop stops soon after the
    // level changes and leaves the next scene for the checks below.
    GameLevel::Current()->ShipInteractable()->LeaveIsland();
    while (GameLevel::Current()->Id() == "LEVEL.01") player.Watch(0.5);
    player.Run(2);
    // The voyage may move the camera, but the next island has to show the same pitch as before it.
    EXPECT_NEAR(TargetCamera::Instance().Pitch(), pitch, 0.01f);
    EXPECT_LT(Game::Instance().Player()->Character()->sceneObject().Forward().z, -0.9f) << "one sees Kit's face";
    EXPECT_TRUE(player.Watch(100));
    EXPECT_EQ(GameLevel::Current()->Id(), "LEVEL.02");
    EXPECT_TRUE(player.Seen().Cutscene01LeaveIsland);
    EXPECT_TRUE(player.Seen().Cutscene02Start);
    ExpectFreedom(player);
}

class IslandFarewells : public testing::TestWithParam<Story> {};

/// Whenever the game is left, the player can say goodbye anew, or is on the way already.
TEST_P(IslandFarewells, EndOnTheNextIsland) {
    const Story& story = GetParam();
    Audience player;
    Prepare(player, story);
    const auto isThere = [&story] { return GameLevel::Current()->Id() == story.island; };
    // Ends as soon as the next island is reached, be it while watching or by a restart. The
    // patience goes from 0.5 up to 64 seconds; at 128 the test fails.
    for (double moment = 0.5; isThere(); moment *= 2) {
        ASSERT_LT(moment, 100) << "it never ends";
        // Said again in each round, since a restart that lands on the old island has dropped the
        // farewell.
        GameLevel::Current()->ShipInteractable()->LeaveIsland();
        // Counts the seconds asked for, not those that passed, so a Watch that returns early uses
        // up its half second too.
        for (double left = moment; left > 0 && isThere(); left -= 0.5) player.Watch(0.5);
        if (isThere()) player.Restart();
    }
    EXPECT_TRUE(player.Seen().*story.isSeen);
}

// The last two rows share a flag and an island, once with Andy in the party and once without him.
INSTANTIATE_TEST_SUITE_P(
    Game, IslandFarewells,
    testing::Values(Story{"Lily", &CutsceneProgression::Cutscene01LeaveIsland, "LEVEL.01", "Lily"},
                    Story{"Nate", &CutsceneProgression::Cutscene02LeaveIsland, "LEVEL.02", "Lily Troy Nate"},
                    Story{"Andy", &CutsceneProgression::Cutscene03LeaveIsland, "LEVEL.03", "Lily John Andy"},
                    Story{"AndyStaysAtHome", &CutsceneProgression::Cutscene03LeaveIsland, "LEVEL.03", "Lily"}),
    [](const auto& info) { return std::string(info.param.name); });

}    // namespace
