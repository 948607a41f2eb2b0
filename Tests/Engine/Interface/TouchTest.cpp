/*
 * Follows simulated fingers to the buttons, relays and toggles under them, and checks who gets the
 * touch, what is told and in what order. Most tests build a screen from JSON, count clicks or
 * collect words in a listener, and compare after the frames that TestScreen runs for each touch.
 * Several listeners change the very objects that are calling them, so the order of events matters
 * as much as their number.
 */
#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/PointerRelay.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

// Spliced into the middle of an object, so it has no comma at either end.
const std::string Button100 = R"("Image": {}, "Button": {})";

/// Writes down what happens to a finger.
struct Diary {
    explicit Diary(PointerRelay& relay) {
        // Stands in the order of PointerMoment, since the same number picks both the moment and
        // its name.
        static constexpr const char* Names[]{"press", "release", "click", "begin", "drag", "end"};
        for (int i = 0; i < 6; ++i) {
            // The listener keeps a pointer to this diary, so the diary has to stay where it is for
            // as long as the relay may call.
            relay.On(PointerMoment(i)).Add(&relay, [this, i](PointerEvent&) {
                if (text.ends_with(Names[i])) return;    // many drags are one
                text += (text.empty() ? "" : " ") + std::string(Names[i]);
            });
        }
    }
    std::string text;
};

}    // namespace

TEST(Touch, ClicksWhatItGoesDownAndUpOn) {
    TestScreen screen(R"("/Play": { "rect": ["center", 0, 0, 400, 132], )" + Button100 + R"(,
                            "/Label": { "rect": ["fill", 0, 0, 0, 0], "Image": {} } },
                         "/Other": { "rect": ["center", 0, 300, 400, 132], )" + Button100 + " }");
    int clicks = 0;
    screen.Get<Button>("Play").clicked.Add(screen.canvas.Get(), [&] { ++clicks; });

    screen.Tap("Play");
    EXPECT_EQ(clicks, 1) << "a tap";

    screen.Press(screen.Middle("Play"));
    screen.Release(screen.Middle("Other"));
    EXPECT_EQ(clicks, 1) << "lifted elsewhere";

    screen.Press(screen.Middle("Play"));
    // 150 is less than half the width of 400, so the finger is still over the button when it
    // lifts.
    screen.Move(screen.Middle("Play"), screen.Middle("Play") + Vector2(150, 0));
    screen.Release(screen.Middle("Play") + Vector2(150, 0));
    EXPECT_EQ(clicks, 2) << "a finger that slides over the button still clicks it";

    screen.Press(screen.Middle("Play"));
    // Pausing drops the finger that is down; the press never becomes a click, not even after going
    // on.
    screen->SetPaused(true);
    screen->SetPaused(false);
    screen.Frames(2);
    EXPECT_EQ(clicks, 2) << "a call came in";

    // A quick tap between two frames.
    Touches::Press(0, screen.Middle("Play"));
    // Touches is called directly because Press and Release of the screen would each run a frame in
    // between.
    Touches::Release(0, screen.Middle("Play"));
    screen.Frames(2);
    EXPECT_EQ(clicks, 3);
}

