/*
 * Checks two helpers for interfaces on a simulated screen: lists whose rows are copied from a
 * hidden template, and blockers that catch taps meant for what lies below. The list tests refresh
 * the same list again and again and compare the visible children with the data. The blocker tests
 * tap a button and see whether its click counter moves. Removed objects may linger until the next
 * frame, so the tests run one before they count children or tap again.
 */
#include "Plugins/TavrikTech/UI/UIUtils.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

// Line is the template that the rows are copied from, and Header stands for a neighbour that a
// refresh must normally spare.
const std::string Lines = R"("/Lines": { "rect": ["center", 0, 0, 600, 900], "VerticalLayout": {},
    "/Header": { "rect": ["top", 0, 0, 600, 100] },
    "/Line": { "rect": ["top", 0, 0, 600, 100], "Image": {}, "Button": {},
        "/Label": { "rect": ["fill", 0, 0, 0, 0], "Text": {} } } })";

class ListTest : public testing::Test {
protected:
    // Lists the active children in order as "name: text", or the name alone where there is no Text
    // below, as with Header. Inactive ones are skipped, which leaves out the template and rows on
    // their way out.
    std::vector<std::string> Shown() const {
        std::vector<std::string> texts;
        for (const SceneObject* child : screen["Lines"].Children()) {
            if (!child->IsActive()) continue;
            const Ref<Text> label = child->GetInChildren<Text>();
            texts.push_back(child->Name() + (label ? ": " + label->Written() : ""));
        }
        return texts;
    }
    void Refresh(const std::vector<std::string>& items, bool destroyInstancesOnly = true) {
        // The button and label named here belong to the template; the callback receives their
        // counterparts in the new row.
        UIUtils::RefreshList(
            screen["Lines/Line"], items, screen.Get<Button>("Lines/Line"), screen.Get<Text>("Lines/Line/Label"),
            [this](Button& button, Text& label, const std::string& item, int index) {
                EXPECT_FALSE(button.IsActive()) << "a row shows once it is filled";
                label.SetText(item);
                button.clicked.Add(&button, [this, index] { clicked.push_back(index); });
            },
            destroyInstancesOnly);
    }

    TestScreen screen{Lines};
    std::vector<int> clicked;
};

using Texts = std::vector<std::string>;

}    // namespace

TEST_F(ListTest, GrowsAndShrinksWithItsData) {
    Refresh({"Wood", "Stone"});
    EXPECT_EQ(Shown(), (Texts{"Header", "Line 1: Wood", "Line 2: Stone"}));
    Refresh({"Fish", "Salt", "Rope"});
    EXPECT_EQ(Shown(), (Texts{"Header", "Line 1: Fish", "Line 2: Salt", "Line 3: Rope"}))
        << "the old rows are out of sight";
    screen.Frame();
    screen.Tap(screen.Middle("Lines/Line 2"));
    EXPECT_EQ(clicked, std::vector{1}) << "each row has a button of its own";

    // Two refreshes within one frame: the row for Fish must go although it has not lived through a
    // frame.
    Refresh({"Fish"});
    Refresh({});
    screen.Frame();
    EXPECT_EQ(Shown(), Texts{"Header"});
    EXPECT_EQ(screen["Lines"].Children().size(), 2u) << "the header and the hidden row";
    // With false the header goes as well, not just the earlier rows.
    Refresh({"Wood"}, false);
    screen.Frame();
    EXPECT_EQ(Shown(), Texts{"Line 1: Wood"}) << "asked to, it clears away everything else";
}

