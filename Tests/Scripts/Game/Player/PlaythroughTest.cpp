#include "Tests/Scripts/Game/Player/Player.h"

namespace {

/// Also while the ship is between two islands.
bool HasLeft(const std::string& island) { return !GameLevel::Current() || GameLevel::Current()->Id() != island; }

struct Case {
    const char* name;
    Player::Person person;
};
void PrintTo(const Case& test, std::ostream* out) { *out << test.name; }

class Playthrough : public testing::TestWithParam<Case> {};

}    // namespace

TEST_P(Playthrough, OfFernshoreTakesTenMinutes) {
    Player player(GetParam().person);
    EXPECT_TRUE(player.PlayUntil([] { return HasLeft("LEVEL.01"); }, 14));
    EXPECT_GT(player.Minutes(), 8);
    EXPECT_LT(player.Minutes(), 13);
}

INSTANTIATE_TEST_SUITE_P(
    Game, Playthrough,
    testing::Values(
        Case{"Somebody", {}},
        Case{"Quick", {.seed = 2, .width = 1080, .height = 2400, .framesPerSecond = 30, .thinkingTime = 0.4}},
        Case{"Slow", {.seed = 3, .width = 1536, .height = 2048, .framesPerSecond = 40, .thinkingTime = 2.5}}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(Playthroughs, ComeToTheirEndHoweverOftenTheGameEnds) {
    Player player({.seed = 4, .framesPerSecond = 30});
    for (int minute = 1; !HasLeft("LEVEL.01"); ++minute) {
        const auto isOver = [&] { return player.Minutes() >= minute || HasLeft("LEVEL.01"); };
        ASSERT_TRUE(player.PlayUntil(isOver, 1.1));
        player.Interrupt();
    }
    EXPECT_LT(player.Minutes(), 13);
}

/// Many more of them, with their diaries: `Tests --gtest_also_run_disabled_tests --gtest_filter=*Playthroughs.*Seeds`
TEST(Playthroughs, DISABLED_OfManySeeds) {
    for (std::uint64_t seed = 1; seed <= 20 && !HasFailure(); ++seed) {
        Player player({.seed = seed, .framesPerSecond = 30, .thinkingTime = 0.3 * double(seed % 8)});
        player.PlayUntil([] { return HasLeft("LEVEL.01"); }, 15);
        std::cout << "Seed " << seed << ": " << player.Minutes() << " minutes\n" << player.Diary();
    }
}
