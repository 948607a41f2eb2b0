/*
 * Renders a large carpet behind a small masked window and reads single pixels back, to see that
 * the carpet shows inside the window's rectangle and nowhere else. The background is black, so a
 * bright pixel means carpet.
 */
#include "Engine/Graphics/Draw/Drawing.h"
#include "Engine/System/Window.h"
#include "Tests/TestWorld.h"

TEST(UIMask3D, ShowsModelsOnlyThroughItsWindow) {
    TestWorld world;
    Window window({100, 100, false});
    Drawing drawing;
    world.Write("Board", R"({
        "/Eye": { "Camera": { "isMain": true, "fieldOfView": 60, "clear": "Color", "background": "#000000FF" } },
        "/Window": { "at": [0, 0, 10], "rect": ["center", 1, 0, 2, 2], "Image": {}, "UIMask3D": {},
            "/Carpet": { "at": [-1, 0, 10], "turn": [-90, 0, 0], "MeshRenderer": {},
                         "RectangleShape": { "_length": 30, "_width": 30, "_meshRenderer": "." } } } })");
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    // The window is 2 by 2, so it now covers x from 0 to 2 and y from -1 to 1. The points below
    // lie just inside or just outside those edges.
    board.Find("Window")->SetPosition({1, 0, 10});
    const auto isSeen = [&](float x, float y) {
        world.Frame();
        drawing.Frame();
        const Texture picture = drawing.Picture();
        // At the distance of the window
        const float unit = 50 / (10 * std::tan(glm::radians(30.0f)));
        // With a half angle of 30 degrees, one unit at distance 10 is about 8.66 pixels, so x = 1
        // falls in column 58. Rows count downwards, hence the minus for y.
        const auto column = std::size_t(50 + x * unit), row = std::size_t(50 - y * unit);
        // Four bytes make a pixel; the first one is enough to tell carpet from black.
        return picture.pixels[(row * 100 + column) * 4] > 20;
    };
    EXPECT_TRUE(isSeen(1, 0));
    EXPECT_TRUE(isSeen(0.2f, 0.8f));
    EXPECT_FALSE(isSeen(-0.3f, 0));
    EXPECT_FALSE(isSeen(2.3f, 0));
    EXPECT_FALSE(isSeen(1, 1.3f));
    board.Find("Window")->SetPosition({-1, 0, 10});
    EXPECT_TRUE(isSeen(-1, 0)) << "it moves with its image";
    EXPECT_FALSE(isSeen(1, 0));
}
