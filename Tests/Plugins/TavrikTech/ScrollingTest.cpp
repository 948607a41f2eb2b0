/*
 * Drives scroll views with simulated fingers and a mouse wheel and checks the zoom, the position
 * and what lies under a point. MapTest keeps one map on one screen, and its helpers press, move
 * and release touches by number, so a finger needs the same number from press to release. Places
 * on the map are compared in the map's own units, which lets them be followed across changes of
 * zoom. The list tests at the end build their own screens and read the vertical position, where 1
 * is the top and 0 the bottom.
 */
#include "Plugins/TavrikTech/UI/ZoomableScrollRect.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

/// A map of 2000 units behind a window of 800, in the middle of the screen.
class MapTest : public testing::Test {
protected:
    float Zoom() const { return view.Content()->sceneObject().LocalScale().x; }
    /// What of the map lies under a place of the screen.
    Vector2 Under(Vector2 place) const {
        const Rect& map = *view.Content();
        // Measured from the corner of the map and not from its pivot, because zooming moves the
        // pivot.
        return Vector2(map.sceneObject().ToLocal(Vector3(place, 0))) - map.Local().min;
    }
    /// Both fingers go outwards or inwards from here to there.
    void Pinch(float from, float to) {
        Down(from);
        Spread(from, to);
        Up(to);
    }
    void Down(float from) {
        screen.Press(Middle - Vector2(from / 2, 0), 0);
        screen.Press(Middle + Vector2(from / 2, 0), 1);
    }
    void Spread(float from, float to) {
        // Twenty even steps: from 200 to 300 the first distance is 205, so each finger is 102.5
        // from the middle. Both fingers move before the frame runs, so the view does not see one
        // of them without the other.
        for (int i = 1; i <= 20; ++i) {
            const Vector2 half((from + (to - from) * float(i) / 20) / 2, 0);
            Touches::Move(0, Middle - half);
            Touches::Move(1, Middle + half);
            screen.Frame();
        }
    }
    void Up(float to) {
        screen.Release(Middle - Vector2(to / 2, 0), 0);
        screen.Release(Middle + Vector2(to / 2, 0), 1);
    }

    static constexpr Vector2 Middle{540, 960};
    TestScreen screen{R"("/Map": { "rect": ["center", 0, 0, 800, 800], "Image": {}, "Mask": {},
        "ZoomableScrollRect": { "content": "/Map/Sea", "horizontal": true, "inertia": false, "movement": "Free",
                                "_zoomMin": 0.5, "_zoomMax": 3 },
        "/Sea": { "rect": ["topLeft", 0, 0, 2000, 2000] } })"};
    // Refers into the screen, so it has to be declared after it.
    ZoomableScrollRect& view = screen.Get<ZoomableScrollRect>("Map");
};

}    // namespace

TEST_F(MapTest, GrowsUnderTwoFingersAndKeepsToItsBounds) {
    Down(200);
    Spread(200, 300);
    // Measured with the pinch already under way, so its first stretch does not count. From here on
    // 450 / 300 = 1.5 is the whole change.
    const float before = Zoom();
    const Vector2 island = Under(Middle + Vector2(150, 0));
    Spread(300, 450);
    EXPECT_LT(glm::distance(Under(Middle + Vector2(225, 0)), island), 1) << "it stays under the finger";
    EXPECT_NEAR(Zoom(), 1.5f * before, 0.001f);
    Spread(450, 300);
    EXPECT_NEAR(Zoom(), before, 0.001f);
    Up(300);
    // Seven times the distance asks for more than 3, so the zoom ends exactly at the upper bound.
    Pinch(100, 700);
    EXPECT_EQ(Zoom(), 3);
    // From 3 this asks for 3 * 50 / 700 = 0.21, which is below the lower bound of 0.5. The second
    // pinch starts at that bound and has to stay there.
    Pinch(700, 50);
    Pinch(700, 50);
    EXPECT_EQ(Zoom(), 0.5f);
    view.SetZoomMin(1);
    screen.Frame();
    EXPECT_EQ(Zoom(), 0.5f) << "new bounds wait for the next zoom";
    // The fingers close in, yet the zoom rises from 0.5 to 1, because the new bound is applied to
    // whatever the next pinch asks for.
    Pinch(300, 200);
    EXPECT_EQ(Zoom(), 1);
}

