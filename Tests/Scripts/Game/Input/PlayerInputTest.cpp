/*
 * Tests how the joystick's push becomes a direction in the world, and that it moves nobody while a
 * scene plays. The first test sets camera and thumb by hand and reads the direction at once; the
 * second lets the game run and watches Kit's body.
 */
#include "Scripts/Game/Input/PlayerInput.h"

#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

void ExpectNear(Vector3 a, Vector3 b) { EXPECT_LT(glm::distance(a, b), 0.001f) << a.x << ", " << a.z; }

TEST(PlayerInput, LeadsAwayFromTheCamera) {
    TestGame game;
    PlayerInput& joystick = *game.Game().Player()->Get<PlayerInput>();
    // A camera turned by 90 makes a push upwards lead along x. A push of {3, 4} has length 5 and
    // is cut to length 1, while 0.32 keeps its length and 0.3 counts as no push.
    const struct {
        float yaw;
        Vector2 thumb;
        Vector3 way;
    } pushes[] = {{0, {0, 1}, {0, 0, 1}},
                  {90, {0, 1}, {1, 0, 0}},
                  {90, {1, 0}, {0, 0, -1}},
                  {0, {3, 4}, {0.6f, 0, 0.8f}},
                  {0, {0.32f, 0}, {0.32f, 0, 0}},
                  {0, {0.3f, 0}, {0, 0, 0}}};    // a resting thumb trembles
    for (const auto& push : pushes) {
        TargetCamera::Instance().SetYaw(push.yaw);
        joystick.SetMoveDirection(push.thumb);
        ExpectNear(joystick.GlobalMoveDirection(), push.way);
        // Holds for the last row too: a thumb that is too weak to move Kit still counts as held.
        EXPECT_TRUE(game.Game().Player()->MoveInputHeld());
    }
    joystick.SetMoveDirection({});
    EXPECT_FALSE(game.Game().Player()->MoveInputHeld());
}

TEST(PlayerInput, IsDeafDuringScenes) {
    TestGame game;
    game.Run(0.5);
    const Ref<SceneObject> body = game.Game().Player()->Character()->sceneObject();
    const Vector3 place = body->Position();
    GameUI::Instance().SetCinematicMode(true, true);
    // Set once, during the scene, and not again, so the walk afterwards shows that the push was
    // kept.
    game.Game().Player()->Get<PlayerInput>()->SetMoveDirection(Vector2(0, 1));
    game.Run(0.5);
    ExpectNear(body->Position(), place);
    GameUI::Instance().SetCinematicMode(false, true);
    game.Run(0.5);
    EXPECT_GT(glm::distance(body->Position(), place), 1) << "the thumb is still there";
}

}    // namespace