TEST(Touch, ReachesNothingThroughWhatLiesInFront) {
    struct Case {
        std::string cover;
        bool clicks;
    };
    // The cover fills the canvas and comes after the button, so it lies in front. Being invisible
    // does not let touches through: a clear colour and a group alpha of 0 still take them. A cover
    // that is inactive or scaled to nothing does, and so does one on a canvas of its own without a
    // Raycaster, or one sorted behind.
    for (const Case& c : std::vector<Case>{
             {R"("Image": {})", false},
             {R"("Image": { "takesTouches": false })", true},
             {R"("Image": { "color": "#00000000" })", false},
             {R"("Image": {}, "active": false)", true},
             {R"("Image": {}, "scale": 0)", true},
             {R"("Image": {}, "CanvasGroup": { "blocksTouches": false })", true},
             {R"("Image": {}, "CanvasGroup": { "alpha": 0 })", false},
             {R"("Image": {}, "Canvas": {})", true},
             {R"("Image": {}, "Canvas": {}, "Raycaster": {})", false},
             {R"("Image": {}, "Canvas": { "overrideSorting": true, "sortingOrder": -1 }, "Raycaster": {})", true}}) {
        TestScreen screen(R"("/Play": { "rect": ["center", 0, 0, 400, 132], )" + Button100 + R"( },
                             "/Cover": { "rect": ["fill", 0, 0, 0, 0], )" + c.cover + " }");
        bool hasClicked = false;
        screen.Get<Button>("Play").clicked.Add(screen.canvas.Get(), [&] { hasClicked = true; });
        screen.Tap("Play");
        EXPECT_EQ(hasClicked, c.clicks) << c.cover;
    }
}

TEST(Touch, OfAnUnavailableButtonDoesNothingButIsTaken) {
    TestScreen screen(R"("Button": {}, "Image": {}, "/Group": { "rect": ["fill", 0, 0, 0, 0], "CanvasGroup": {},
                           "/Play": { "rect": ["center", 0, 0, 400, 132], )" + Button100 + " } }");
    int clicks = 0;
    auto& play = screen.Get<Button>("Group/Play");
    play.clicked.Add(&play, [&] { ++clicks; });
    // The button around it adds 100, so one number tells both stories: 1 is a click on Play, and
    // 100 would be a touch that fell through to its parent.
    screen.canvas->Get<Button>()->clicked.Add(&play, [&] { clicks += 100; });

    play.SetInteractable(false);
    screen.Tap("Group/Play");
    play.Submit();
    // The button's own switch goes back on first, so that only the group stands in the way of the
    // next tap.
    play.SetInteractable(true);
    screen.Get<CanvasGroup>("Group").SetInteractable(false);
    screen.Tap("Group/Play");
    EXPECT_EQ(clicks, 0);
    screen.Get<CanvasGroup>("Group").SetInteractable(true);
    screen.Tap("Group/Play");
    EXPECT_EQ(clicks, 1);
}

TEST(Touch, ButtonMayVanishDuringItsOwnClick) {
    for (const int way : {0, 1, 2}) {
        TestScreen screen(R"("/Play": { "rect": ["center", 0, 0, 400, 132], )" + Button100 + " }");
        auto& play = screen.Get<Button>("Play");
        int clicks = 0;
        // The first listener clears the list, switches the button off or destroys it in the midst
        // of the call. The second must still be called, which makes 2, and the next tap must add
        // nothing.
        play.clicked.Add(screen.canvas.Get(), [&] {
            ++clicks;
            if (way == 0) play.clicked.Clear();
            if (way == 1) play.sceneObject().SetActive(false);
            if (way == 2) DestroyNow(play.sceneObject());
        });
        play.clicked.Add(screen.canvas.Get(), [&] { ++clicks; });
        // Kept from before the tap, as the button may no longer be there to ask.
        const Vector2 place = screen.Middle("Play");
        screen.Tap(place);
        EXPECT_EQ(clicks, 2) << way;
        screen.Tap(place);
        EXPECT_EQ(clicks, 2) << way;
    }
}

TEST(Touch, TellsItsWholeStoryToWhoeverTookIt) {
    TestScreen screen(R"("/Pad": { "rect": ["center", 0, 0, 400, 400], "Image": {}, "PointerRelay": {} })");
    Diary diary(screen.Get<PointerRelay>("Pad"));
    const Vector2 middle = screen.Middle("Pad"), outside = middle + Vector2(0, 700);

    screen.Tap(middle);
    EXPECT_EQ(diary.text, "press release click");

    diary.text.clear();
    screen.Press(middle);
    // A drift of 9 pixels is still a tap, so no drag begins.
    screen.Move(middle, middle + Vector2(9, 0));
    screen.Release(middle);
    EXPECT_EQ(diary.text, "press release click") << "no finger holds quite still";

    diary.text.clear();
    screen.Press(middle);
    screen.Move(middle, outside);
    screen.Release(outside);
    EXPECT_EQ(diary.text, "press begin drag release end") << "also outside";

    diary.text.clear();
    screen.Press(middle);
    screen.Move(middle, outside);
    screen["Pad"].SetActive(false);
    screen.Release(outside);
    // Being switched off ends the drag at once, without a release, and lifting the finger later
    // adds nothing.
    EXPECT_EQ(diary.text, "press begin drag end") << "switched off meanwhile";

    diary.text.clear();
    screen["Pad"].SetActive(true);
    screen.Get<PointerRelay>("Pad").Clear();
    screen.Tap(middle);
    EXPECT_EQ(diary.text, "") << "it forgets its listeners";
}

