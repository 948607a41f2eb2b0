/*
 * Puts small interfaces on screens of many shapes and checks how the canvas scales and how far its
 * elements stay from the edges. Phone sets the screen size and the safe area first and loads its
 * content afterwards, so the components meet the right screen when they start. The screen is then
 * resized under the living canvas, as a foldable phone does, and the components have to follow.
 * Expected edges are in pixels, counted from the bottom of the screen.
 */
#include "Engine/Interface/Text.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

class Phone : public TestWorld {
public:
    Phone(int width, int height, const std::string& parts, const Area& safeArea = {}) {
        Screen::SetSize(width, height, safeArea);
        // The parts follow a comma inside the root object, so they are plain entries without outer
        // braces.
        Write("Screen", R"({ "CanvasScaler": {}, "UICanvasScalerFix": {}, )" + parts + " }");
        canvas = Instantiate(Content::Load<SceneObject>("Screen"));
    }
    /// The lower and the upper edge, in pixels.
    Vector2 Edges(std::string_view path) const {
        // Corner 0 is the lower left one and corner 2 the upper right one.
        const auto corners = canvas->Find(path)->Get<Rect>()->WorldCorners();
        return {corners[0].y, corners[2].y};
    }

    Ref<SceneObject> canvas;
};

void ExpectNear(Vector2 found, Vector2 wanted, const std::string& what) {
    EXPECT_NEAR(found.x, wanted.x, 0.01f) << what;
    EXPECT_NEAR(found.y, wanted.y, 0.01f) << what;
}

}    // namespace

TEST(ScreenShape, TallPhonesKeepTheWidthAndOthersTheHeight) {
    struct Case {
        int width, height;
        float match;
    };
    // The turn lies between 1930 / 1080 = 1.787 and 1931 / 1080 = 1.788. A match of 1 follows the
    // height, 0 the width.
    for (const Case& c :
         {Case{1080, 1920, 1}, {1080, 1930, 1}, {1080, 1931, 0}, {1080, 2340, 0}, {1536, 2048, 1}, {1920, 1080, 1}}) {
        Phone phone(c.width, c.height, R"("/Empty": {})");
        EXPECT_EQ(phone.canvas->Get<CanvasScaler>()->Match(), c.match) << c.width << " x " << c.height;
        Screen::SetSize(1080, 2340);
        EXPECT_EQ(phone.canvas->Get<CanvasScaler>()->Match(), 0) << "it was unfolded";
    }

    // A scaler below the root canvas is left alone: its match stays at 0.5, and one trouble is
    // reported.
    Phone phone(1080, 2340,
                R"("/Inner": { "CanvasScaler": { "mode": "Expand", "match": 0.5 }, "UICanvasScalerFix": {} })");
    EXPECT_EQ(phone.canvas->Find("Inner")->Get<CanvasScaler>()->Match(), 0.5f);
    EXPECT_EQ(phone.TakeTroubles().size(), 1u);
}

TEST(ScreenShape, BarsAndButtonsKeepClearOfNotches) {
    const std::string parts = R"(
        "/Bar": { "rect": ["top", 0, 0, 100, 100], "UIScreenSafeLayout": {} },
        "/Button": { "rect": ["bottomLeft", 0, 0, 100, 100], "UIScreenSafeLayout": {} },
        "/Panel": { "rect": ["fill", 0, 0, 0, 0], "UIScreenSafeLayout": {} })";
    struct Case {
        const char* phone;
        int width, height;
        Area safe;
        float bottom, top;    // pixels kept clear
    };
    // A tall screen that reports no cut keeps 80 pixels clear at both ends. A width of 540 halves
    // that to 40, while 1440 stays at 80 instead of growing to 107. A real cut replaces the 80 at
    // its own end, even when it is smaller: safe from 40 to 2310 of 2340 gives 40 and 30. Half a
    // pixel counts as no cut, and a cut at the side moves nothing up or down.
    for (const Case& c :
         {Case{"an old phone", 1080, 1920, {}, 0, 0}, Case{"a tall one that tells nothing", 1080, 2340, {}, 80, 80},
          Case{"fewer pixels", 540, 1170, {}, 40, 40}, Case{"more pixels", 1440, 3120, {}, 80, 80},
          Case{"a notch", 1080, 2340, {{0, 0}, {1080, 2240}}, 80, 100},
          Case{"a small notch", 1080, 2340, {{0, 40}, {1080, 2310}}, 40, 30},
          Case{"next to nothing", 1080, 2340, {{0, 0}, {1080, 2339.5f}}, 80, 80},
          Case{"a notch at the side", 1080, 1920, {{90, 0}, {1080, 1920}}, 0, 0}}) {
        Phone phone(c.width, c.height, parts, c.safe);
        for (const char* then : {"", ", folded and unfolded"}) {
            const std::string what = std::string(c.phone) + then;
            // The bar and the button are 100 units high, which the canvas scale turns into pixels.
            const float size = 100 * phone.canvas->Get<Canvas>()->ScaleFactor(), height = float(c.height);
            ExpectNear(phone.Edges("Panel"), {c.bottom, height - c.top}, what);
            ExpectNear(phone.Edges("Bar"), {height - c.top - size, height - c.top}, what);
            ExpectNear(phone.Edges("Button"), {c.bottom, c.bottom + size}, what);
            // This shape has cuts of 30 and 20 pixels, which must leave no trace once the first
            // shape is back.
            Screen::SetSize(1536, 2400, {{0, 30}, {1536, 2380}});
            Screen::SetSize(c.width, c.height, c.safe);
        }
    }

    Phone phone(1080, 2340, R"("/Middle": { "rect": ["center", 0, 0, 100, 100], "UIScreenSafeLayout": {} })");
    // The middle is at 2340 / 2 = 1170, with 50 pixels on either side.
    ExpectNear(phone.Edges("Middle"), {1120, 1220}, "what is centred stays");
    EXPECT_EQ(phone.TakeTroubles(),
              (std::vector<std::string>{
                  "This element is centered, UIScreenSafeLayout component is useless here and should be removed"}));
}

TEST(ScreenShape, WhatIsClosedKeepsClearOfANewNotchToo) {
    Phone phone(1080, 2340, R"("/Room": { "rect": ["fill", 0, 0, 0, 0],
        "/Panel": { "rect": ["fill", 0, 0, 0, 0], "UIScreenSafeLayout": {} } })");
    phone.canvas->SetActive(false);
    // The size changes while the canvas is inactive, so the panel has to catch up when it is
    // opened again.
    Screen::SetSize(1536, 2400, {{0, 30}, {1536, 2380}});
    phone.canvas->SetActive(true);
    ExpectNear(phone.Edges("Room/Panel"), {30, 2380}, "unfolded while it was closed");
}

TEST(ScreenShape, ADimmingLayerCoversTheScreenFromAnywhere) {
    Phone phone(1080, 2340, R"("/Panel": { "rect": ["bottomRight", -30, 50, 400, 300], "scale": 2,
        "/Dim": { "rect": ["topLeft", 10, 20, 100, 100], "ExpandFullscreen": {} } })");
    // The layer has to make up for its parent's offset and scale of 2 to reach both opposite
    // corners of the screen.
    const auto corners = phone.canvas->Find("Panel/Dim")->Get<Rect>()->WorldCorners();
    EXPECT_NEAR(glm::distance(corners[0], Vector3(0)), 0, 0.01f);
    EXPECT_NEAR(glm::distance(corners[2], Vector3(1080, 2340, 0)), 0, 0.01f);
}
