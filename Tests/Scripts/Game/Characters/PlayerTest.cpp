/*
 * Drives the player's body with a simulated joystick and checks speed, heading, stopping, blocked
 * input, changing bodies, pushing others, strafing and respawning. The fixture makes a fresh game
 * for each test. Its helpers set the joystick, let time pass and read position and rotation back
 * from whichever body the player has at that moment.
 */
#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Input/PlayerInput.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/UIPlayerInput.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// Kit on a meadow, and a thumb.
class PlayerMoves : public testing::Test {
protected:
    PlayerMoves() { game.Run(0.5); }

    GamePlayer& Player() const { return *game.Game().Player(); }
    // Looked up on each call, so after a change of character this, Place and Heading tell of the
    // new body. A test that still needs the old one has to keep its own Ref.
    CrewmateCharacter& Body() const { return *Player().Character(); }
    Vector3 Place() const { return Body().sceneObject().Position(); }
    // In degrees: 0 is north, along z, 90 is east and 180 south.
    float Heading() const { return Math::ToEuler(Body().sceneObject().Rotation()).y; }

    /// Holds the joystick there. Up is north.
    void Push(Vector2 direction, double seconds) {
        PlayerInput& joystick = *Player().Get<PlayerInput>();
        joystick.SetMoveDirection(direction);
        game.Run(seconds);
        // No frame passes after the release, so two pushes in a row act on the body as one
        // unbroken push.
        joystick.SetMoveDirection({});
    }
    /// How far the body gets in a second, once it has its speed.
    float SpeedAt(Vector2 direction) {
        Push(direction, 1);
        const Vector3 from = Place();
        Push(direction, 1);
        return glm::distance(from, Place());
    }

    TestGame game;
};

TEST_F(PlayerMoves, TheFurtherTheJoystickIsPushedTheFasterItRuns) {
    EXPECT_NEAR(SpeedAt({0, 1}), 6, 0.05);
    EXPECT_NEAR(SpeedAt({0, -0.9995f}), 6, 0.05);
    const float half = SpeedAt({0.6f, 0});
    EXPECT_GT(half, 3);
    EXPECT_LT(half, 5);
    EXPECT_NEAR(Heading(), 90, 1);
}

TEST_F(PlayerMoves, ALightTouchOnlyTurnsIt) {
    const Vector3 from = Place();
    Player().Get<PlayerInput>()->SetEnabled(false);    // it would not even pass this on
    Player().InputMove({0, 0, -0.19f});
    game.Run(1);
    EXPECT_NEAR(Heading(), 180, 1);
    EXPECT_LT(glm::distance(from, Place()), 0.01f);
}

TEST_F(PlayerMoves, ItStopsWhereTheThumbIsLifted) {
    Push({0, 1}, 1);
    const Vector3 from = Place();
    // Push returned before a single frame without the thumb, so even one frame of sliding would
    // show up here.
    for (int frame = 0; frame < 60; ++frame) {
        game.Frame();
        ASSERT_LT(glm::distance(from, Place()), 0.001f) << "frame " << frame;
    }
}

TEST_F(PlayerMoves, ScenesHoldItUntilTheyEnd) {
    Player().SetDisableMoveInput(true);
    const Vector3 from = Place();
    Push({0, 1}, 1);
    EXPECT_LT(glm::distance(from, Place()), 0.01f);
    Player().SetDisableMoveInput(false);
    Push({0, 1}, 1);
    EXPECT_GT(glm::distance(from, Place()), 4);
}

TEST_F(PlayerMoves, TwoBodiesChangePlacesWhenThePlayerChoosesAnother) {
    const Ref<CrewmateCharacter> kit = Body();
    const Vector3 place = Place();
    const Ref<CrewmateCharacter> lily = game.Data<CrewmateData>("CREW.Lily")
                                            ->InstantSpawnCharacter({-4, 0, -4}, Math::FromEuler({0, 40, 0}),
                                                                    &game.Game().sceneObject());
    lily->AI()->SetEnabled(true);
    game.Frame();
    // The AI must be off and the speed the player's 6; a crewmate left to itself moves at another
    // speed.
    const auto isDriven = [](CrewmateCharacter& body) { return !body.AI()->IsEnabled() && body.MoveSpeed() == 6; };

    Player().SetCharacter(lily);
    Push({0, 1}, 0.3);
    game.Run(0.7);
    EXPECT_LT(glm::distance(Place(), place), 0.1f) << "the thumb does nothing meanwhile";
    EXPECT_LT(glm::distance(kit->sceneObject().Position(), Vector3(-4, 0, -4)), 0.1f);
    EXPECT_TRUE(isDriven(*lily));
    EXPECT_FALSE(isDriven(*kit));
    Push({0, 1}, 1);
    EXPECT_GT(glm::distance(Place(), place), 4);

    // A player who cannot decide still ends up with a body that obeys.
    Player().SetCharacter(kit);
    // The change of places takes longer than this, so the next one is asked for while it is still
    // going on. The last choice has to win, and the block on input has to be lifted again.
    game.Run(0.2);
    Player().SetCharacter(lily);
    game.Run(0.2);
    Player().SetCharacter(kit);
    game.Run(2);
    EXPECT_TRUE(isDriven(*kit));
    EXPECT_FALSE(isDriven(*lily));
    EXPECT_FALSE(Player().DisableMoveInput());
}

