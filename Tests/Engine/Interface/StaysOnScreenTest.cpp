/*
 * Checks how words on a board in the world are shifted, narrowed or hidden to keep them readable
 * on the screen. The screen is 1000 pixels square and the camera's size of 5 spans 10 world units,
 * so one world unit is 100 pixels and a board scaled by 0.01 has one unit to the pixel. Tests move
 * the board, let the world run, and read the words' position, corners or alpha.
 */
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Lines.h"
#include "Tests/Engine/Interface/TestScreen.h"

TEST(StaysOnScreen, SlidesFromTheEdgesAndBack) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "rect": ["center", 0, 0, 0, 0], "Canvas": { "mode": "World" },
        "/Words": {
            "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": { "margin": [20, 30], "corner": 50 }, "CanvasGroup": {}
        },
        "/Line": { "LineRenderer": {} } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    Rect& words = *board.Find("Words")->Get<Rect>();
    const auto placeAt = [&](float x) {
        board.SetPosition({x, 0, 0});
        // Time for the words to arrive; a single frame might catch them on their way.
        world.Run(0.3);
        return words.AnchoredPosition().x;
    };
    EXPECT_NEAR(placeAt(0), 0, 0.1f);
    // The board is at 400, so the words would reach 400 + 200 = 600. The margin of 20 ends the
    // room at 480, hence 480 - 600 = -120.
    EXPECT_NEAR(placeAt(4), -120, 0.1f);    // 500 units from the middle to the edge
    EXPECT_NEAR(placeAt(-4), 120, 0.1f);
    EXPECT_EQ(words.Get<CanvasGroup>()->Alpha(), 1);
    // At -900 the words would need a shift of 620, but half their width less the corner, 200 - 50
    // = 150, is as far as they go.
    EXPECT_NEAR(placeAt(-9), 150, 0.1f);
    EXPECT_EQ(words.Get<CanvasGroup>()->Alpha(), 0) << "its tail is out of sight";
    EXPECT_EQ(board.GetInChildren<LineRenderer>()->Alpha(), 0);
    // Set while the words are still shifted, yet it counts as their new home: at 4 they need only
    // 70 more to reach -120, and at 0 they return to -50.
    words.SetAnchoredPosition({-50, 0});
    EXPECT_NEAR(placeAt(4), -120, 0.1f);
    EXPECT_NEAR(placeAt(0), -50, 0.1f);
}

TEST(StaysOnScreen, FindsRoomBesideTheEdgesOfTheHud) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "rect": ["center", 0, 0, 0, 0], "Canvas": { "mode": "World" },
        "/Words": { "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": { "margin": [20, 30] } } })");
    world.Write("HUD", R"({ "Canvas": {}, "CanvasGroup": {},
        "/Buttons": { "rect": ["left", 0, 0, 380, 200], "ScreenEdge": {} },
        "/Counters": { "rect": ["right", 0, 0, 280, 200], "ScreenEdge": {} } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    SceneObject& hud = Instantiate(Content::Load<SceneObject>("HUD"));
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    const Rect& words = *board.Find("Words")->Get<Rect>();
    const auto expectBetween = [&](float left, float right) {
        world.Run(1);
        const auto corners = words.WorldCorners();
        // Turns world units into pixels from the left edge; corner 0 is the lower left one and
        // corner 2 the upper right one.
        EXPECT_NEAR(corners[0].x * 100 + 500, left, 0.5f);
        EXPECT_NEAR(corners[2].x * 100 + 500, right, 0.5f);
    };
    // The buttons end at 380 and the counters begin at 1000 - 280 = 720. With 20 of margin on both
    // sides 300 remain for words 400 wide.
    expectBetween(400, 700);    // made smaller
    board.SetPosition({0, 3, 0});
    expectBetween(300, 700);    // above them
    board.SetPosition({0, 0, 0});
    // A HUD faded to nothing takes up no room, though its objects are still active.
    hud.Get<CanvasGroup>()->SetAlpha(0);
    expectBetween(300, 700);
}

TEST(StaysOnScreen, HidesBehindAButtonInTheMiddle) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "rect": ["center", 0, 0, 0, 0], "Canvas": { "mode": "World" },
        "/Words": { "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": {}, "CanvasGroup": {} } })");
    world.Write("HUD", R"({ "Canvas": {}, "/Build": { "rect": ["center", 0, 0, 300, 100], "ScreenEdge": {} } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    Instantiate(Content::Load<SceneObject>("HUD"));
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    // The button reaches up to pixel 550. At 0.6 the words begin at 510, 40 deep in it, and are
    // hidden; at 0.8 they begin at 530 and are shown. Alpha is compared exactly, so a half-faded
    // state fails.
    for (const auto& [height, alpha] : {std::pair(0.0f, 0), {0.6f, 0}, {0.8f, 1}, {1.1f, 1}}) {
        board.SetPosition({0, height, 0});
        world.Run(0.3);
        EXPECT_EQ(board.Find("Words")->Get<CanvasGroup>()->Alpha(), alpha) << height << ": never a ghost";
    }
}

TEST(StaysOnScreen, ComesBackWithoutAGhost) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "rect": ["center", 0, 0, 0, 0], "Canvas": { "mode": "World" },
        "/Words": { "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": {}, "CanvasGroup": {} } })");
    Camera& eye = *Instantiate(Content::Load<SceneObject>("Eye")).Get<Camera>();
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    const unsigned all = eye.Mask();
    world.Run(0.3);
    eye.SetMask(0);    // a screen takes the whole picture
    world.Run(0.3);
    eye.SetMask(all);
    board.SetPosition({0, 9, 0});
    // One frame only: the board is now far above the edge at 5, and a slow fade from the alpha it
    // had before would still show here.
    world.Frame();
    EXPECT_EQ(board.Find("Words")->Get<CanvasGroup>()->Alpha(), 0);
}

TEST(StaysOnScreen, IsWholeAsSoonAsItFacesTheCamera) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "turn": [0, 180, 0], "rect": ["center", 0, 0, 0, 0],
        "Canvas": { "mode": "World" },
        "/Words": { "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": {}, "CanvasGroup": {} } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    const CanvasGroup& words = *board.Find("Words")->Get<CanvasGroup>();
    world.Frame();
    EXPECT_EQ(words.Alpha(), 0) << "nobody sees it mirrored";
    // With no turn the board faces the camera, which looks along +z from -10. The single frame
    // after it leaves no time for fading in.
    board.SetRotation(Math::FromEuler({0, 0, 0}));
    world.Frame();
    EXPECT_EQ(words.Alpha(), 1);
}
