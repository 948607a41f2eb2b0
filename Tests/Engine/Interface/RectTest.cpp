/*
 * Checks the arithmetic that turns rect descriptions, canvas scaling and moved objects into
 * corners on the screen. Each test sets the screen size before it instantiates its content, since
 * the expected numbers follow from that size. Results are read straight after instantiation or a
 * change, without running a frame, so rects have to be up to date whenever they are asked.
 */
#include "Engine/Interface/Rect.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"
#include "Tests/TestWorld.h"

namespace {

void ExpectNear(Vector2 a, Vector2 b, const std::string& what) {
    EXPECT_NEAR(a.x, b.x, 0.01f) << what;
    EXPECT_NEAR(a.y, b.y, 0.01f) << what;
}

}    // namespace

TEST(Rect, StandsWhereTheContentFileSays) {
    struct Case {
        std::string rect;
        Vector2 lowerLeft, upperRight;    // on a screen of 1080 x 1920
    };
    // On 1080 x 1920, "center" gives x = 540 - 50 = 490 and y = 960 - 25 = 935. "top" hangs from
    // the upper edge: 1920 - 260 = 1660, less the height of 420, is 1240. For "fill" the numbers
    // are margins in the order left, top, right, bottom, so the box ends at 1080 - 30 = 1050 and
    // 1920 - 20 = 1900.
    for (const Case& c : std::vector<Case>{{R"(["center", 0, 0, 100, 50])", {490, 935}, {590, 985}},
                                           {R"(["top", 0, -260, 640, 420])", {220, 1240}, {860, 1660}},
                                           {R"(["bottomRight", -32, 44, 132, 132])", {916, 44}, {1048, 176}},
                                           {R"(["fill", 10, 20, 30, 40])", {10, 40}, {1050, 1900}},
                                           {R"(["acrossTop", 10, -20, 30, 100])", {10, 1800}, {1050, 1900}},
                                           {R"(["left", 40, 0, 80, 80, 0, 0])", {40, 920}, {120, 1000}}}) {
        TestWorld world;
        Screen::SetSize(1080, 1920);
        world.Write("Screen", R"({ "Canvas": {}, "/Part": { "rect": )" + c.rect + R"(, "/Inner": { "rect": ["fill", 0, 0, 0, 0] } } })");
        const SceneObject& screen = Instantiate(Content::Load<SceneObject>("Screen"));
        // Inner fills Part with no margins, so it must have the same corners; this checks that a
        // nested rect is measured from its parent.
        for (const char* name : {"Part", "Part/Inner"}) {
            const auto corners = screen.Find(name)->Get<Rect>()->WorldCorners();
            ExpectNear(corners[0], c.lowerLeft, c.rect);
            ExpectNear(corners[2], c.upperRight, c.rect);
        }
    }
}

TEST(Canvas, CountsInTheUnitsOfItsReferenceOnEveryScreen) {
    struct Case {
        Vector2 screen;
        float match;
        Vector2 size;
    };
    // A match of 0 fits the width: 720 pixels count as 1080 units, so 1600 become 2400. A match of
    // 1 fits the height: 2048 count as 1920, so 1536 become 1440.
    for (const Case& c : {Case{{1080, 1920}, 0, {1080, 1920}}, Case{{720, 1600}, 0, {1080, 2400}},
                          Case{{1536, 2048}, 1, {1440, 1920}}}) {
        TestWorld world;
        Screen::SetSize(int(c.screen.x), int(c.screen.y));
        world.Write("Screen", R"({ "CanvasScaler": {}, "/Close": { "rect": ["bottomRight", 0, 0, 100, 100] } })");
        const SceneObject& screen = Instantiate(Content::Load<SceneObject>("Screen"));
        screen.Get<CanvasScaler>()->SetMatch(c.match);
        ExpectNear(screen.Get<Rect>()->Size(), c.size, "canvas");
        const Rect& close = *screen.Find("Close")->Get<Rect>();
        ExpectNear(close.WorldCorners()[3], {c.screen.x, 0}, "corner");
        // Corners are in pixels while sizes are in units: on the screen 720 wide, 100 units reach
        // up to 100 * 720 / 1080 = 66.7.
        EXPECT_NEAR(close.WorldCorners()[2].y, 100 * c.screen.x / c.size.x, 0.01f);
    }
}

TEST(Canvas, OnTheScreenIgnoresTheWorldAboveIt) {
    TestWorld world;
    Screen::SetSize(1080, 1920);
    world.Write("Pot", R"({ "at": [40, 0, 7], "turn": 90, "/Screen": { "Canvas": {} } })");
    const SceneObject& pot = Instantiate(Content::Load<SceneObject>("Pot"));
    // The pot's place and turn would shift this corner if the canvas took them over from its
    // parent.
    ExpectNear(pot.Find("Screen")->Get<Rect>()->WorldCorners()[2], {1080, 1920}, "upper right");
}

TEST(Rect, GoesWhereItsObjectIsMoved) {
    TestWorld world;
    Screen::SetSize(1080, 1920);
    world.Write("Screen", R"({ "Canvas": {}, "/Coin": { "rect": ["topLeft", 10, -10, 50, 50] } })");
    SceneObject& coin = *Instantiate(Content::Load<SceneObject>("Screen")).Find("Coin");
    coin.SetPosition({300, 400, 0});
    ExpectNear(coin.Position(), {300, 400}, "position");
    // The anchor is the upper left corner of the screen at (0, 1920), so a height of 400 becomes
    // -1520. Moving the object changes this offset and leaves the size alone.
    ExpectNear(coin.Get<Rect>()->AnchoredPosition(), {300, 400 - 1920}, "anchored position");
    ExpectNear(coin.Get<Rect>()->Size(), {50, 50}, "size");
}
