/*
 * Checks popups that hang on a thing in the world: when they are seen, how they turn to the
 * camera, and how they keep clear of the player and the HUD. AddPopup writes a small popup file
 * and instantiates it under the thing, and each test then enables the popup and lets the game run.
 * Positions are compared on the screen, after ToScreen, because the rules are about what the
 * player sees there.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"
#include "Engine/System/Screen.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

UIWorldspacePopup& AddPopup(TestGame& game, SceneObject& thing) {
    game.Write(
        "Popup",
        R"({ "is": "Interface/Popup", "UIWorldspacePopup": {}, "/Box": { "LayoutElement": { "min": [400, 200] } } })");
    return Instantiate(Content::Load<UIWorldspacePopup>("Popup"), &thing);
}

}    // namespace

TEST(WorldspacePopup, IsSeenAndFacesTheCameraWhileItIsEnabled) {
    TestGame game;
    UIWorldspacePopup& popup = AddPopup(game, SceneObject::Create("Thing"));
    const SceneObject& board = popup.sceneObject();
    EXPECT_FALSE(popup.IsEnabled());
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_EQ(popup.Get<Canvas>()->Camera().Get(), &TargetCamera::Instance().UICamera());
    const auto facesCamera = [&] {
        // The dot product of two unit vectors is the cosine of the angle between them, so above
        // 0.999 means less than about 2.6 degrees apart.
        return glm::dot(board.Forward(), TargetCamera::Instance().MainCamera().sceneObject().Forward()) > 0.999f;
    };
    game.Frames(2);
    // While disabled the popup does not turn, though two frames have passed.
    EXPECT_FALSE(facesCamera());

    popup.SetEnabled(true);
    game.Frames(2);
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_TRUE(facesCamera());
    popup.SetEnabled(false);
    // No frame runs in between: disabling hides the popup at once.
    EXPECT_EQ(popup.Get<CanvasGroup>()->Alpha(), 0);
}

TEST(WorldspacePopup, DoesNotHideWhoStandsBehindTheThing) {
    TestGame game;
    game.Run(0.2);
    SceneObject& thing = SceneObject::Create("Thing");
    UIWorldspacePopup& popup = AddPopup(game, thing);
    popup.SetEnabled(true);
    const SceneObject& player = Game::Instance().Player()->Character()->sceneObject();
    const auto heightOnScreen = [](Vector3 place) { return Camera::Main()->ToScreen(place).y; };
    const auto lift = [&](Vector3 behind) {
        // Puts the thing so that the player stands at the offset `behind` from it, 2.5 lower. The
        // result is how far above the thing the popup floats on the screen.
        thing.SetPosition(player.Position() - behind + Math::Up * 2.5f);
        game.Run(1);
        return heightOnScreen(popup.sceneObject().Position()) - heightOnScreen(thing.Position());
    };
    EXPECT_GT(lift({0, 0, 2}), 20);
    // The popup has risen at least as far as a point 1.9 above the player's feet.
    EXPECT_GE(heightOnScreen(popup.sceneObject().Position()), heightOnScreen(player.Position() + Math::Up * 1.9f));
    // In front of the thing, 8 to its side or 9 behind it, the player is not covered, so the popup
    // stays within 1 of the thing's height.
    for (const Vector3 elsewhere : {Vector3(0, 0, -2), {8, 0, 2}, {0, 0, 9}}) EXPECT_NEAR(lift(elsewhere), 0, 1);
}

TEST(WorldspacePopup, StaysBelowGoldAndEnergyOnEveryPhone) {
    TestGame game;
    game.Run(0.2);
    SceneObject& thing = SceneObject::Create("Thing");
    UIWorldspacePopup& fading = AddPopup(game, thing);
    // Builds on the "Popup" file that AddPopup has just written, so it has to come after that
    // call. Its box gets StaysOnScreen in addition.
    game.Write("Kept whole", R"({ "is": "Popup", "/Box": { "StaysOnScreen": { "tail": ["/Tail", "/Seam"] } } })");
    UIWorldspacePopup& whole = Instantiate(Content::Load<UIWorldspacePopup>("Kept whole"), &thing);
    const SceneObject& player = Game::Instance().Player()->Character()->sceneObject();
    struct {
        int width, height;
        float notch;
    } Phones[] = {{540, 960, 0}, {720, 960, 0}, {432, 960, 0}, {1080, 2400, 0}, {1170, 2532, 141}};
    for (const auto& phone : Phones) {
        const Vector2 screen(phone.width, phone.height);
        // The notch is taken off the top of the usable area: 2532 - 141 leaves a height of 2391.
        Screen::SetSize(phone.width, phone.height, {{0, 0}, {screen.x, screen.y - phone.notch}});
        const auto hud = GameUI::Instance().sceneObject().Find("HUD/Corners/Energy")->Get<Rect>()->WorldCorners();
        int seen = 0, hidden = 0;
        for (float north = 0; north < 24; north += 0.5f) {
            thing.SetPosition(player.Position() + Vector3(0, 0, north));
            // One popup at a time is enabled, so that each is judged alone.
            for (UIWorldspacePopup* popup : {&whole, &fading}) {
                popup->SetEnabled(true);
                game.Run(0.1);
                const Ref<SceneObject> box = popup->sceneObject().Find("Box");
                if (CanvasGroup::IsTransparent(*box)) {
                    ++hidden;
                } else {
                    ++seen;
                    // The upper corner of the box against the lower corner of the energy display.
                    // The HUD's corners are used as they are, while those of the box go through
                    // ToScreen first.
                    EXPECT_LT(Camera::Main()->ToScreen(box->Get<Rect>()->WorldCorners()[2]).y, hud[0].y)
                        << phone.width << "x" << phone.height << ", " << north;
                }
                popup->SetEnabled(false);
            }
        }
        // 48 places and two popups make 96 looks for each phone. The bounds make sure that both
        // outcomes really occur, or the check above could pass without having looked at a single
        // box.
        EXPECT_GT(seen, 50);
        EXPECT_GT(hidden, 5);
    }
}