TEST_F(MapTest, DoesNotJumpWhenFingersComeAndGo) {
    const auto expectStill = [&](const char* what, auto change) {
        const Vector2 before = Under(Middle);
        change();
        EXPECT_LT(glm::distance(Under(Middle), before), 15) << what;
    };
    screen.Press(Middle, 0);
    screen.Move(Middle, Middle + Vector2(-200, 0), 10, 0);
    screen.Press(Middle + Vector2(200, 0), 1);
    // The point between the fingers moves by 6 and 12.5, about 13.9 in all, so a limit of 15
    // leaves room for that but not for a jump.
    expectStill("a second finger", [&] { screen.Move(Middle + Vector2(200, 0), Middle + Vector2(212, 25), 1, 1); });
    EXPECT_GT(view.Content()->Pivot().x, 0) << "it zooms about the place between the fingers";
    screen.Move(Middle + Vector2(212, 25), Middle + Vector2(300, 0), 10, 1);
    expectStill("lifting it", [&] { screen.Release(Middle + Vector2(300, 0), 1); });
    const float zoom = Zoom();

    // The first finger goes on alone.
    expectStill("taking over", [&] { screen.Move(Middle - Vector2(200, 0), Middle - Vector2(199, 0), 1, 0); });
    const Vector2 before = Under(Middle);
    screen.Move(Middle - Vector2(199, 0), Middle - Vector2(99, 0), 5, 0);
    // The finger goes 100 pixels to the right, which is 100 / zoom units of the map, so the place
    // under the middle goes as far to the left.
    EXPECT_NEAR(before.x - Under(Middle).x, 100 / zoom, 1);
    EXPECT_EQ(Zoom(), zoom);
}

TEST_F(MapTest, ForgetsFingersThatWereDownWhenItWasClosed) {
    Down(200);
    Spread(200, 300);
    // Fingers 0 and 1 are still down here and are lifted only at the end, so the view gets no
    // release while it is closed.
    screen["Map"].SetActive(false);
    screen.Frame();
    screen["Map"].SetActive(true);
    const float zoom = Zoom();
    screen.Press(Middle + Vector2(0, 100), 2);
    screen.Move(Middle + Vector2(0, 100), Middle + Vector2(0, 300), 10, 2);
    EXPECT_EQ(Zoom(), zoom) << "a single finger does not pinch";
    Up(300);
    EXPECT_EQ(Zoom(), zoom);
}

TEST_F(MapTest, ZoomsWithTheMouseWheel) {
    const auto turn = [&](float notches) {
        Touches::TurnWheel(notches);
        screen.Frames(2);
        return Zoom();
    };
    // One notch changes the zoom by a tenth of its value: 1 * 1.1 = 1.1, then 1.1 * 0.9 = 0.99, so
    // a notch back does not quite undo a notch forward. Thirty at once end at the bound of 3.
    EXPECT_FLOAT_EQ(turn(1), 1.1f);
    EXPECT_FLOAT_EQ(turn(-1), 0.99f);
    EXPECT_FLOAT_EQ(turn(30), 3);
}

TEST(UIClampScrolling, StopsAtItsEdgesOnly) {
    // The names carry their own quotes because they are pasted into the content. The 6 goes in as
    // a bare number and is expected to hold both ends.
    for (const std::string clamp : {"\"None\"", "\"Top\"", "\"Bottom\"", "\"All\"", "6"}) {
        TestScreen screen(
            R"("/List": { "rect": ["center", 0, 0, 400, 400], "Image": {}, "ScrollView": { "content": "/List/Content" },
            "UIClampScrolling": { "_clamp": )" +
            clamp + R"( }, "/Content": { "rect": ["acrossTop", 0, 0, 0, 1000] } })");
        auto& list = screen.Get<ScrollView>("List");
        const Vector2 place{540, 960};
        const auto pull = [&](float way) {
            screen.Press(place);
            screen.Move(place, place + Vector2(0, way), 8);
            // Read while the finger still holds the list, since it can spring back once released.
            // The second that follows lets it settle before the next pull.
            const float position = list.VerticalPosition();
            screen.Release(place + Vector2(0, way));
            screen.Run(1);
            return position;
        };
        const bool top = clamp != "\"None\"" && clamp != "\"Bottom\"",
                   bottom = clamp != "\"None\"" && clamp != "\"Top\"";
        // Pulling down at the top goes past 1 unless that end is clamped, and further on pulling
        // up at the bottom goes below 0 in the same way.
        EXPECT_EQ(pull(-300) > 1.001f, !top) << clamp;
        list.SetVerticalPosition(0);
        screen.Frame();
        EXPECT_EQ(pull(300) < -0.001f, !bottom) << clamp;
    }
}

TEST(ResetScrollRectOnEnable, ShowsAListFromWhereItFirstStood) {
    TestScreen screen(R"("/List": { "rect": ["center", 0, 0, 400, 400], "ScrollView": { "content": "/List/Content" },
        "ResetScrollRectOnEnable": {}, "/Content": { "rect": ["acrossTop", 0, 0, 0, 1000] } })");
    auto& list = screen.Get<ScrollView>("List");
    list.SetVerticalPosition(0.2f);
    screen.Frames(2);
    EXPECT_FLOAT_EQ(list.VerticalPosition(), 0.2f);
    screen["List"].SetActive(false);
    screen["List"].SetActive(true);
    // No frame runs in between: enabling the object is enough to put the list back to the top.
    EXPECT_FLOAT_EQ(list.VerticalPosition(), 1);
}
