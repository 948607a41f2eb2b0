/*
 * Feeds remote settings from content files to the game and checks whether the rating popup stays
 * enabled and whether a bad value is logged.
 */
#include "Scripts/Meta/RemoteConfig.h"

#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Tests/Scripts/Game/TestGame.h"

// From afar it is decided whether players are asked to rate the game.
TEST(RemoteConfig, SwitchesTheRatingRequest) {
    const std::string version = Application::Version();
    // Case and outer spaces don't matter in the switch, so " false " turns it off. A value that is
    // neither true nor false is complained about and changes nothing. The review value has to
    // match the version exactly: one space more and players are asked again.
    const struct {
        std::string enabled, review;
        bool isAsked, isComplained;
    } cases[] = {{"True", "", true, false},
                 {" false ", "", false, false},
                 {"no", "", true, true},
                 {"false alarm", "", true, true},
                 {"true", version, false, false},
                 {"true", version + " ", true, false}};
    TestGame game;
    UIAppRatingRequestPopup& popup = GameUI::Instance().Screen<UIAppRatingRequestPopup>();
    int index = 0;
    for (const auto& test : cases) {
        const std::string file = "Remote" + std::to_string(index++);
        game.Write(file, R"({ "DummyRemoteConfig": { "_testConfig": [
            { "Key": "rateme_enabled", "Value": ")" + test.enabled + R"(" },
            { "Key": "review_mode", "Value": ")" + test.review + R"(" } ] } })");
        // All cases share this popup, so the result of the one before has to be undone.
        popup.Enabled = true;
        Instantiate(Content::Load<SceneObject>(file));
        game.Frame();
        EXPECT_EQ(popup.Enabled, test.isAsked) << file;
        EXPECT_EQ(game.TakeTroubles().size(), test.isComplained ? 1u : 0u) << file;
    }
}
