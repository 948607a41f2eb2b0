/*
 * Checks where layouts and size fitters place their children. Tests describe a small interface in
 * JSON, let TestScreen build it and compare positions and sizes, mostly as text from Table. Later
 * changes to children are followed by a frame, since that is when the layout is expected to answer
 * them.
 */
#include "Engine/Interface/Layout.h"

#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/ShownCanvases.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

/// "left,bottom width x height" of all active children, seen from the parent's lower left corner.
std::string Table(const SceneObject& parent) {
    std::string table;
    // Corner 0 is the lower left and corner 2 the upper right, so y counts upwards and a child at
    // the top of a parent 200 high has a large y.
    const Vector2 origin = parent.Get<Rect>()->WorldCorners()[0];
    for (const SceneObject* child : parent.Children()) {
        if (!child->IsActive()) continue;
        const auto corners = child->Get<Rect>()->WorldCorners();
        const auto whole = [](float value) { return std::to_string(std::lround(value)); };
        table += (table.empty() ? "" : " | ") + whole(corners[0].x - origin.x) + "," + whole(corners[0].y - origin.y) +
                 " " + whole(corners[2].x - corners[0].x) + "x" + whole(corners[2].y - corners[0].y);
    }
    return table;
}

const std::string ThreeBoxes = R"("/Box": [{ "rect": ["center", 0, 0, 50, 20] }, { "rect": ["center", 0, 0, 70, 40] },
                                           { "rect": ["center", 0, 0, 30, 30] }])";

}    // namespace

TEST(Layout, ArrangesItsChildren) {
    struct Case {
        std::string layout, table;
    };
    // The boxes are 150 wide and 90 high together. In the second case, spacing makes 170 and the
    // right padding is 7, so the row starts at 300 - 7 - 170 = 123; paddings of 6 above and 8
    // below move its middle from 100 to 101. In the grid, a third cell would need 400 of the 300
    // units, so it wraps to y = 140 - 10 - 60 = 70.
    for (const Case& c : std::vector<Case>{
             {R"("HorizontalLayout": {})", "0,180 50x20 | 50,160 70x40 | 120,170 30x30"},
             {R"("HorizontalLayout": { "spacing": 10, "padding": [5, 6, 7, 8], "align": "MiddleRight" })",
              "123,91 50x20 | 183,81 70x40 | 263,86 30x30"},
             {R"("VerticalLayout": { "spacing": 10, "align": "Middle" })",
              "125,135 50x20 | 115,85 70x40 | 135,45 30x30"},
             {R"("VerticalLayout": { "sizesWidth": true, "sharesWidth": true })",
              "0,180 300x20 | 0,140 300x40 | 0,110 300x30"},
             {R"("HorizontalLayout": { "sizesWidth": true, "sharesWidth": true })",
              "0,180 100x20 | 100,160 100x40 | 200,170 100x30"},
             {R"("GridLayout": { "cellSize": [120, 60], "spacing": [20, 10] })",
              "0,140 120x60 | 140,140 120x60 | 0,70 120x60"}}) {
        TestScreen screen(R"("/Row": { "rect": ["center", 0, 0, 300, 200], )" + c.layout + ", " + ThreeBoxes + " }");
        EXPECT_EQ(Table(screen["Row"]), c.table) << c.layout;
    }
}

TEST(Layout, MovesOnlyWhenSomethingHasChanged) {
    TestScreen screen(R"("/Row": { "rect": ["center", 0, 0, 300, 200], "HorizontalLayout": {}, )" + ThreeBoxes + " }");
    const SceneObject& row = screen["Row"];
    SceneObject& first = *row.Children()[0];
    const Ref<Rect> rect = first.Get<Rect>();

    // The layout would put this child at 0. It must not pull it back while no size, order or
    // activity among the children has changed.
    MoveAnchoredAxisTo(rect, 0, 200, 0.1f);
    screen.Run(0.2);
    EXPECT_FLOAT_EQ(rect->AnchoredPosition().x, 200) << "a tween moves it meanwhile";

    first.SetActive(false);
    screen.Frame();
    EXPECT_EQ(Table(row), "0,160 70x40 | 70,170 30x30");
    first.SetActive(true);
    first.SetSiblingIndex(2);
    screen.Frame();
    EXPECT_EQ(Table(row), "0,160 70x40 | 70,170 30x30 | 100,180 50x20");
}

TEST(Layout, HasNoRoomForWhatIsDestroyed) {
    TestScreen screen(R"("/Row": { "rect": ["center", 0, 0, 300, 200], "HorizontalLayout": {},
        "/Old": { "rect": ["center", 0, 0, 50, 20], "Image": {} }, "/New": { "rect": ["center", 0, 0, 70, 40], "Image": {} } })");
    const Ref<SceneObject> old = screen["Row/Old"];
    const Rect& next = screen.Get<Rect>("Row/New");
    int pictures = 0;
    // Runs inside the frame that follows Destroy, when the old object's reference still holds but
    // its room and its picture must already be gone. The function captures locals that die before
    // the screen does, so it is cleared after the frame.
    screen->draw = [&] {
        EXPECT_TRUE(old) << "still this frame";
        EXPECT_EQ(next.OffsetMin().x, 0);
        const auto canvases = FindShownCanvases();
        for (const ShownGraphic& each : canvases.front().graphics) pictures += each.alpha > 0;
    };
    Destroy(old);
    screen.Frame();
    screen->draw = nullptr;
    EXPECT_EQ(pictures, 1);
}

TEST(Layout, FitsAPanelToItsContent) {
    TestScreen screen(R"("/Popup": { "rect": ["center", 0, 0, 10, 10], "SizeFitter": { "width": true },
        "VerticalLayout": { "spacing": 10, "padding": [20, 20, 20, 20] },
        "/Row": { "rect": ["center", 0, 0, 10, 10], "SizeFitter": { "width": true }, "HorizontalLayout": {}, )" +
                      ThreeBoxes + R"( }, "/Line": { "rect": ["center", 0, 0, 100, 6] } })");
    // The row must be fitted before the popup, or its written width of 10 would count. Width is 20
    // + 150 + 20 = 190, from the wider child, and height is 20 + 40 + 10 + 6 + 20 = 96.
    EXPECT_EQ(screen.Get<Rect>("Popup").Size(), Vector2(190, 96));
    EXPECT_EQ(Table(screen["Popup"]), "20,36 150x40 | 20,20 100x6");
}
