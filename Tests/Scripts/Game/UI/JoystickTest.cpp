/*
 * Drives the on-screen joystick with simulated fingers and checks where it sends the player. A
 * finger goes down with Grab or Touch, is dragged with Move and let go with Lift. The outcome is
 * read from Direction(), from whether move input counts as held, or from the player's place after
 * the game has run on. Further tests cover the walking tutorial, the screen's edge, two fingers at
 * once and a finger that starts on a button.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Rect.h"
#include "Tests/Scripts/Game/UI/Hud.h"

using Joystick = Hud;

TEST_F(Joystick, AThumbSteersThroughTheJoystick) {
    Grab(Middle);
    ExpectNear(Direction(), {0, 0}, "the joystick has just come up");
    // Scales with the width of the screen: 85 at a width of 1080, 42.5 at 540.
    const float reach = 85 * Screen::Size().x / 1080;    // of the knob
    struct Case {
        const char* what;
        Vector2 push, direction;
    };
    // Pushes are in units of reach. The tremble, about 0.22 long, gives no direction, while 0.5
    // comes through unchanged. (-3, 3) is cut to length 1, which makes (-0.7071, 0.7071).
    for (const Case& c : {Case{"a tremble", {0.2f, 0.1f}, {0, 0}},
                          {"half way", {0.5f, 0}, {0.5f, 0}},
                          {"to the rim", {0, -1}, {0, -1}},
                          {"far beyond", {-3, 3}, {-0.7071f, 0.7071f}},
                          {"back to the middle", {0, 0}, {0, 0}}}) {
        Move(Middle + reach * c.push);
        ExpectNear(Direction(), c.direction, c.what);
        // Input counts as held as long as the finger is down, even where the direction is zero.
        EXPECT_TRUE(Player().MoveInputHeld()) << c.what;
    }

    Move(Middle + Vector2(200, 0));
    const Vector3 start = Place();
    game.Run(1);
    EXPECT_GT(Place().x, start.x + 2) << "the player walks to the right";
    Lift();
    EXPECT_FALSE(Player().MoveInputHeld());
    game.Run(0.5);
    const Vector3 rest = Place();
    game.Run(0.5);
    EXPECT_EQ(Place(), rest);
}

TEST_F(Joystick, OnlyANewPlayerIsShownHowToWalk) {
    const auto isShown = [] { return UI().MovementTutorial()->IsActive(); };
    EXPECT_TRUE(isShown());
    Touch(Middle);
    Lift();
    EXPECT_TRUE(isShown()) << "a tap does not walk";
    Grab(Middle);
    EXPECT_FALSE(isShown());
    Lift();
    game.Restart();
    EXPECT_FALSE(isShown()) << "on the next day";
}

TEST_F(Joystick, TheJoystickComesUpUnderTheThumbAtTheEdgeToo) {
    const Vector2 corner(3, 3);
    Touch(corner + Vector2(0, 60));
    Move(corner);
    const auto corners = Part("HUD/Move/Zone").Get<Rect>()->WorldCorners();
    ExpectNear((corners[0] + corners[2]) * 0.5f, corner, "the middle of the joystick");
    Move(corner + Vector2(300, 0));
    ExpectNear(Direction(), {1, 0}, "away from the edge");
}

TEST_F(Joystick, TheFirstFingerSteersUntilItLiftsThenTheOther) {
    const Vector2 other = Middle + Vector2(0, 250);
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    Grab(other, 1);
    Move(other + Vector2(0, 200), 1);
    ExpectNear(Direction(), {1, 0}, "the second finger changes nothing");
    Lift(0);
    ExpectNear(Direction(), {0, 0}, "released");
    // Finger 1 is still down and away from its start, yet it steers only once it moves again.
    Move(other, 1);
    Move(other + Vector2(0, 200), 1);
    ExpectNear(Direction(), {0, 1}, "now the other one has it");
    Lift(1);
    ExpectNear(Direction(), {0, 0}, "nobody has it");
}

TEST_F(Joystick, AFingerOnAButtonPressesAndDoesNotSteer) {
    Button& crew = *UI().CrewButton();
    crew.sceneObject().SetActive(true);
    game.Frame();
    int clicks = 0;
    crew.clicked.Add(&crew, [&] { ++clicks; });
    const auto corners = crew.Get<Rect>()->WorldCorners();
    const Vector2 place = (corners[0] + corners[2]) * 0.5f;
    Touch(place);
    Move(place + Vector2(20, 0));
    Move(place + Vector2(20, 20));
    EXPECT_FALSE(Player().MoveInputHeld());
    Touches::Release(0, place);
    game.Frame();
    EXPECT_EQ(clicks, 1);
}
