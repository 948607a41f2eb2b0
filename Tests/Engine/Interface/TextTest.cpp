/*
 * Checks text from its markup to its painted vertices: which letters remain once tags are taken
 * out, where lines break, how much room is asked for, and how letters shrink, appear and take
 * colour. The early tests call the layout directly through LayOut and Read, without a scene. The
 * later ones load a Text from JSON and look at what Painted collects, where each visible letter is
 * a quad of four vertices and a space has none.
 */
#include "Engine/Interface/Text.h"

#include "Engine/Interface/Font.h"
#include "Engine/Interface/Painter.h"
#include "Engine/Interface/TextLayout.h"
#include "Engine/Interface/TextPlayer.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

// Writes one to three bytes, which covers letters up to U+FFFF. For U+00E9 the upper bits give
// 0xC0 | 3 = 0xC3 and the lower six 0x80 | 0x29 = 0xA9.
std::string ToUtf8(char32_t letter) {
    if (letter < 0x80) return {char(letter)};
    if (letter < 0x800) return {char(0xC0 | letter >> 6), char(0x80 | (letter & 63))};
    return {char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 63)), char(0x80 | (letter & 63))};
}

/// The lines as a player reads them, with | between.
std::string Read(const TextLayout& layout) {
    std::string read;
    for (const auto& line : layout.Lines()) {
        // The first line is known by its address, so Lines() must hand out the same container each
        // time.
        if (&line != &layout.Lines().front()) read += '|';
        for (std::size_t i = line.first; i < line.end; ++i) read += ToUtf8(layout.Letters()[i].character);
    }
    return read;
}

TextLayout LayOut(std::string_view text, float width = Math::Infinity) {
    return TextLayout(text, Font::Main(), {.size = 50, .lineSpacing = 1.2f, .width = width});
}

/// Vertices of what the text shows now.
std::vector<PaintVertex> Painted(Text& text) {
    PaintList list;
    Painter painter(list, Matrix4(1));
    text.Paint(painter);
    return list.vertices;
}

constexpr const char* Bubble = R"({ "rect": ["center", 0, 0, 400, 200], "Text": { "size": 50 }, "TextPlayer": {} })";

}    // namespace

TEST(Text, TagsAreNotRead) {
    TestWorld world;
    // Known tags vanish even when they are never closed or close nothing, while unknown ones and a
    // lone < stay as written. The broken case ends inside a three-byte letter, and each of its two
    // bytes becomes a replacement character, EF BF BD.
    const std::pair<const char*, const char*> cases[] = {
        {"Oh... my <shake>stomach</shake>", "Oh... my stomach"},
        {"<size=64><shake>?</shake></size>", "?"},
        {"我现在真的可以去吃点<shake>零食<shake>...", "我现在真的可以去吃点零食..."},
        {"</color></shake>a</size><b>b", "ab"},
        {"<color=#FF0000FF>1<color=red>2</color>3<#00FF00>4", "1234"},
        {"one<br>two\nthree", "one|two|three"},
        {"5 < 6 <3 <unknown> >", "5 < 6 <3 <unknown> >"},
        {"broken \xE6\x88", "broken \xEF\xBF\xBD\xEF\xBF\xBD"},
        {"", ""},
    };
    for (const auto& [written, read] : cases) EXPECT_EQ(Read(LayOut(written)), read) << written;
    world.TakeTroubles();    // the replacement character is not in the font
}

