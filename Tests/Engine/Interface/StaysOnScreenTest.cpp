#include "Tests/Engine/Interface/TestScreen.h"

TEST(StaysOnScreen, SlidesFromTheEdgesAndBack) {
    TestWorld world;
    Screen::SetSize(1000, 1000);
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "size": 5 } })");
    world.Write("Board", R"({ "scale": 0.01, "rect": ["center", 0, 0, 0, 0], "Canvas": { "mode": "World" },
        "/Words": { "rect": ["center", 0, 0, 400, 100], "StaysOnScreen": { "margin": [20, 30], "corner": 50 }, "CanvasGroup": {} } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    SceneObject& board = Instantiate(Content::Load<SceneObject>("Board"));
    Rect& words = *board.Find("Words")->Get<Rect>();
    const auto placeAt = [&](float x) {
        board.SetPosition({x, 0, 0});
        world.Run(0.05);
        return words.AnchoredPosition().x;
    };
    EXPECT_NEAR(placeAt(0), 0, 0.1f);
    EXPECT_NEAR(placeAt(4), -120, 0.1f);    // 500 units from the middle to the edge
    EXPECT_NEAR(placeAt(-4), 120, 0.1f);
    EXPECT_EQ(words.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_NEAR(placeAt(-9), 150, 0.1f);
    EXPECT_EQ(words.Get<CanvasGroup>()->Alpha(), 0) << "its tail is out of sight";
    words.SetAnchoredPosition({-50, 0});
    EXPECT_NEAR(placeAt(4), -120, 0.1f);
    EXPECT_NEAR(placeAt(0), -50, 0.1f);
}