TEST_F(PlayerMoves, WhoeverItLedGentlyIsNoSlowerForThatAfterwards) {
    const Ref<CrewmateCharacter> kit = Body();
    Push({0, 0.4f}, 0.5);
    Player().SetCharacter(game.Data<CrewmateData>("CREW.Lily")
                              ->InstantSpawnCharacter({-4, 0, -4}, Math::Unturned, &game.Game().sceneObject()));
    game.Run(2);
    // 4 times the energy multiplier is the pace of a crewmate whom the player does not lead. The
    // gentle push of 0.4 must not have left a lower one behind.
    EXPECT_NEAR(kit->Navigator()->ActualMoveSpeed(), 4 * TheCrew().EnergyStatsMultiplier(), 0.1f);
}

TEST_F(PlayerMoves, ItPushesOthersAsideUnlessTheyStandFirm) {
    const auto lily = game.Data<CrewmateData>("CREW.Lily");
    for (const bool givesWay : {true, false}) {
        Body().Navigator()->WarpTo({0, 0, 0}, Math::Unturned, false);
        CrewmateCharacter& other = *lily->InstantSpawnCharacter({0, 0, 4}, Math::Unturned, &game.Game().sceneObject());
        other.SetCanBePushed(givesWay);
        game.Run(0.2);
        float nearest = 9;
        for (int frame = 0; frame < 120; ++frame) {
            // One frame at a time, so that the nearest approach is not missed. 120 frames are two
            // seconds, enough for about 12 units at full speed against the 4 between the bodies.
            Push({0, 1}, 1.0 / 60);
            nearest = std::min(nearest, glm::distance(Place(), other.sceneObject().Position()));
        }
        EXPECT_GT(nearest, 2 * other.Navigator()->Radius() - 0.15f) << "they are no ghosts";
        // The other body began at z = 4, so 4.5 asks for a push of at least half a unit.
        EXPECT_EQ(other.sceneObject().Position().z > 4.5f, givesWay);
        lily->InstantUnspawnCharacter();
    }
}

TEST_F(PlayerMoves, ItKeepsAnEyeOnItsWorkAndStepsSideways) {
    SceneObject& work = SceneObject::Create("Work");
    work.SetPosition(Place() + Vector3(0, 2, 6));
    Body().StrafingTarget = work;
    const Ref<Animator> animator = Body().CharacterAnimation()->Animator();
    Push({1, 0}, 0.5);
    // Half a second at speed 6 brings it about 3 units east, while its work lies 6 units north:
    // atan(3 / 6) is 27 degrees to the left. The height of the work does not matter for the
    // heading.
    EXPECT_NEAR(Heading(), 360 - 27, 5) << "its work is on the left by now";
    EXPECT_GT(animator->GetFloat(NameId("StrafingX")), 0.8f);
    Body().StrafingTarget = nullptr;
    Push({1, 0}, 0.5);
    EXPECT_NEAR(Heading(), 90, 1);
}

TEST_F(PlayerMoves, TheScreenClearsAndTheJoystickReturnsEvenIfTheBodyIsLostOnTheWay) {
    Player().Respawn(true);
    game.Frame();
    // The respawn began a frame ago and now loses the body it works on.
    DestroyNow(Body().sceneObject());
    game.Run(2);
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
    EXPECT_TRUE(GameUI::Instance().PlayerInput()->IsEnabled());
}

TEST_F(PlayerMoves, WhoeverFallsOutOfTheWorldComesBackToTheLastSafeGround) {
    Navigation::Instance().Build(GameLevel::Current()->sceneObject(), Layer::MaskNavMeshBuilding());
    Push({0, 1}, 1);
    const Vector3 safe = Place();
    // Same z as the safe ground but far to the east, which is why the body should face about 90 on
    // its return.
    Body().sceneObject().SetPosition({100, -61, safe.z});
    game.Run(3);
    EXPECT_LT(glm::distance(Place(), safe), 1.5f);
    EXPECT_NEAR(Heading(), 90, 15) << "it looks to where it was lost";
    const Vector3 from = Place();
    Push({0, 1}, 1);
    EXPECT_GT(glm::distance(from, Place()), 4) << "and can go on";
}

}    // namespace
