/*
 * Puts single interface parts on a test screen and drives them by taps, held fingers and passing
 * time. The parts are described in JSON, and the tests read back only what a player would notice:
 * texts, colours, clicks, visible objects and positions. Hiding a part in the middle of its work
 * comes up again and again, because each part has its own rule for what it keeps and what it
 * forgets.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Plugins/TavrikTech/UI/NumberTransition.h"
#include "Plugins/TavrikTech/UI/UIPoolableImage.h"
#include "Plugins/TavrikTech/UI/UIToggle.h"
#include "Tests/Engine/Interface/TestScreen.h"

TEST(NumberTransition, CountsFromWhatIsShownToTheNewNumber) {
    TestScreen screen(R"("/Gold": { "Text": { "text": "1,000" }, "NumberTransition": { "Speed": [[0, 0], [1, 1]] } })");
    auto& gold = screen.Get<NumberTransition>("Gold");
    const auto& text = screen.Get<Text>("Gold").Written();
    gold.Change(3000);
    EXPECT_EQ(text, "1,000");
    // The curve rises evenly from 0 to 1 within one second, so half a second covers half the way:
    // 1,000 + 2,000 / 2 = 2,000.
    screen.Run(0.5);
    EXPECT_EQ(text, "2,000");
    gold.Change(-1'000'000);
    EXPECT_EQ(text, "2,000") << "a change on the way goes on from here";
    screen.Run(1.1);
    EXPECT_EQ(text, "-1,000,000");

    gold.Change(0);
    screen.Run(0.5);
    // The count stands halfway between -1,000,000 and 0 when the text is hidden. A change made
    // while hidden is not taken up later either.
    screen["Gold"].SetActive(false);
    gold.Change(7);
    screen["Gold"].SetActive(true);
    screen.Run(1);
    EXPECT_EQ(text, "-500,000") << "hidden on the way, it forgot where it was going";
}

TEST(UIPoolableImage, ComesBackWithItsOwnColor) {
    TestScreen screen(R"("/Empty": {})");
    screen.Write("Coin", R"({ "Image": { "color": "#FFD03080" }, "UIPoolableImage": {} })");
    auto& coin = Content::Load<UIPoolableImage>("Coin");
    Pool::Instance().Preload(coin, 1, false);
    UIPoolableImage& flying = Pool::Instance().Spawn(coin, screen.canvas.Get(), false);
    const Color own = flying.Image()->Color();
    EXPECT_NEAR(own.a, 0.5f, 0.01f);
    // The coin goes back red and invisible, and the next spawn gets the same one, so the colour
    // must have been put back in between.
    flying.Image()->SetColor({1, 0, 0, 0});
    flying.Unspawn();
    EXPECT_EQ(Pool::Instance().Spawn(coin, screen.canvas.Get(), false).Image()->Color(), own);
}

TEST(HoldButton, SubmitsAgainAndAgainWhileAFingerStays) {
    for (const std::string kind : {"HoldButton", "RepeatButton"}) {
        TestScreen screen(R"("/More": { "rect": ["center", 0, 0, 100, 100], "Image": {}, ")" + kind + R"(": {} })");
        auto& button = screen.Get<Button>("More");
        int count = 0;
        button.clicked.Add(&button, [&] { ++count; });
        // The button is 100 wide, so 300 to the side is well off it.
        const Vector2 place = screen.Middle("More"), aside = place + Vector2(300, 0);
        screen.Tap(place);
        EXPECT_EQ(std::exchange(count, 0), 1) << "a tap is a tap";

        screen.Press(place);
        screen.Run(0.55);
        // The first repeat comes between 0.55 and 0.65 s after the press.
        EXPECT_EQ(count, 0);
        screen.Run(0.1);
        EXPECT_EQ(count, 1);
        screen.Move(place, aside);
        screen.Run(0.5);
        // About five more in half a second, one every 0.1 s. The tolerance of one allows for where
        // the frames fall.
        EXPECT_NEAR(count, 6, 1) << "it need not stay on the button";
        Time::SetScale(0);
        const int stopped = count;
        screen.Run(0.5);
        // Repeats follow game time, so none come while it stands still.
        EXPECT_EQ(count, stopped);
        Time::SetScale(1);
        screen.Release(aside);
        screen.Run(0.5);
        // Letting go beside the button ends the repeats and is not a click itself.
        EXPECT_EQ(count, stopped);

        screen.Press(place);
        // The finger is never lifted here, so only the hiding can end the hold.
        screen["More"].SetActive(false);
        screen["More"].SetActive(true);
        screen.Run(1);
        EXPECT_EQ(count, stopped) << "hidden while held, it has forgotten the finger";
    }
}

TEST(UIToggle, ShowsAndTellsWhatBelongsToItsState) {
    // Both stands in the two lists and is seen only in the off state, so the off list has the last
    // word. The null entry must be skipped without stopping the ones after it.
    TestScreen screen(R"(
        "/Sound": { "rect": ["center", 0, 0, 100, 100], "Canvas": {}, "Raycaster": {}, "Image": {}, "Toggle": {},
            "UIToggle": { "_fadeDisabledCanvas": "/Sound/Fade", "_onObjects": ["/Sound/On", "/Sound/Both"],
                          "_offObjects": [null, "/Sound/Off", "/Sound/Both"], "_useEvents": true,
                          "_onToggleOn": [["/Told", "SetName", "on"]], "_onToggleOff": [["/Told", "SetName", "off"]] },
            "/Fade": { "Canvas": {} }, "/On": {}, "/Off": {}, "/Both": {} },
        "/Told": {}, "Canvas": { "sortingOrder": 20 })");
    // Fetched by its place after Sound, because the events change its name.
    SceneObject& told = *screen.canvas->Children()[1];
    const auto shown = [&] {
        std::string names;
        // Gives the names of the active children in their order, each followed by a space.
        for (const SceneObject* part : screen["Sound"].Children()) names += part->IsActive() ? part->Name() + " " : "";
        return names;
    };
    EXPECT_EQ(shown(), "Off Both ");
    EXPECT_EQ(told.Name(), "off") << "being shown counts as a change";
    screen.Tap("Sound");
    EXPECT_EQ(shown(), "On ");
    EXPECT_EQ(told.Name(), "on");

    auto& toggle = screen.Get<UIToggle>("Sound");
    toggle.SetInteractable(false);
    // The toggle takes no taps now, so On stays and only the fade is added.
    screen.Tap("Sound");
    EXPECT_EQ(shown(), "Fade On ");
    // The screen's canvas has sorting order 20, and the fade is put one above it.
    EXPECT_EQ(screen.Get<Canvas>("Sound/Fade").SortingOrder(), 21) << "just above the screen";
    toggle.SetInteractable(true);
    EXPECT_EQ(shown(), "On ");

    screen["Sound"].SetActive(false);
    screen.Get<Toggle>("Sound").SetOn(false);
    // While hidden the change is not passed on; the objects follow when the toggle is shown again.
    EXPECT_EQ(told.Name(), "on");
    screen["Sound"].SetActive(true);
    EXPECT_EQ(shown(), "Off Both ") << "it caught up";
}

TEST(UILayoutUpdater, ArrangesAListOnceWhenItIsShown) {
    TestScreen screen(R"("/List": { "rect": ["center", 0, 0, 100, 600], "VerticalLayout": {},
        "UILayoutUpdater": { "_updateOnceWhenActivated": true },
        "/Row": [{ "rect": ["top", 0, 0, 100, 100] }, { "rect": ["top", 0, 0, 100, 100] }] })");
    const Ref<Rect> second = screen["List"].Children()[1]->Get<Rect>();
    screen.Frames(3);
    const Vector2 arranged = second->AnchoredPosition();
    // The first row is 100 high and the second row's middle lies 50 further down: -(100 + 50).
    EXPECT_EQ(arranged.y, -150);
    const auto moveFirst = [&] {
        screen["List"].Children()[0]->Get<Rect>()->SetSizeDelta({100, 300});
        screen.Frames(3);
        return second->AnchoredPosition().y;
    };
    // The first row has grown to 300, but a list that stays visible is not arranged again.
    EXPECT_EQ(moveFirst(), -150);
    screen["List"].SetActive(false);
    screen["List"].SetActive(true);
    screen.Frames(3);
    // Showing the list anew arranges it once more: -(300 + 50).
    EXPECT_EQ(second->AnchoredPosition().y, -350);
}
