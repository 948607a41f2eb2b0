/*
 * Lets simulated players play the real game and checks how long they take and what they leave
 * behind. The parameterized test starts at one saved place and ends when the player leaves that
 * island, neither too soon nor too late. The others end the game every minute, go back for chests,
 * or play everything through for several seeds. Progress is read from the game's own state, and
 * the diary is printed to explain a failure.
 */
#include <set>

#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CardData.h"
#include "Tests/Scripts/Game/Player/Player.h"

namespace {

struct Play {
    const char* name;
    Player::Person person;
    // The longest is the limit handed to PlayUntil; the shortest is checked afterwards, so rushing
    // through fails as well.
    double shortest, longest;    // in minutes
};
// GoogleTest finds this by its name and argument type, and prints the name instead of the raw
// bytes of the struct.
void PrintTo(const Play& play, std::ostream* out) { *out << play.name; }

class Playthrough : public testing::TestWithParam<Play> {};

constexpr int AllChests = 12;

std::vector<std::string> Cards() {
    std::vector<std::string> names;
    for (const auto& card : GameResources::Instance().CardDatas()) {
        if (Belongings().GetCardRank(card) > 0) names.push_back(card->DisplayedName());
    }
    return names;
}

long OpenChests() {
    long count = 0;
    for (const auto& level : GameResources::Instance().ExpeditionLevels()) {
        // Counted in the level profiles and not in the scene, so islands other than the current
        // one count too.
        const auto& chests = Game::Instance().Profile().GetOrCreateLevelProfile(level)->Chests;
        count += std::ranges::count_if(chests, [](const auto& chest) { return chest->AlreadyOpen; });
    }
    return count;
}

// Being between islands has a name of its own, so a wait for the island to change ends as soon as
// the level is gone.
std::string Island() { return GameLevel::Current() ? GameLevel::Current()->Id() : "at sea"; }

}    // namespace

TEST_P(Playthrough, TakesItsTime) {
    Player player(GetParam().person);
    const std::string island = Island();
    // Only an expectation, so that the time is checked even after a failure here.
    EXPECT_TRUE(player.PlayUntil([&] { return Island() != island; }, GetParam().longest));
    EXPECT_GT(player.Minutes(), GetParam().shortest) << player.Diary();
}

// The names become part of the test names: they must be unique and made of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(
    Game, Playthrough,
    testing::Values(Play{"OfFernshore", {}, 7.2, 13},
                    Play{"OfSomebodyQuick",
                         {.seed = 2, .width = 1080, .height = 2400, .framesPerSecond = 30, .thinkingTime = 0.4},
                         7.2,
                         13},
                    Play{"OfSomebodySlow",
                         {.seed = 3, .width = 1536, .height = 2048, .framesPerSecond = 40, .thinkingTime = 2.5},
                         7.2,
                         13},
                    Play{"OfPalmreach", {.begins = "Palmreach", .framesPerSecond = 30}, 10.5, 18},
                    Play{"OfRedstep", {.begins = "Redstep", .framesPerSecond = 30}, 14, 28},
                    Play{"OfLanternCove", {.begins = "LanternCove", .framesPerSecond = 30}, 3, 7},
                    Play{"OfTallwind", {.begins = "Tallwind", .framesPerSecond = 30}, 16.5, 32}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(Playthroughs, ComeToTheirEndHoweverOftenTheGameEnds) {
    Player player({.seed = 4, .framesPerSecond = 30});
    for (int minute = 1; Island() == "LEVEL.01"; ++minute) {
        // Each round runs to the next full minute on the player's clock, with a tenth of a minute
        // to spare. It has to be an assertion: a failure leaves the test instead of going round
        // again.
        ASSERT_TRUE(player.PlayUntil([&] { return player.Minutes() >= minute || Island() != "LEVEL.01"; }, 1.1));
        player.Interrupt();
    }
    EXPECT_LT(player.Minutes(), 13);
}

TEST(Playthroughs, GoBackForEveryChestThatWasLeft) {
    Player player({.begins = "Tallwind", .framesPerSecond = 30});
    Game::Instance().SetUnlockedExpeditionLevelCount(5);
    Belongings().AddCards(GameResources::Instance().GetData<CardData>("CARD.Gliding"), 1);
    player.Interrupt();
    const auto open = [](GameLevel& island) { island.UnlockAll(true); };
    // The island that is there already is opened by hand; the handler added below does it for
    // those loaded later.
    open(*GameLevel::Current());
    GameLevel::Loaded->Add({nullptr, open});
    // The result is not looked at, as the number of chests decides.
    player.PlayUntil([&] { return player.IsContent(); }, 15);
    EXPECT_EQ(OpenChests(), AllChests);
}

/// From the first island to the last, home, and back for all that was left, several times, with the diaries:
/// `build/release/Tests --gtest_also_run_disabled_tests --gtest_filter='*WholeGame'`
TEST(Playthroughs, DISABLED_OfTheWholeGame) {
    for (std::uint64_t seed = 1; seed <= 5 && !HasFailure(); ++seed) {
        // From seed 1 to 5 the thinking time grows from 0.5 to 2.5 seconds and the whims from 0 to
        // 0.4.
        Player player({.seed = seed, .framesPerSecond = 30, .thinkingTime = 0.5 * double(seed),
                       .whims = 0.1 * double(seed - 1)});
        std::set<std::string> cards;
        while (!player.IsContent() && !HasFailure()) {
            const std::string island = Island();
            player.PlayUntil([&] { return player.IsContent() || Island() != island; }, 40);
            std::cout << island << " until minute " << int(player.Minutes()) << ":";
            for (const std::string& card : Cards()) {
                // The insertion succeeds only the first time, so a card is printed for the stretch
                // in which it first turned up.
                if (cards.insert(card).second) std::cout << " " << card;
            }
            std::cout << "\n";
        }
        std::cout << player.Diary();
        EXPECT_EQ(OpenChests(), AllChests);
    }
}
