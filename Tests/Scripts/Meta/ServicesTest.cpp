/*
 * Tests advertisements and analytics through what they write to the log. The fixture gathers every
 * message, and TakeLog hands over the text and empties it, so a test first clears old messages,
 * then acts, then compares. The connection and the date are simulated, which lets a test lose the
 * internet or skip a minute at will. Kiosk stands in for whoever is paid when a film has been
 * watched or told when it fails.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/UI/UIAdButton.h"
#include "Scripts/Meta/QubrinAnalytics.h"
#include "Tests/TestWorld.h"

namespace {

using Application::Connection;

class Services : public testing::Test {
protected:
    Services() {
        _listener = Log::AddListener([this](const LogMessage& message) { _log += message.text + "\n"; });
    }
    // The listener holds this fixture's address. It goes before the members do, since world is
    // destroyed after _log and may still log while closing.
    ~Services() override { Log::RemoveListener(_listener); }

    std::string TakeLog() { return std::exchange(_log, ""); }
    static void Tap(const Component& screen, const char* button) {
        screen.sceneObject().Find(button)->Get<Button>()->Submit();
    }

    TestWorld world;

private:
    std::string _log;
    int _listener;
};

/// Sells a film for a coin.
struct Kiosk : Component {
    int coins = 0, apologies = 0;
    void Pay() { ++coins; }
    void Apologise() { ++apologies; }
    FIELDS(Component)
};
COMPONENT(Kiosk)

}    // namespace

TEST_F(Services, RewardWhoeverWatchesAFilm) {
    SceneObject& stand = Instantiate(Content::Load<SceneObject>("Interface/UIAdButton"));
    UIAdButton& film = *stand.GetInChildren<UIAdButton>();
    Kiosk& kiosk = stand.Add<Kiosk>();
    film.Placement = "Kiosk";
    film.OnAdShown = Handler<>(&kiosk, &Kiosk::Pay);
    film.OnAdError = Handler<>(&kiosk, &Kiosk::Apologise);
    const Ref<SceneObject> error = stand.Find("Error");
    const auto expect = [&](bool isUsable, const std::string& reason) {
        EXPECT_EQ(film.Get<Button>()->IsInteractable(), isUsable);
        EXPECT_EQ(error->IsActive() ? error->GetInChildren<Text>()->Written() : "", reason);
    };

    Application::SetInternetConnection(Connection::LocalNetwork);
    // Long enough for the button to look at the connection again.
    world.Run(0.6);
    expect(true, "");
    TakeLog();
    film.Get<Button>()->Submit();
    EXPECT_EQ(TakeLog(), "ADS ► Fake RV show Kiosk\n");

    Application::SetInternetConnection(Connection::None);    // since the last look
    // The button has not noticed the loss yet and still takes the press. The film fails, so there
    // is an apology instead of a second coin, and the reason appears at once.
    film.Get<Button>()->Submit();
    expect(false, "No internet");
    EXPECT_EQ(kiosk.coins, 1);
    EXPECT_EQ(kiosk.apologies, 1);

    // Switched off by the game, the button gives no reason, even though there is still no
    // internet.
    film.SetIsInteractable(false);
    expect(false, "");
    Application::SetInternetConnection(Connection::CarrierNetwork);
    // Looks at the connection right away: no time passes before the check.
    film.SetIsInteractable(true);
    expect(true, "");
}

TEST_F(Services, OfAdvertisementsCanBeTried) {
    const SceneObject& screen = Instantiate(Content::Load<SceneObject>("Interface/AdsTest"));
    const Component& root = *screen.Get<Image>();
    world.Frame();
    Application::SetInternetConnection(Connection::LocalNetwork);
    TakeLog();
    Tap(root, "Film");
    EXPECT_EQ(TakeLog(), "") << "nobody has asked yet whether there is one";
    Tap(root, "Refresh");
    Tap(root, "Film");
    // This screen names no placement, so the message ends in a space after "show".
    EXPECT_EQ(TakeLog(), "ADS ► Fake RV show \nRewardedVideo shown correctly\n");
    Application::SetInternetConnection(Connection::None);
    Tap(root, "Picture");
    EXPECT_EQ(TakeLog(), "Interstitial shown with errors\n");
    Tap(root, "Refresh");
    EXPECT_TRUE(screen.Find("Status")->Get<Text>()->Written().starts_with("Internet reachability: None\n"));
    EXPECT_FALSE(screen.Find("Film")->Get<Button>()->IsInteractable());
}

TEST_F(Services, ThatCannotBeReachedLeaveTheirEventsInTheLog) {
    world.Write("Moulds/[ANALYTICS]", R"({ "QubrinAnalytics": {} })");
    Analytics::Instance().Initialize();
    Time::SkipDate(7);
    // Levels are counted from 0 in the game and from 1 in the events, so LevelStarted(0) is logged
    // as 1, while a card's level 3 stays 3. Design events carry the 7 seconds played as their
    // value, except for IAPSuggested, which carries the price.
    const struct {
        void (*send)(Analytics& analytics);
        const char* logged;
    } events[] = {
        {[](Analytics& a) { a.LevelStarted(0); }, "LevelStarted(1)"},
        {[](Analytics& a) { a.LevelReturned(0); }, "DesignEvent(Levels:Returned:1, 7)"},
        {[](Analytics& a) { a.LevelChestOpened(1, "X"); }, "DesignEvent(Levels:ChestOpened:2:X, 7)"},
        {[](Analytics& a) { a.CardUpgraded("C", 3); }, "DesignEvent(Card:Upgraded:C:3, 7)"},
        {[](Analytics& a) { a.IAPSuggested("Pack", 4.5f); }, "DesignEvent(IAPSuggested:Pack, 4.5)"},
        {[](Analytics& a) { a.IAPStarted("Pack", 4.5f); }, "InAppPurchase(Pack, USD, 4.5, , , False)"},
    };
    for (const auto& event : events) {
        TakeLog();
        event.send(Analytics::Instance());
        EXPECT_EQ(TakeLog(), std::string("PUBLISHER ► Not sent: ") + event.logged + "\n");
    }
}

TEST_F(Services, HearEachMinuteHowLongThePlayerHasPlayed) {
    world.Write("Moulds/[ANALYTICS]", R"({ "QubrinAnalytics": {} })");
    Analytics::Instance().Initialize();
    const auto play = [this](double seconds) {
        TakeLog();
        Time::SkipDate(seconds);
        world.Frame();
        const std::string log = TakeLog();
        const std::size_t start = log.find("PlaytimeReached:");
        // Cuts out the number between "PlaytimeReached:", which is 16 characters long, and the
        // closing bracket. It is empty if no such event was logged.
        return start == std::string::npos ? "" : log.substr(start + 16, log.find(')') - start - 16);
    };
    EXPECT_EQ(play(59), "");
    EXPECT_EQ(play(3), "62");
    // 121 seconds in all, and still nothing: the next event is due 60 seconds after the last one,
    // at 122 and not at 120.
    EXPECT_EQ(play(59), "");
    world->Quit();
    world.Restart(3600);
    Analytics::Instance().Initialize();
    // The play time is still 121, since the hour between the runs is left out. One second more
    // makes it 122.
    EXPECT_EQ(play(0), "");
    EXPECT_EQ(play(1), "122") << "counted on from the run before";
}
