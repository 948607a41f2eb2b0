/*
 * Plays camera shots in a running game and checks them on the rig beneath. GameCamera takes the
 * orders, to show a place, follow somebody or return to the player, and TargetCamera tells where
 * the view really is. Orders take time, so the game runs on between giving one and measuring.
 */
#include "Scripts/Game/Camera/GameCamera.h"

#include "Engine/Interface/Graphic.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

class Shots : public testing::Test {
protected:
    // The first second lets the camera settle on the player, so that the views noted at the start
    // of a test are the usual ones.
    Shots() { game.Run(1); }

    static TargetCamera& Rig() { return TargetCamera::Instance(); }
    static GameCamera& Camera() { return GameCamera::Instance(); }
    float FromPlayer() const {
        return glm::distance(Rig().CurrentPosition(), game.Game().Player()->Character()->sceneObject().Position());
    }

    TestGame game;
};

}    // namespace

TEST_F(Shots, SceneShowsAPlaceAndTheCameraComesBack) {
    const float pitch = Rig().Pitch(), distance = Rig().Distance(), smooth = Rig().PositionSmoothTime();
    EXPECT_LT(FromPlayer(), 1.5f);
    EXPECT_FALSE(Camera().ResetPlayerTracking().IsRunning()) << "it is there already";

    const Vector3 place(20, 0, -10);
    Camera().To(0.5f, place, {.Pitch = 26, .Distance = 30});
    game.Run(0.2);
    // The same order again after 0.2 s must not upset the move. Even if counted anew it ends at
    // 0.7 s, before the check at 0.8 s.
    Camera().To(0.5f, place, {.Pitch = 26, .Distance = 30});    // somebody else wants it too
    game.Run(0.6);
    EXPECT_LT(glm::distance(Rig().CurrentPosition(), place), 0.01f);
    EXPECT_NEAR(Rig().Pitch(), 26, 0.01f);
    EXPECT_NEAR(Rig().Distance(), 30, 0.01f);
    EXPECT_FALSE(Camera().IsTrackingPlayer());

    Camera().ResetPlayerTracking();
    game.Run(1);
    EXPECT_LT(FromPlayer(), 1.5f);
    EXPECT_NEAR(Rig().Pitch(), pitch, 0.01f);
    EXPECT_NEAR(Rig().Distance(), distance, 0.01f);
    // Compared exactly, unlike the angles and distances: the smoothing has to be the very value
    // from before.
    EXPECT_EQ(Rig().PositionSmoothTime(), smooth);
    EXPECT_TRUE(Camera().IsTrackingPlayer());
}

TEST_F(Shots, ATripEndsInTheUsualView) {
    const float pitch = Rig().Pitch();
    Camera().To(0.5f, Vector3(5, 0, 5), {.Pitch = 26});
    game.Run(1);
    // Nobody calls ResetPlayerTracking here; the trip itself has to restore the pitch.
    game.TravelTo("02");
    EXPECT_NEAR(Rig().Pitch(), pitch, 0.01f);
}

TEST_F(Shots, SceneFollowsSomebodyUntilHeGoes) {
    SceneObject& bird = SceneObject::Create("Bird");
    Camera().To(1, bird);
    for (int frame = 0; frame < 120; ++frame) {
        // Six units a second at 60 frames, so the camera may trail a little behind.
        bird.SetPosition({float(frame) / 10, 0, 5});
        game.Frame();
    }
    EXPECT_LT(glm::distance(Rig().CurrentPosition(), bird.Position()), 1.5f);
    DestroyNow(bird);
    // The bird is gone, but the rig still names a target position to go on from.
    const Vector3 last = Rig().TargetPosition();
    Camera().To(1, last);
    game.Run(1.1);
    EXPECT_LT(glm::distance(Rig().CurrentPosition(), last), 0.01f);
}

TEST_F(Shots, TheWayBackIsTheShorterTurn) {
    Camera().To(0.1f, Vector3(0), {.Yaw = 350});
    game.Run(0.2);
    Camera().ResetPlayerTracking();
    for (int frame = 0; frame < 29; ++frame) {
        game.Frame();
        // From 350 the short way leads up through 360; the long way down would leave this narrow
        // band at once.
        ASSERT_TRUE(Rig().Yaw() > 349 || Rig().Yaw() < 1) << Rig().Yaw();
    }
}

TEST_F(Shots, WhatAScreenPresentsStandsBetweenTheDimmedWorldAndTheInterface) {
    EXPECT_EQ(Camera().OverlayObjectsFade()->Color().a, 0) << "nothing is dimmed yet";
    SceneObject& shown = *Camera().OverlayObjectsTransform();
    const unsigned layer = 1u << shown.Layer();
    int order = 0;    // of the only camera that shows it
    // The fixture's own Camera() hides the class of that name, hence the leading colons.
    for (const ::Camera* camera : ::Camera::Shown()) {
        if (camera->Mask() & layer) order = camera->Order();
    }
    EXPECT_GT(order, Rig().MainCamera().Order());
    EXPECT_LT(order, Rig().UICamera().Order());
}
