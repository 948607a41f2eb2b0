/*
 * Checks helpers for names, colours and lists, mostly by comparing results with fixed tables. The
 * name helpers share a way of splitting words, but ToLines and ToName each go their own way. The
 * random picker is the subtle one: it returns a lazy range that reorders the source list while it
 * is walked, so the order of the statements in that test matters.
 */
#include <set>

#include "Plugins/TavrikTech/Extenders/ColorExtender.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Extenders/StringExtender.h"
#include "Tests/TestWorld.h"

TEST(StringExtender, MakesWordsOfNames) {
    // Words break at underscores, white space, digits and changes of case. A run of capitals stays
    // together with its last letter, which makes HTMLP Arser of HTMLParser. Lines break only at
    // underscores and at plain Latin capitals after a small letter, and the key is just the name
    // in capitals.
    struct {
        const char *name, *title, *snake, *label, *lines, *key;
    } rows[] = {
        {"max_health", "max Health", "max_health", "Max health", "max\nhealth", "MAX_HEALTH"},
        {"MaxHealth", "Max Health", "max_health", "Max health", "Max\nHealth", "MAXHEALTH"},
        {"IDcard", "ID Card", "id_card", "ID card", "IDcard", "IDCARD"},
        {"HTMLParser", "HTMLP Arser", "htmlp_arser", "HTMLP arser", "HTMLParser", "HTMLPARSER"},
        {"Wave3Boss", "Wave 3 Boss", "wave_3_boss", "Wave 3 boss", "Wave3Boss", "WAVE3BOSS"},
        {"level2boss", "level 2 Boss", "level_2_boss", "Level 2 boss", "level2boss", "LEVEL2BOSS"},
        {"UnlockAllCards", "Unlock All Cards", "unlock_all_cards", "Unlock all cards", "Unlock\nAll\nCards",
         "UNLOCKALLCARDS"},
        {"_private", " Private", "_private", " private", "\nprivate", "_PRIVATE"},
        {"ÉtéÉpicé", "Été Épicé", "été_épicé", "Été épicé", "ÉtéÉpicé", "ÉTÉÉPICÉ"},
        {"мореВолна", "море Волна", "море_волна", "Море волна", "мореВолна", "МОРЕВОЛНА"},
        {"hello\tworld", "hello World", "hello_world", "Hello world", "hello\tworld", "HELLO\tWORLD"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(StringExtender::ToTitle(row.name), row.title);
        EXPECT_EQ(StringExtender::ToSnake(row.name), row.snake);
        EXPECT_EQ(StringExtender::ToLabel(row.name), row.label);
        EXPECT_EQ(StringExtender::ToLines(row.name), row.lines);
        EXPECT_EQ(StringExtender::ToName(row.name), row.key);
    }
    EXPECT_EQ(StringExtender::ToTitle("MaxHealth", 3), "Max");
    // The space counts too: "Max Health" is exactly 10 long and stays whole.
    EXPECT_EQ(StringExtender::ToTitle("MaxHealth", 10), "Max Health");
    EXPECT_EQ(StringExtender::ToTitle("МореВолна", 3), "Мор") << "letters are cut, not bytes";
}

TEST(ColorExtender, ChangesHuesAndWritesTags) {
    const Color red{1, 0, 0, 0.25f}, grey{0.5f, 0.5f, 0.5f, 1};
    // Grey has no hue of its own and counts as 0, which is red. Brightness stays at 0.5.
    EXPECT_EQ(ColorExtender::S(grey, 1), (Color{0.5f, 0, 0, 1}));
    // Values above 1 are not cut off, and alpha is kept.
    EXPECT_EQ(ColorExtender::V(red, 2), (Color{2, 0, 0, 0.25f}));
    // Hue runs from 0 to 1 for a full turn: a third is green, two thirds are blue, five sixths
    // magenta.
    for (const auto& [hue, r, g, b] : {std::array{1 / 3.0f, 0.0f, 1.0f, 0.0f}, std::array{2 / 3.0f, 0.0f, 0.0f, 1.0f},
                                       std::array{5 / 6.0f, 1.0f, 0.0f, 1.0f}}) {
        const Color turned = ColorExtender::H(red, hue);
        EXPECT_NEAR(turned.r, r, 1e-5f);
        EXPECT_NEAR(turned.g, g, 1e-5f);
        EXPECT_NEAR(turned.b, b, 1e-5f);
        EXPECT_NEAR(ColorExtender::ToHSV(turned).h, hue, 1e-5f);
    }
    // 0.5 * 255 is 127.5 and is cut to 7F, not rounded up.
    EXPECT_EQ(ColorExtender::ToHEX({1, 0.5f, 0, 1}), "#FF7F00FF");
    // Parts out of range are written as they come: 382 is 17E, and -127 fills eight digits as
    // FFFFFF81. False leaves out the #.
    EXPECT_EQ(ColorExtender::ToHEX({1.5f, -0.5f, 0, 1}, false), "17EFFFFFF8100FF");
}

TEST(ListExtender, PicksByChance) {
    TestWorld world;
    std::vector<int> cards{0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    int looks = 0, picked = 0;
    // Nothing is picked here; the choice runs when the result is walked, and looks counts how many
    // cards it tried.
    const auto evenCards = ListExtender::GetRandom(cards, 3, [&](int card) { return ++looks, card % 2 == 0; });
    EXPECT_TRUE(std::is_sorted(cards.begin(), cards.end())) << "nobody has picked yet";
    for (const int card : evenCards) {
        EXPECT_EQ(card % 2, 0);
        ++picked;
    }
    EXPECT_EQ(picked, 3);
    EXPECT_EQ(cards[std::size_t(looks - 1)] % 2, 0) << "the third one was the last to be looked at";
    // Each conversion to a vector walks the range again, and so picks anew.
    const std::vector<int> first = evenCards, second = evenCards;
    EXPECT_EQ(second.size(), 3u);
    EXPECT_NE(first, second) << "each time others";

    // Asking for more than there are gives each card once. The source is shuffled in place, so it
    // ends up in the same order as the result.
    const std::vector<int> all = ListExtender::GetRandom(cards, 20);
    EXPECT_EQ(all, cards);
    EXPECT_FALSE(std::is_sorted(all.begin(), all.end()));
    EXPECT_EQ(std::set(all.begin(), all.end()).size(), 10u);

    std::vector<int> none;
    EXPECT_THROW(ListExtender::GetRandom(none), std::out_of_range);
}

TEST(ListExtender, ChangesManyItemsAtOnce) {
    std::vector<int> cards{1, 2, 3}, hand;
    // Adds 7 twice; a negative count adds nothing.
    ListExtender::AddRange(cards, 7, 2);
    ListExtender::AddRange(cards, 8, -1);
    EXPECT_EQ(cards, (std::vector{1, 2, 3, 7, 7}));
    ListExtender::Resize(cards, 1);
    // Growing fills up with the given 9, shrinking before it had left only the 1.
    ListExtender::Resize(cards, 3, 9);
    ListExtender::ReplaceContentWith(hand, cards);
    EXPECT_EQ(hand, (std::vector{1, 9, 9}));
}