TEST(Touch, FindsBoardsInTheWorldOnlyBeforeTheCamera) {
    TestScreen screen(R"("/Empty": {})");
    screen.Write("Eye", R"({ "Camera": { "isMain": true } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    screen.Write("Board", R"({ "rect": ["center", 0, 0, 2, 2], "Canvas": { "mode": "World" }, "Raycaster": {},
                               "Image": {}, "Button": {} })");
    auto& board = Instantiate(Content::Load<Button>("Board"));
    int clicks = 0;
    board.clicked.Add(&board, [&] { ++clicks; });
    // The camera is at the origin and looks along +z, so both boards lie on the line through the
    // middle of the screen and only the side differs.
    for (const auto& [distance, expected] : {std::pair(9.0f, 1), {-9.0f, 0}}) {
        board.sceneObject().SetPosition({0, 0, distance});
        screen.Tap(Vector2(540, 960));
        // Reads the count and sets it to zero for the next distance.
        EXPECT_EQ(std::exchange(clicks, 0), expected) << distance;
    }
}

TEST(Toggle, OfAGroupTurnsOffTheOthers) {
    TestScreen screen(R"("/Tabs": { "rect": ["fill", 0, 0, 0, 0], "ToggleGroup": {},
        "/Crew": { "rect": ["center", -200, 0, 150, 132], "Image": {}, "Toggle": { "isOn": true, "group": "/Tabs" } },
        "/Meals": { "rect": ["center", 200, 0, 150, 132], "Image": {}, "Toggle": { "group": "/Tabs" } } })");
    auto &crew = screen.Get<Toggle>("Tabs/Crew"), &meals = screen.Get<Toggle>("Tabs/Meals");
    std::string told;
    crew.changed.Add(&crew, [&](bool on) { told += on ? "crew " : "no crew "; });
    meals.changed.Add(&meals, [&](bool on) { told += on ? "meals " : "no meals "; });

    screen.Tap("Tabs/Crew");
    EXPECT_EQ(told, "") << "one is always on";
    screen.Tap("Tabs/Meals");
    // The old toggle reports that it is off before the new one reports that it is on.
    EXPECT_EQ(told, "no crew meals ");
    meals.SetOn(true);
    // Turning one on quietly still turns the other off, and neither listener hears of it.
    crew.SetOnQuietly(true);
    EXPECT_EQ(told, "no crew meals ");
    EXPECT_FALSE(meals.IsOn());
}

namespace {
/// Shows one of its tabs as soon as it opens.
class Deck : public Component {
    // Runs inside the SetActive of its screen, while the toggles are still being brought up.
    void OnActivated() override { tab->SetOnQuietly(true); }
    Ref<Toggle> tab;
    FIELDS(Component, tab)
};
COMPONENT(Deck)
}    // namespace

TEST(Toggle, OfAGroupMayBeChosenWhileItsScreenOpens) {
    TestScreen screen(R"("/Deck": { "active": false, "ToggleGroup": {}, "Deck": { "tab": "/Deck/Meals" },
        "/Crew": { "Toggle": { "isOn": true, "group": "/Deck" } }, "/Meals": { "Toggle": { "group": "/Deck" } } })");
    // Crew is written as on and Meals is chosen during the opening. The group must end with the
    // chosen one alone.
    screen["Deck"].SetActive(true);
    EXPECT_FALSE(screen.Get<Toggle>("Deck/Crew").IsOn());
    EXPECT_TRUE(screen.Get<Toggle>("Deck/Meals").IsOn());
}
