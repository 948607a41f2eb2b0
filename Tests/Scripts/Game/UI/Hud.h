/*
 * A fixture that runs the game for a second and then plays it with fingers on the screen. Touch,
 * Move and Lift each change one finger and let a frame pass, so the result can be read straight
 * afterwards.
 */
#pragma once
#include "Engine/Interface/Text.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Scripts/Game/Input/PlayerInput.h"
#include "Tests/Scripts/Game/TestGame.h"

/// The game in a player's hand.
class Hud : public testing::Test {
protected:
    Hud() { game.Run(1); }

    static GameUI& UI() { return GameUI::Instance(); }
    GamePlayer& Player() const { return *game.Game().Player(); }
    Vector2 Direction() const { return Player().Get<PlayerInput>()->MoveDirection(); }
    Vector3 Place() const { return Player().Character()->sceneObject().Position(); }
    static SceneObject& Part(std::string_view path) { return *UI().sceneObject().Find(path); }
    static std::string Words(const SceneObject& object) { return object.GetInChildren<Text>(true)->Written(); }

    void Touch(Vector2 place, int finger = 0) {
        Touches::Press(finger, place);
        game.Frame();
    }
    void Move(Vector2 place, int finger = 0) {
        Touches::Move(finger, place);
        game.Frame();
    }
    void Lift(int finger = 0) {
        Touches::Release(finger, Middle);
        game.Frame();
    }
    /// The joystick appears there.
    void Grab(Vector2 place, int finger = 0) {
        // Starting 50 lower and then moving there leaves the stick centred on the place itself.
        // Were it centred on the first touch, a pull of 200 to the right would give about (0.97,
        // 0.24) and not (1, 0).
        Touch(place - Vector2(0, 50), finger);
        Move(place, finger);
    }

    const Vector2 Middle = Screen::Size() * Vector2(0.5f, 0.3f);
    TestGame game;
};

inline void ExpectNear(Vector2 found, Vector2 wanted, const char* what) {
    // Compares the length of the difference, so both axes share the tolerance.
    EXPECT_LT(glm::distance(found, wanted), 0.02f) << what << ": " << found.x << ", " << found.y;
}
