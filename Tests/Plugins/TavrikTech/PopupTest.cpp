/*
 * Drives a popup by taps and by direct calls through its four states: hidden, showing, shown and
 * hiding. LoggedPopup writes a word for each hook that is called, and the tests take the log after
 * each step to check both which hooks ran and in what order. The Open and Close buttons are wired
 * to Show and Hide in the screen's JSON.
 */
#include "Plugins/TavrikTech/UI/UIPopup.h"

#include "Engine/Interface/Control.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

using State = UIPopup::DisplayStateType;

/// Notes what happens to it.
class LoggedPopup : public UIPopup {
public:
    std::string log;

    FIELDS(UIPopup)

protected:
    void OnShowing() override { log += "showing "; }
    void OnShown() override { log += "shown "; }
    void OnHiding() override { log += "hiding "; }
    void OnHidden() override { log += "hidden "; }
};
COMPONENT(LoggedPopup)

class PopupTest : public testing::Test {
protected:
    // Returns the log and empties it, so each check sees only what happened since the last one.
    std::string TakeLog() { return std::exchange(popup.log, ""); }
    // An alpha of exactly 1 means that the fade has ended, not merely begun.
    bool IsOpen() const { return content.IsActive() && content.Get<CanvasGroup>()->Alpha() == 1; }

    TestScreen screen{R"(
        "/Open": { "rect": ["top", 0, 0, 200, 100], "Image": {}, "Button": { "clicked": [["/Popup", "LoggedPopup.Show"]] } },
        "/Popup": { "rect": ["center", 50, 90, 600, 600], "LoggedPopup": { "_content": "/Popup/Content", "_forceFullscreen": true },
            "/Content": { "active": false, "rect": ["center", 0, 0, 600, 600], "CanvasGroup": {}, "Image": {},
                "/Close": { "rect": ["center", 0, 0, 100, 100], "Image": {},
                            "Button": { "clicked": [["/Popup", "LoggedPopup.Hide"]] } } } })"};
    // Both references point into screen, which therefore has to be declared before them.
    LoggedPopup& popup = screen.Get<LoggedPopup>("Popup");
    SceneObject& content = screen["Popup/Content"];
};

}    // namespace

TEST_F(PopupTest, OpensAndClosesByTouchWhileTheGameStandsStill) {
    // With a time scale of 0 the popup can only move if it runs on unscaled time.
    Time::SetScale(0);
    screen.Tap("Open");
    EXPECT_EQ(TakeLog(), "showing ");
    EXPECT_EQ(popup.DisplayState(), State::Showing);
    EXPECT_EQ(screen.Get<Rect>("Popup").WorldCorners()[2], Vector3(1080, 1920, 0)) << "it covers the screen";
    // The content starts larger than its final size and shrinks to 1.
    EXPECT_GT(content.LocalScale().x, 1);
    screen.Run(0.2);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(content.LocalScale().x, 1);
    EXPECT_EQ(TakeLog(), "shown ");

    screen.Tap("Popup/Content/Close");
    EXPECT_EQ(TakeLog(), "hiding ");
    screen.Run(0.2);
    EXPECT_FALSE(content.IsActive());
    EXPECT_EQ(TakeLog(), "hidden ");
    popup.Hide();
    popup.HideInstant();
    EXPECT_EQ(TakeLog(), "") << "it is closed already";
}

TEST_F(PopupTest, ReopenedRightAfterClosingItStaysOpen) {
    popup.Show();
    screen.Run(0.2);
    popup.Hide();
    screen.Frames(3);
    TakeLog();
    popup.Show();
    EXPECT_EQ(TakeLog(), "") << "on its way out it cannot be called back";

    // The call to Show() was dropped, not put off. Once HideInstant() has ended the hiding, a new
    // Show() works as usual.
    popup.HideInstant();
    EXPECT_EQ(TakeLog(), "hidden ");
    popup.Show();
    screen.Run(0.5);
    EXPECT_EQ(TakeLog(), "showing shown ");
    EXPECT_TRUE(IsOpen());

    popup.Hide();
    screen.Frames(8);
    // If this second call started the hiding afresh, the 4 frames left would be too few to finish
    // it.
    popup.Hide();
    screen.Frames(4);
    EXPECT_FALSE(content.IsActive()) << "asked twice, it closes no later";
}

TEST_F(PopupTest, LetsOthersWaitForIt) {
    // A closed popup answers at once. The same question asked below, while it opens, waits until
    // hiding begins.
    EXPECT_TRUE(popup.WaitForHidingAsync().IsGiven());
    const Answer<bool> shown = popup.WaitForShownAsync();
    popup.Show();
    const Answer<bool> hiding = popup.WaitForHidingAsync();
    // Written ::Run because testing::Test has a Run of its own, which would be found first.
    const SequenceHandle hidden = ::Run(popup.WaitForHiddenCoroutine(), nullptr);
    EXPECT_FALSE(shown.IsGiven());
    screen.Run(0.25);
    EXPECT_TRUE(shown.IsGiven());
    EXPECT_FALSE(hiding.IsGiven());
    popup.Hide();
    screen.Frames(2);
    EXPECT_TRUE(hiding.IsGiven());
    // Hiding has begun after two frames but has not ended, which is what sets the two waits apart.
    EXPECT_TRUE(hidden.IsRunning());
    screen.Run(0.25);
    EXPECT_FALSE(hidden.IsRunning());
}