TEST_F(ListTest, CanBeMadeInAllItsForms) {
    SceneObject& line = screen["Lines/Line"];
    auto& label = screen.Get<Text>("Lines/Line/Label");
    // A bare count replaces the items, and the callback gets just the parts and the index.
    UIUtils::RefreshList(line, 2, label, [](Text& text, int index) { text.SetText(std::to_string(index)); });
    EXPECT_EQ(Shown(), (Texts{"Line 1: 0", "Line 2: 1"}));
    // Without a callback the row is a plain copy, so its label keeps the template's empty text.
    UIUtils::RefreshList(line, 1, label);
    EXPECT_EQ(Shown(), (Texts{"Line 1: "}));
    // The template may be given by one of its components, and the items may be any range, here an
    // array of floats.
    UIUtils::RefreshList(*line.Get<Image>(), std::array{0.5f, 1.0f},
                         [](Image& image, float part, int) { image.SetAlpha(part); });
    EXPECT_EQ(screen.Get<Image>("Lines/Line 2").Color().a, 1);

    // What lies outside the row is the same for all.
    auto& canvas = *screen.canvas->Get<Canvas>();
    UIUtils::RefreshList(line, Texts{"Oar"}, label, line, canvas,
                         [&](Text& text, SceneObject& row, Canvas& same, const std::string& item, int) {
                             text.SetText(item);
                             EXPECT_EQ(row.Name(), "Line 1");
                             EXPECT_EQ(&same, &canvas);
                         });
    EXPECT_EQ(Shown(), (Texts{"Line 1: Oar"}));
    // The count is checked before the old rows are touched, so the list survives the error.
    EXPECT_THROW(UIUtils::RefreshList(line, -1, label), std::invalid_argument);
    EXPECT_EQ(Shown(), (Texts{"Line 1: Oar"})) << "nothing was changed";
}

namespace {

// A panel with a canvas of its own, sorted at 5, holds the button; a blocker has to come out above
// that canvas to catch the tap.
class BlockerTest : public testing::Test {
protected:
    BlockerTest() {
        screen.Get<Button>("Panel/Play").clicked.Add(screen.canvas.Get(), [this] { ++clicks; });
    }
    // Taps the button for real and reports whether the counter stood still. The tap also reaches
    // the blocker, so asking can itself remove one that goes at the first tap.
    bool IsBlocked() {
        const int before = clicks;
        screen.Tap("Panel/Play");
        return clicks == before;
    }
    const Component& Target() { return screen.Get<Image>("Panel/Play"); }

    TestScreen screen{
        R"("/Panel": { "rect": ["fill", 0, 0, 0, 0], "Canvas": { "sortingOrder": 5, "overrideSorting": true },
        "Raycaster": {}, "/Play": { "rect": ["top", 0, 0, 100, 100], "Image": {}, "Button": {} } })"};
    int clicks = 0;
};

}    // namespace

TEST_F(BlockerTest, HoldsBackFingersWhileItIsThere) {
    EXPECT_FALSE(IsBlocked());
    SceneObject& blocker = UIUtils::CreateBlocker(Target());
    EXPECT_TRUE(IsBlocked());
    EXPECT_TRUE(IsBlocked()) << "taps do not remove it";
    // Switching it off lets taps through without destroying it, so it can be switched on again.
    blocker.SetActive(false);
    EXPECT_FALSE(IsBlocked());
    blocker.SetActive(true);
    EXPECT_TRUE(IsBlocked());
    Destroy(blocker);
    screen.Frame();
    EXPECT_FALSE(IsBlocked());

    SceneObject& nowhere = SceneObject::Create("Nowhere");
    // An object outside any canvas gives the blocker nothing to lie on.
    EXPECT_THROW(UIUtils::CreateBlocker(nowhere.Add<Rect>()), NullReferenceError);
}

TEST_F(BlockerTest, CanGoAtTheFirstTap) {
    Ref<Button> button;
    UIUtils::CreateBlocker(Target(), button);
    bool isTold = false;
    // Looks at the reference during the click, because the blocker must outlive its own listeners
    // and go only afterwards.
    button->clicked.Add(button.Get(), [&] { isTold = bool(button); });
    EXPECT_TRUE(IsBlocked());
    EXPECT_TRUE(isTold) << "while it is still there";
    // The tap before this one used the blocker up.
    EXPECT_FALSE(IsBlocked());

    const Answer<bool> tapped = UIUtils::CreateBlockerAsync(Target());
    EXPECT_FALSE(tapped.IsGiven());
    EXPECT_TRUE(IsBlocked());
    EXPECT_TRUE(tapped.IsGiven());

    Answer<bool> cancellation;
    const Answer<bool> cancelled = UIUtils::CreateBlockerAsync(Target(), cancellation);
    // Cancelling both removes the blocker and gives the answer, with no tap at all.
    cancellation.Give(true);
    screen.Frame();
    EXPECT_TRUE(cancelled.IsGiven());
    EXPECT_FALSE(IsBlocked());
    EXPECT_TRUE(UIUtils::CreateBlockerAsync(Target(), cancellation).IsGiven()) << "cancelled before it began";
}
