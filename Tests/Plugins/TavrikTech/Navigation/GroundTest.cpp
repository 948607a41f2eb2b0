/*
 * Puts riders on moving platforms and belts and checks that they are carried while they stand
 * there and released once they walk off, are warped away, hidden or destroyed. A rider needs a
 * GroundBehaviourDetector besides its navigator, which PutRider adds. The tests begin by letting
 * the world run briefly, so that the ground notices its rider.
 */
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Navigation/Ground/ConveyorBeltGround.h"
#include "Plugins/TavrikTech/Navigation/Ground/PlatformGround.h"
#include "Tests/Plugins/TavrikTech/Navigation/Island.h"
#include "Tests/TestWorld.h"

namespace {

CharacterControllerNavigator& PutRider(Vector3 feet) {
    auto& navigator = PutNavigator(feet);
    navigator.sceneObject().Add<GroundBehaviourDetector>();
    return navigator;
}

}    // namespace

TEST(Ground, RidersStayOnAMovingPlatform) {
    TestWorld world;
    Island island;
    // Centre 2 plus half the height of 1 puts the top at 2.5, where the rider's feet start. Its
    // offset from the centre is therefore (1, 0.5, 1).
    SceneObject& object = island.Box("Terrain.Ground", {0, 2, 0}, {4, 1, 4});
    const auto& platform = object.Add<PlatformGround>();
    auto& rider = PutRider({1, 2.5f, 1});
    world.Run(0.2);
    EXPECT_TRUE(platform.HasCharacter());

    MoveTo(object, {8, 7, -6}, 2);
    for (int frame = 0; frame < 150; ++frame) {
        world.Frame();
        // Checked in each frame and not just at the end, so that lagging behind during the ride
        // counts as a failure too.
        ASSERT_LT(glm::distance(rider.Position() - object.Position(), Vector3(1, 0.5f, 1)), 0.01f) << frame;
    }
    // The goal lies far below and is reached without a path, so the rider simply walks over the
    // edge.
    rider.MoveTo({0, 0, -6}, false);
    world.Run(4);
    EXPECT_NEAR(rider.Position().y, 0, 0.01f) << "it fell off the edge";
    EXPECT_FALSE(platform.HasCharacter());
}

TEST(Ground, APlatformDoesNotDragThoseAlongWhoArePutElsewhere) {
    TestWorld world;
    Island island;
    SceneObject& object = island.Box("Terrain.Ground", {0, 8, 0}, {4, 1, 4});
    object.Add<PlatformGround>();
    auto& rider = PutRider({1, 8.5f, 1});
    world.Run(0.2);
    MoveTo(object, {0, 2, 0}, 0.5f);
    world.Run(0.2);
    // The warp comes while the platform is still sinking, 0.2 s into a move of 0.5 s.
    rider.WarpTo({8, 0, 0}, Math::Unturned, false);
    world.Run(1);
    EXPECT_NEAR(rider.Position().y, 0, 0.01f);
}

TEST(Ground, APlatformForgetsThoseWhoAreTakenAway) {
    TestWorld world;
    Island island;
    const auto& platform = island.Box("Terrain.Ground", {0, 2, 0}, {4, 1, 4}).Add<PlatformGround>();
    auto& hidden = PutRider({1, 2.5f, 1});
    auto& removed = PutRider({-1, 2.5f, 1});
    world.Run(0.2);
    hidden.sceneObject().SetActive(false);
    Destroy(removed.sceneObject());
    world.Run(0.2);
    EXPECT_FALSE(platform.HasCharacter());
    // A hidden rider has to have its gravity on, or it would hang in the air when shown again.
    EXPECT_TRUE(hidden.UseGravity());
}

TEST(Ground, BeltsPushTheirWayUntilOneStepsOff) {
    TestWorld world;
    Island island;
    SceneObject& belt = island.Box("Terrain.Ground", {0, 0, 0}, {4, 0.1f, 4});
    // The turn points the belt's forward direction along x. One second then moves the rider by one
    // unit.
    belt.SetLocalEuler({0, 90, 0});
    belt.Add<ConveyorBeltGround>();
    auto& rider = PutRider({0, 0.05f, 0});
    world.Run(1);
    EXPECT_NEAR(rider.Position().x, 1, 0.05f);
    world.Run(4);
    // Another four seconds at that pace would lead to 5, but the belt ends at x = 2 and the rider
    // comes to rest just past it.
    EXPECT_NEAR(rider.Position().x, 2.3f, 0.4f);
    EXPECT_LT(rider.ActualSpeed(), 0.001f);
}
