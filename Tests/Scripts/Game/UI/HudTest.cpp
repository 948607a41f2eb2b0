/*
 * Checks when the HUD and the joystick are there and when they give way to screens, scenes, pauses
 * and fades. The tests overlap these reasons on purpose, because ending one of them may not undo
 * another that still holds. The last one travels between islands with more and more of the story
 * seen and notes which buttons appear.
 */
#include <optional>

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UIEnergyBar.h"
#include "Tests/Scripts/Game/UI/Hud.h"

TEST_F(Hud, HidesAndReturnsInWhateverOrderScreensClose) {
    // Checks the flag, the visible alpha and whether the joystick moves the player, as these could
    // disagree. It uses the finger itself and lifts it again, so no touch may be under way when it
    // is called.
    const auto expectShown = [this](bool isShown, const char* when) {
        EXPECT_EQ(UI().IsHUDHidden(), !isShown) << when;
        EXPECT_EQ(Part("HUD").Get<CanvasGroup>()->Alpha(), isShown ? 1 : 0) << when;
        Grab(Middle);
        Move(Middle + Vector2(200, 0));
        ExpectNear(Direction(), {isShown ? 1 : 0, 0}, when);
        Lift();
    };
    expectShown(true, "at first");
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    // Each Modal holds the HUD back for as long as it lives. Optionals let the test end the lower
    // one first, while plain locals would go in reverse order.
    std::optional<Modal> screen{std::in_place}, dialog{std::in_place};
    ExpectNear(Direction(), {0, 0}, "a screen opens under the thumb");
    Lift();
    expectShown(false, "behind a screen");

    UI().SetCinematicMode(true, false);
    // The end of a scene brings the HUD back by itself, but here two screens still hold it.
    UI().SetCinematicMode(false, false);
    expectShown(false, "a scene has ended behind the screen");
    screen.reset();
    expectShown(false, "the dialog that lay on it is still open");
    dialog.reset();
    expectShown(true, "all are closed");
    EXPECT_FALSE(Player().DisableMoveInput());
}

TEST_F(Hud, GivesWayToScenes) {
    std::vector<bool> told;
    // Notes each message. The scene is started twice below and the list must end as true, false,
    // so a repeated call may not be reported.
    GameUI::InCinematicModeChanged->Add(&UI(), [&](GameUI& ui) { told.push_back(ui.InCinematicMode()); });
    const auto bars = Part("Cinematic").Get<CanvasGroup>();

    UI().SetCinematicMode(true, false);
    UI().SetCinematicMode(true, false);
    EXPECT_TRUE(UI().IsHUDHidden());
    EXPECT_TRUE(Player().DisableMoveInput());
    EXPECT_EQ(TargetCamera::Instance().UICamera().Mask(), Layer::MaskUICinematic());
    // The bars are part of the way in after a quarter of a second and all the way after 0.55. With
    // true as the second argument, as below, they go at once.
    game.Run(0.25);
    EXPECT_GT(bars->Alpha(), 0.1f);
    EXPECT_LT(bars->Alpha(), 0.9f);
    game.Run(0.3);
    EXPECT_EQ(bars->Alpha(), 1);

    UI().SetCinematicMode(false, true);
    game.Frame();
    EXPECT_EQ(bars->Alpha(), 0);
    EXPECT_FALSE(UI().IsHUDHidden());
    EXPECT_FALSE(Player().DisableMoveInput());
    EXPECT_EQ(TargetCamera::Instance().UICamera().Mask(), Layer::MaskUIAll());
    EXPECT_EQ(told, (std::vector{true, false}));
}

TEST_F(Hud, APauseStopsTimeAndTheJoystick) {
    Time::SetScale(0.5f);
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    // Pausing twice must not store the 0 of the first pause as the speed to return to: 0.5 has to
    // come back, and neither 0 nor 1.
    for (int i = 0; i < 2; ++i) UI().SetIsTimePaused(true);
    ExpectNear(Direction(), {0, 0}, "paused");
    EXPECT_EQ(Time::Scale(), 0);
    for (int i = 0; i < 2; ++i) UI().SetIsTimePaused(false);
    EXPECT_EQ(Time::Scale(), 0.5f);
    Lift();
    Grab(Middle);
    Move(Middle + Vector2(200, 0));
    ExpectNear(Direction(), {1, 0}, "and on");
}

TEST_F(Hud, FadesDoNotFight) {
    UI().FadeScreen(true, 1);
    game.Run(0.5);
    const float half = UI().FadeScreenAlpha();
    EXPECT_GT(half, 0.3f);
    Tween back = UI().FadeScreen(false, 0.5f);
    // The alpha may not rise in any frame. If the first fade were still running, it would pull
    // towards 1 against the second.
    for (float before = half; back.IsRunning(); before = UI().FadeScreenAlpha()) {
        game.Frame();
        ASSERT_LE(UI().FadeScreenAlpha(), before) << "it flickers";
    }
    // The first fade would have lasted another half second, so this wait shows that it does not
    // come back.
    game.Run(1);
    EXPECT_EQ(UI().FadeScreenAlpha(), 0);
}

TEST_F(Hud, ButtonsAndBarsShowWhereThereIsUseForThem) {
    struct Case {
        const char* island;
        bool CutsceneProgression::*seen;
        const char* shown;
    };
    using Seen = CutsceneProgression;
    // The rows build on each other: a scene once seen stays seen, so "crew" remains after the
    // second row. Their order matters, and a null pointer adds nothing new.
    for (const Case& c : {Case{"02", nullptr, "energy "},
                          {"03", &Seen::Cutscene03StrongMan, "crew energy "},
                          {"02", &Seen::Cutscene01LilyUnlock, "crew cards energy "},
                          {"Hub", nullptr, "crew cards "},
                          {"03", &Seen::CutsceneHUBShop, "crew cards energy "},
                          {"Hub", &Seen::CutsceneHUBTownHall, "crew cards shop orders "},
                          {"01", &Seen::CutsceneHUBEnd, "crew cards map "}}) {
        if (c.seen) game.Game().CutsceneProgression().*c.seen = true;
        game.Game().SetUnlockedExpeditionLevelCount(2);    // the first island is done
        game.TravelTo(c.island);
        // Collected in the order of the calls below, each name with a space after it, which is how
        // the rows are written.
        std::string shown;
        const auto note = [&shown](const char* what, const Component& part) {
            if (part.sceneObject().IsActive()) shown += std::string(what) + " ";
        };
        note("crew", *UI().CrewButton());
        note("cards", *UI().CardDeckButton());
        note("map", *UI().WorldMapButton());
        note("shop", *UI().ShopButton());
        note("orders", *UI().TownHallButton());
        note("energy", *UI().EnergyBar());
        EXPECT_EQ(shown, c.shown) << c.island;
    }
}