TEST(Text, TagsChangeTheLettersBetweenThem) {
    TestWorld world;
    const TextLayout layout = LayOut("<color=#FF0000>a<size=80%>b</color><shake><shake>c</size></shake>d<size=64>e");
    const auto& letters = layout.Letters();
    ASSERT_EQ(letters.size(), 5u);
    EXPECT_EQ(letters[1].color, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(letters[2].color);
    // 80% of 50 is 40, which lasts until the size is closed after c; d is back at 50, and e takes
    // 64 as it is written.
    const float sizes[] = {50, 40, 40, 50, 64};
    for (int i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(letters[std::size_t(i)].size, sizes[i]);
    // Shaking was opened twice and closed once, so it is still on for the last letter.
    EXPECT_TRUE(letters[4].isShaking);
    EXPECT_FALSE(letters[1].isShaking);
}

TEST(Text, LongLinesBreakWherePeopleWouldBreakThem) {
    TestWorld world;
    struct Case {
        const char* text;
        const char* fits;    // the line that sets the width
        const char* lines;
    };
    // A space stays at the end of its line. Chinese may break between letters, but ！ must not
    // begin a line and so pulls 货 down with it. Nate moves as a whole although Na would fit, and
    // only a word wider than the line is cut.
    const Case cases[] = {
        {"My friend is also stuck on this island...", "stuck on this island...",
         "My friend is also |stuck on this island..."},
        {"我们需要找到一种修复它的方法", "我们需要找到一", "我们需要找到一|种修复它的方法"},
        {"我在囤货！我去仓库", "我在囤货", "我在囤|货！我去|仓库"},
        {"我建议你帮助 Nate 建立", "我建议你帮助 Na", "我建议你帮助 |Nate 建立"},
        {"Unbelievable", "Unbel", "Unbel|ievab|le"},
        {"one two", "one two", "one two"},
    };
    for (const Case& each : cases) {
        // The width is measured from a sample laid out in the same font, so the expected breaks
        // need no numbers from the typeface.
        EXPECT_EQ(Read(LayOut(each.text, LayOut(each.fits).Size().x)), each.lines);
    }
    // A line takes at least one letter even where none fits; three letters therefore make three
    // lines.
    EXPECT_EQ(LayOut("abc", 0).Lines().size(), 3u);
}

TEST(Text, AsksItsLayoutForTheRoomItNeeds) {
    TestWorld world;
    world.Write("Bubble", Bubble);
    Text& text = Instantiate(Content::Load<Text>("Bubble"));
    text.SetText("Hello");
    const Vector2 hello = text.PreferredSize();
    EXPECT_NEAR(hello.x, 120, 15);
    EXPECT_FLOAT_EQ(hello.y, 60);
    text.SetText("Hello <size=100>Hello");
    EXPECT_GT(text.PreferredSize().x, 3 * hello.x);
    // The tallest letter sets the height of its line: 100 x 1.2 = 120.
    EXPECT_FLOAT_EQ(text.PreferredSize().y, 120);
    text.SetText("Hello, is there anybody on this island?");
    EXPECT_FLOAT_EQ(text.Wish(1).preferred, 180);    // three lines in the width of 400
    text.SetSize(25);
    // At half the size the same words need two lines of 25 x 1.2 = 30. Wish(1) is the height, and
    // it follows from the width of 400.
    EXPECT_FLOAT_EQ(text.Wish(1).preferred, 60);
}

TEST(Text, ShrinksToFitItsRectangle) {
    TestWorld world;
    world.Write("Label", R"({ "rect": ["center", 0, 0, 200, 60], "Text": { "size": 50, "minSize": 20, "wraps": false } })");
    Text& text = Instantiate(Content::Load<Text>("Label"));
    const auto width = [&] {
        // The limits start the wrong way round, so the first vertex sets them both.
        float left = Math::Infinity, right = -Math::Infinity;
        for (const PaintVertex& vertex : Painted(text)) {
            left = std::min(left, vertex.position.x);
            right = std::max(right, vertex.position.x);
        }
        return right - left;
    };
    text.SetText("A much longer label");
    // Quads may stand out a little past the letters, hence some play around the 200 of the
    // rectangle.
    EXPECT_LT(width(), 215);
    EXPECT_GT(width(), 180);
    text.SetText("12");
    EXPECT_GT(width(), 50);
    EXPECT_GT(text.PreferredSize().x, 40);    // still asks for its full size
}

TEST(Text, ShrinksBeforeItCutsAWord) {
    TestWorld world;
    // Two lines of 60 x 1.2 = 72 would fit into 160, so height gives no cause to shrink. Only the
    // wish to keep the word whole does.
    world.Write("Label", R"({ "rect": ["center", 0, 0, 200, 160], "Text": { "text": "Lighthouse", "size": 60, "minSize": 20 } })");
    float low = Math::Infinity, high = -Math::Infinity;
    for (const PaintVertex& vertex : Painted(Instantiate(Content::Load<Text>("Label")))) {
        low = std::min(low, vertex.position.y);
        high = std::max(high, vertex.position.y);
    }
    EXPECT_LT(high - low, 60) << "one line";
}

TEST(Text, TheTypewriterRevealsLetterByLetter) {
    TestWorld world;
    world.Write("Bubble", Bubble);
    auto& player = Instantiate(Content::Load<TextPlayer>("Bubble"));
    Text& text = *player.Get<Text>();
    const auto letters = [&] { return Painted(text).size() / 4; };

    player.SetText("<shake>Help!</shake> Somebody!");    // 14 letters and a space, 30 a second
    EXPECT_EQ(letters(), 0u);
    world.Run(0.2);
    EXPECT_NEAR(double(letters()), 6, 1);
    EXPECT_FALSE(player.AreAllLettersShown());

    player.SetEnabled(false);
    world.Run(1);
    EXPECT_FALSE(player.AreAllLettersShown());
    player.SetEnabled(true);
    // 0.2 s before the break and 0.4 s after it reveal 0.6 x 30 = 18, more than the 15 needed.
    // Starting again from nothing would reach only 12, so this also shows that the player resumes.
    world.Run(0.4);
    EXPECT_TRUE(player.AreAllLettersShown());
    EXPECT_EQ(letters(), 14u);

    player.SetText("Again");
    EXPECT_FALSE(player.AreAllLettersShown());
    EXPECT_EQ(letters(), 0u);
    player.ShowAll();
    EXPECT_TRUE(player.AreAllLettersShown());
    EXPECT_EQ(letters(), 5u);
}

TEST(Text, FadesAndTintsWithAllItsColours) {
    TestWorld world;
    world.Write("Label", R"({ "rect": ["center", 0, 0, 200, 60],
        "Text": { "text": "a<color=#FF8000>b", "color": "#FFFFFF", "outline": 4, "outlineColor": "#00FF00" } })");
    Text& text = Instantiate(Content::Load<Text>("Label"));
    text.SetAlpha(0.5f);
    text.SetTint({0.5f, 0.5f, 0.5f, 1});
    const auto vertices = Painted(text);
    // Two letters, each with an outline and a face, of four vertices. Both outlines come before
    // both faces, so no outline covers a neighbour's face.
    ASSERT_EQ(vertices.size(), 16u);    // outlines first
    // Tint and alpha halve every channel, also in the outline and in colours from tags: 255
    // becomes 128 and the 0x80 of the orange becomes 64.
    const Color8 expected[] = {{0, 128, 0, 128}, {0, 128, 0, 128}, {128, 128, 128, 128}, {128, 64, 0, 128}};
    for (std::size_t i = 0; i < 4; ++i) {
        const Color8 color = vertices[i * 4].color;
        EXPECT_EQ(std::tuple(color.r, color.g, color.b, color.a),
                  std::tuple(expected[i].r, expected[i].g, expected[i].b, expected[i].a));
    }
}

TEST(Text, ADamagedFontShowsFramesAndIsNamed) {
    TestWorld world;
    world.Write("Label", R"({ "rect": ["center", 0, 0, 200, 60], "Text": { "text": "Hi you" } })");
    std::filesystem::create_directories(world.DataFolder() + "/content/Fonts");
    // Has to be on disk before the text asks for its font. The stream is a temporary, so the file
    // is closed by the end of this line.
    std::ofstream(world.DataFolder() + "/content/Fonts/Cove.ttf") << "no font";
    Text& text = Instantiate(Content::Load<Text>("Label"));
    EXPECT_EQ(Painted(text).size() / 4, 5u);
    EXPECT_GT(text.PreferredSize().x, 0);
    world.Frame();
    const auto troubles = world.TakeTroubles();
    // Painting and measuring both met the bad font, yet it is reported once.
    ASSERT_EQ(troubles.size(), 1u);
    EXPECT_NE(troubles[0].find("Fonts/Cove.ttf"), std::string::npos) << troubles[0];
}

// Whatever stands in the game's texts is logged if the typeface lacks it.
TEST(Text, TheTypefaceHasEveryLetterOfTheGame) {
    TestWorld world;
    // Two steps up from a content file is the folder that holds Content, Scripts and Plugins.
    const std::filesystem::path house =
        std::filesystem::path(Content::FilePath("Palette.json")).parent_path().parent_path();
    std::string all =
        " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~►…";
    for (char32_t latin = 0xA1; latin < 0x100; ++latin) all += ToUtf8(latin);
    for (const char* folder : {"Content", "Scripts", "Plugins"}) {
        // Iterating over a folder that does not exist would throw.
        if (!std::filesystem::exists(house / folder)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(house / folder)) {
            const auto ending = entry.path().extension();
            if (ending != ".json" && ending != ".cpp" && ending != ".h") continue;
            std::ifstream file(entry.path());
            all.append(std::istreambuf_iterator<char>(file), {});
        }
    }
    // Line breaks and tabs are no letters to look up. Without the cast, bytes of UTF-8 letters
    // would be negative where char is signed, and would be erased as well.
    std::erase_if(all, [](char c) { return (unsigned char)(c) < ' '; });
    LayOut(all);
}

TEST(Text, WishesForLinesOfAboutTheSameLength) {
    TestScreen screen(R"("/Room": { "rect": ["center", 0, 0, 900, 600], "VerticalLayout": { "sizesWidth": true, "sizesHeight": true },
        "/Words": { "rect": ["center", 0, 0, 10, 10], "Text": { "size": 50, "widest": 700 } } })");
    auto& words = screen.Get<Text>("Room/Words");
    words.SetText("Hello there");
    screen.Frame();
    EXPECT_NEAR(words.Area().Width(), words.PreferredSize().x, 0.1f);
    words.SetText("My friend is also stuck on this island...");
    screen.Frame();
    const float whole = words.PreferredSize().x;
    EXPECT_GT(whole, 700);
    // The sentence is wider than 700 and needs two lines. They share it about evenly, instead of
    // one line of nearly 700 with a short rest below.
    EXPECT_NEAR(words.Area().Width(), whole / 2, 90);
    EXPECT_NEAR(words.Area().Height(), 2 * 60, 1);
}
