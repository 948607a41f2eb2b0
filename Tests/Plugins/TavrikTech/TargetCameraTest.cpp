/*
 * Drives the single TargetCamera through simulated frames and compares where its pivot and its two
 * cameras end up. A TestWorld comes first in each test, and frames run in between because
 * following, gliding and shaking take time. Teleports and changes of the window size are read back
 * with no frame in between.
 */
#include "Plugins/TavrikTech/Camera/TargetCamera.h"

#include "Engine/System/Screen.h"
#include "Tests/TestWorld.h"

namespace {

/// Moves in its own time of the frame.
class Runner : public Component {
    FIELDS(Component)

protected:
    // The step along x comes in Tick and the one along z in LateTick, so a rig that read the
    // position before LateTick would be 0.1 behind on z.
    void Tick() override { sceneObject().SetPosition(sceneObject().Position() + Vector3(0.1f, 0, 0)); }
    void LateTick() override { sceneObject().SetPosition(sceneObject().Position() + Vector3(0, 0, 0.1f)); }
};
COMPONENT(Runner)

Vector3 Pivot() { return TargetCamera::Instance().TargetTransform().Position(); }

}    // namespace

TEST(TargetCamera, LooksDownOnWhomItFollowsWithoutAFramesDelay) {
    TestWorld world;
    auto& rig = TargetCamera::Instance();
    world.Run(1);    // the first bob is over
    auto& runner = SceneObject::Create("Runner");
    runner.Add<Runner>();
    rig.SetTrackedTargetTransform(runner);
    rig.SetPositionSmoothTime(0);
    for (int i = 0; i < 5; ++i) {
        world.Frame();
        EXPECT_EQ(Pivot(), runner.Position());
    }
    const Vector3 onScreen = rig.MainCamera().ToScreen(runner.Position());
    EXPECT_NEAR(onScreen.x, float(Screen::Width()) / 2, 0.5f);
    EXPECT_NEAR(onScreen.z, 34, 0.01f);
    EXPECT_NEAR(rig.Pitch(), 48, 1e-3f);
    EXPECT_EQ(Camera::Main(), Ref<Camera>(rig.MainCamera()));
}

TEST(TargetCamera, GlidesToANewPlaceAndStaysWhereItsTargetVanished) {
    TestWorld world;
    auto& rig = TargetCamera::Instance();
    auto& boat = SceneObject::Create("Boat");
    rig.SetTrackedTargetTransform(boat);
    world.Run(1);
    boat.SetPosition({10, 0, 0});
    world.Run(0.1);
    EXPECT_GT(Pivot().x, 2);
    EXPECT_LT(Pivot().x, 9);
    world.Run(1);
    EXPECT_NEAR(Pivot().x, 10, 0.01f);

    Destroy(boat);
    world.Run(0.5);
    EXPECT_NEAR(Pivot().x, 10, 0.01f);
    // The bounds cut z from 20 to 5, at once.
    rig.SetScrollBounds(Bounds{{-5, -5, -5}, {5, 5, 5}});
    rig.Teleport({0, 0, 20});
    EXPECT_EQ(rig.CurrentPosition(), Vector3(0, 0, 5));
}

TEST(TargetCamera, ShakesForAWhileAndCannotBeProlonged) {
    TestWorld world;
    auto& rig = TargetCamera::Instance();
    world.Run(1);
    // Plays the given time and returns the largest distance of the pivot from height 0.
    const auto swing = [&](double seconds) {
        float largest = 0;
        for (double left = seconds; left > 0; left -= World::FrameTime) {
            world.Frame();
            largest = std::max(largest, std::abs(Pivot().y));
        }
        return largest;
    };
    EXPECT_EQ(swing(0.2), 0);
    rig.Shake(1, 2);
    EXPECT_NEAR(swing(0.5), 1, 0.05f);
    // The second shake brings the swing down to 0.05 but not its three seconds: after 0.5 + 0.4 +
    // 0.2 = 1.1 s the first one's single second is over, and so is all shaking.
    rig.Shake(3, 0.05f);
    EXPECT_NEAR(swing(0.4), 0.05f, 0.01f);
    world.Run(0.2);
    EXPECT_EQ(swing(0.5), 0);
}

TEST(TargetCamera, SeesMoreOnTallScreens) {
    TestWorld world;
    Screen::SetSize(900, 1950);
    auto& rig = TargetCamera::Instance();
    EXPECT_NEAR(rig.FOV(), 28, 1e-4f);
    // The factor is 1950 / 1600, the height compared with that of a 900 wide screen at 16:9.
    EXPECT_NEAR(rig.MainCamera().FieldOfView(), 28 * 1.21875f, 1e-3f);
    rig.SetFOV(20);
    EXPECT_NEAR(rig.UICamera().FieldOfView(), 20 * 1.21875f, 1e-3f);

    Screen::SetSize(900, 1600);    // the window has been resized
    EXPECT_NEAR(rig.MainCamera().FieldOfView(), 20, 1e-3f);
    Screen::SetSize(40, 3000);
    // Such a narrow strip would ask for far more, but the angle stops at twice the 20 that was
    // set.
    EXPECT_NEAR(rig.MainCamera().FieldOfView(), 40, 1e-3f);
    EXPECT_NEAR(rig.FOV(), 20, 1e-4f);
}
