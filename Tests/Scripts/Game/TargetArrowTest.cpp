/*
 * Follows one arrow through its life: hidden without a target, placed at once on the first,
 * gliding to the next, and hidden again when its target is destroyed or set to null.
 */
#include "Scripts/Game/TargetArrow.h"

#include "Tests/TestWorld.h"

namespace {

SceneObject& Place(const char* name, float x) {
    SceneObject& place = SceneObject::Create(name);
    place.SetPosition({x, 0, 0});
    return place;
}

TEST(TargetArrow, AppearsOnTheFirstTargetAndGlidesToTheNext) {
    TestWorld world;
    world.Write("Arrow", R"({
        "TargetArrow": { "_renderer": "/Shape", "_highlightColor": "#00FF00FF" },
        "/Shape": { "Model": { "shape": "Models/Arrow" } } })");
    auto& arrow = Instantiate(Content::Load<TargetArrow>("Arrow"));
    SceneObject &shop = Place("Shop", 5), &hall = Place("Town hall", 15);
    const auto x = [&arrow] { return arrow.sceneObject().Position().x; };
    EXPECT_FALSE(arrow.sceneObject().IsActive());

    arrow.SetTarget(shop);
    EXPECT_TRUE(arrow.sceneObject().IsActive());
    // No frame has run yet, so SetTarget itself puts a hidden arrow in place.
    EXPECT_EQ(x(), 5);
    world.Frame();
    arrow.SetTarget(hall);
    world.Frame();
    // The way leads from 5 to 15, and one frame covers less than half of it.
    EXPECT_GT(x(), 5);
    EXPECT_LT(x(), 10);
    world.Run(2.1);
    EXPECT_EQ(x(), 15);
    hall.SetPosition({16, 0, 0});
    world.Frame();
    EXPECT_NEAR(x(), 16, 0.01) << "by now it sticks to its target";

    EXPECT_FALSE(arrow.IsHighlighted());
    arrow.SetIsHighlighted(true);
    EXPECT_TRUE(arrow.IsHighlighted());

    Destroy(hall);
    world.Frames(2);
    EXPECT_FALSE(arrow.sceneObject().IsActive());
    arrow.SetTarget(shop);
    // The arrow was hidden in between, so it jumps to the shop instead of gliding back from 16.
    EXPECT_EQ(x(), 5);
    arrow.SetTarget(nullptr);
    EXPECT_FALSE(arrow.sceneObject().IsActive());
}

}    // namespace
