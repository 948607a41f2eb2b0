/*
 * Drives a scrolling list and a pager with simulated fingers and checks where they come to rest
 * and which clicks get through. Each test builds its screen from JSON, sends touches through
 * TestScreen, whose calls run frames as they go, and then reads the position back as a fraction.
 * Vertically 1 is the upper end and 0 the lower, and screen y grows upwards, so pushing a finger
 * up lowers the number.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/ScrollView.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

/// A list 1000 high that shows 400 of it, with a button at its upper end.
std::string List(const std::string& fields = "") {
    // `fields` lands right behind the value of "content", so it has to begin with a comma. Of 1000
    // units 400 are shown, which leaves 600 to scroll: a drag of 60 is worth 0.1.
    return R"("/List": { "rect": ["center", 0, 0, 400, 400], "Image": {}, "Mask": {},
        "ScrollView": { "content": "/List/Content")" + fields + R"( },
        "/Content": { "rect": ["acrossTop", 0, 0, 0, 1000],
            "/Row": { "rect": ["top", 0, 0, 400, 200], "Image": {}, "Button": {} } } })";
}

}    // namespace

TEST(ScrollView, FollowsAFingerAndTakesItFromItsButtons) {
    TestScreen screen(List(R"(, "inertia": false)"));
    auto& list = screen.Get<ScrollView>("List");
    int clicks = 0;
    screen.Get<Button>("List/Content/Row").clicked.Add(&list, [&] { ++clicks; });
    EXPECT_FLOAT_EQ(list.VerticalPosition(), 1);

    // Taken before anything scrolls. The drag carries the row away from this place, so the list
    // must be set back to 1 before the tap below can meet it.
    const Vector2 row = screen.Middle("List/Content/Row");
    screen.Press(row);
    screen.Move(row, row + Vector2(40, 330));
    // The first little way only tells a drag from a tap.
    EXPECT_NEAR(list.VerticalPosition(), 1 - 300 / 600.0f, 0.06f);
    EXPECT_FLOAT_EQ(list.Content()->OffsetMax().x, 0) << "sideways it stays";
    screen.Release(row + Vector2(40, 330));
    EXPECT_EQ(clicks, 0);

    list.SetVerticalPosition(1);
    screen.Tap(row);
    EXPECT_EQ(clicks, 1);
    screen.Tap({540, 960 + 300});
    EXPECT_EQ(clicks, 1) << "what is cut off cannot be touched";
}

TEST(ScrollView, CanOpenAtItsEndWithRowsThatAreNew) {
    TestScreen screen(R"("/List": { "rect": ["center", 0, 0, 400, 400], "active": false, "ScrollView": { "content": "/List/Content" },
        "/Content": { "rect": ["acrossTop", 0, 0, 0, 100, 0.5, 1], "VerticalLayout": {}, "SizeFitter": {},
            "/Row": { "rect": ["top", 0, 0, 400, 300] } } })");
    // Three copies and the row itself make 4 x 300 = 1200, though the content is written as only
    // 100 high, less than the 400 on show.
    for (int i = 0; i < 3; ++i) Instantiate(screen["List/Content/Row"], &screen["List/Content"]);
    screen["List"].SetActive(true);
    // Asked for before a frame has run with the new rows. The wish for the lower end must outlast
    // the growth of the content.
    screen.Get<ScrollView>("List").SetVerticalPosition(0);
    screen.Frames(2);
    EXPECT_NEAR(screen.Get<ScrollView>("List").VerticalPosition(), 0, 0.001f);
}

TEST(ScrollView, GoesOnAfterAFlickAndStopsUnderAFinger) {
    TestScreen screen(List());
    auto& list = screen.Get<ScrollView>("List");
    int clicks = 0;
    screen.Get<Button>("List/Content/Row").clicked.Add(&list, [&] { ++clicks; });

    const Vector2 start{540, 900};
    screen.Press(start);
    screen.Move(start, start + Vector2(0, 120), 5);
    screen.Release(start + Vector2(0, 120));
    // Release has already run one frame, so this is a position within the glide. Five more frames
    // must add over 0.02 x 600 = 12 units.
    const float released = list.VerticalPosition();
    screen.Frames(5);
    const float later = list.VerticalPosition();
    EXPECT_LT(later, released - 0.02f);

    screen.Press(start);
    EXPECT_EQ(list.Velocity(), Vector2(0));
    const float stopped = list.VerticalPosition();
    screen.Release(start);
    screen.Run(0.5);
    EXPECT_FLOAT_EQ(list.VerticalPosition(), stopped);
    EXPECT_EQ(clicks, 0) << "the tap only stopped it";
}

TEST(ScrollView, EdgesHoldAsTheyAreSaidTo) {
    struct Case {
        std::string movement;
        float pulled, released;
    };
    for (const Case& c : {Case{"Elastic", 1.2f, 1}, Case{"Clamped", 1, 1}, Case{"Free", 1.5f, 1.5f}}) {
        TestScreen screen(List(R"(, "inertia": false, "movement": ")" + c.movement + "\""));
        auto& list = screen.Get<ScrollView>("List");
        const Vector2 start{540, 960};
        screen.Press(start);
        // Pulls down past the upper edge. Free follows for about 300 of the 330, 300 / 600 = 0.5
        // beyond 1, while Elastic yields only some 120. Inertia is off, so what happens after the
        // release is the edge's doing alone.
        screen.Move(start, start - Vector2(0, 330), 11);
        EXPECT_NEAR(list.VerticalPosition(), c.pulled, 0.08f) << c.movement;
        screen.Release(start - Vector2(0, 330));
        screen.Run(1);
        EXPECT_NEAR(list.VerticalPosition(), c.released, 0.06f) << c.movement;
    }
}

TEST(PageView, TurnsPagesBySwipes) {
    TestScreen screen(R"("/Help": { "rect": ["center", 0, 0, 800, 800], "Image": {},
        "PageView": { "content": "/Help/Pages", "horizontal": true, "vertical": false, "pagination": "/Dots" },
        "/Pages": { "rect": ["left", 0, 0, 2400, 800],
            "/Page": [{ "rect": ["left", 0, 0, 800, 800] }, { "rect": ["left", 800, 0, 800, 800] },
                      { "rect": ["left", 1600, 0, 800, 800] }] } },
        "/Dots": { "rect": ["bottom", 0, 0, 300, 100], "/Dot": [{ "Toggle": {} }, { "Toggle": {} }, { "Toggle": {} }] })");
    auto& help = screen.Get<PageView>("Help");
    std::vector<int> told;
    help.pageChanged.Add(&help, [&](int page) { told.push_back(page); });
    const auto swipe = [&](float way) {
        const Vector2 start = screen.Middle("Help");
        screen.Press(start);
        screen.Move(start, start + Vector2(way, 0), 4);
        screen.Release(start + Vector2(way, 0));
        screen.Run(1);
    };

    swipe(-200);
    EXPECT_EQ(help.Page(), 1);
    // Three pages of 800 leave 2400 - 800 = 1600 to scroll, so the second page stands at 800 /
    // 1600 = 0.5.
    EXPECT_NEAR(help.HorizontalPosition(), 0.5f, 0.001f);
    EXPECT_TRUE(screen["Dots"].Children()[1]->Get<Toggle>()->IsOn());
    EXPECT_FALSE(screen["Dots"].Children()[0]->Get<Toggle>()->IsOn());
    help.GoToPage(2);
    swipe(-200);
    EXPECT_EQ(help.Page(), 2) << "there is no fourth";
    swipe(300);
    // The swipe beyond the last page changes nothing and so is not told.
    EXPECT_EQ(told, (std::vector{1, 2, 1}));
}
