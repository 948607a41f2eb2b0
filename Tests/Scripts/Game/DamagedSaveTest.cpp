/*
 * Spoils a saved profile in six ways and checks that the game starts all the same, keeps the
 * spoiled text in a file beside the profile, and starts once more afterwards. The test makes one
 * good save, then gives a fresh copy of it to the function of its Damage row forty times. One Dice
 * with a fixed seed runs through all the rounds, so they differ from each other but come out alike
 * in each run.
 */
#include <random>

#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

using Dice = std::mt19937;

// Gives 0 to count - 1, so count must not be 0.
std::size_t Pick(Dice& dice, std::size_t count) { return dice() % count; }

// The new length is below the old one, so at least one character is lost, and at times all of
// them.
void CutOff(std::string& save, Dice& dice) { save.resize(Pick(dice, save.size())); }

void FlipBits(std::string& save, Dice& dice) {
    for (std::size_t left = 1 + Pick(dice, 4); left > 0; --left)
        save[Pick(dice, save.size())] ^= char(1 << Pick(dice, 8));
}

/// Puts something else in the place of a value.
void Replace(std::string& save, Dice& dice, const std::vector<std::string>& others) {
    std::vector<std::size_t> values;
    for (std::size_t i = 0; i + 1 < save.size(); ++i) {
        // Takes only values that are not objects or lists, as the end is sought at the next comma
        // or bracket: {"a":7,"b":[1]} can become {"a":null,"b":[1]}.
        if (save[i] == ':' && save[i + 1] != '{' && save[i + 1] != '[') values.push_back(i + 1);
    }
    const std::size_t start = values[Pick(dice, values.size())];
    save.replace(start, save.find_first_of(",}]", start) - start, others[Pick(dice, others.size())]);
}

void ConfuseTypes(std::string& save, Dice& dice) {
    Replace(save, dice, {"null", "true", "[]", "{}", "\"\"", "\"7\"", "[null]", "0.5"});
}

void EnlargeNumbers(std::string& save, Dice& dice) {
    Replace(save, dice,
            {"2147483647", "-2147483648", "9223372036854775807", "-9223372036854775808", "1e308", "\"NaN\"",
             "\"-Infinity\"", "99999999999999999999999"});
}

void InventIds(std::string& save, Dice& dice) {
    std::vector<std::size_t> ids;
    for (std::size_t i = save.find("_dataId\":\""); i != std::string::npos; i = save.find("_dataId\":\"", i + 1)) {
        // The text searched for has 10 characters, so this is where the id itself begins; it runs
        // up to the next quote.
        ids.push_back(i + 10);
    }
    const std::string others[] = {"ITEM.Unobtainium", "", "LEVEL.01", "CREW.Kit", "CARD.Axe"};
    const std::size_t start = ids[Pick(dice, ids.size())];
    save.replace(start, save.find('"', start) - start, others[Pick(dice, std::size(others))]);
}

/// At the head of some of the lists.
void PutNulls(std::string& save, Dice& dice) {
    for (std::size_t i = save.find('['); i != std::string::npos; i = save.find('[', i + 1)) {
        // Hits about one list in four: [] becomes [null] and [1] becomes [null,1]. The inserted
        // text has no bracket, so the search does not stop at it.
        if (Pick(dice, 4) == 0) save.insert(i + 1, save[i + 1] == ']' ? "null" : "null,");
    }
}

/// Spoils a save in one way; forty times, always alike.
struct Damage {
    const char* name;
    void (*apply)(std::string& save, Dice& dice);
};
void PrintTo(const Damage& damage, std::ostream* out) { *out << damage.name; }

class DamagedSave : public testing::TestWithParam<Damage> {};

TEST_P(DamagedSave, NeitherStopsTheGameNorIsLost) {
    std::string save;
    {
        TestGame game;
        // Gold, cards, items and journeys fill the save with the numbers, ids and lists that the
        // functions above pick from.
        Belongings().AddGold(120);
        Belongings().AddCards(game.Data<CardData>("CARD.Lily"), 3);
        game.Game().SetUnlockedExpeditionLevelCount(3);
        Belongings().AddItems(game.Data<ItemData>("ITEM.Wood"), 7);
        game.TravelTo("Hub");
        game.TravelTo("02");
        game->Quit();
        save = game.Profile();
    }
    Dice dice(7);
    for (int i = 0; i < 40; ++i) {
        std::string damaged = save;
        GetParam().apply(damaged, dice);
        TestGame game(damaged);
        game.Run(0.1);
        EXPECT_TRUE(game.Game().IsInitialized()) << damaged;
        EXPECT_TRUE(GameLevel::Current()) << damaged;
        game->Quit();
        // The copy must match to the last byte, under either of the two names.
        const auto kept = [&](const char* name) { return Files::Read(game.DataFolder() + "/" + name) == damaged; };
        EXPECT_TRUE(kept("profile-damaged") || kept("profile-before")) << damaged;
        // Starts from what the game itself wrote after meeting the damage, which must be readable
        // again.
        game.Restart(60);
        EXPECT_TRUE(game.Game().IsInitialized()) << "at the next start, after " << damaged;
        game.ForgetWarnings();
    }
}

INSTANTIATE_TEST_SUITE_P(Game, DamagedSave,
                         testing::Values(Damage{"CutOff", CutOff}, Damage{"FlippedBits", FlipBits},
                                         Damage{"WrongTypes", ConfuseTypes}, Damage{"HugeNumbers", EnlargeNumbers},
                                         Damage{"UnknownIds", InventIds}, Damage{"Nulls", PutNulls}),
                         [](const auto& info) { return std::string(info.param.name); });

}    // namespace
