/*
 * Taps through the settings, the pages they link to and the help, and checks both what the
 * controls show and what they change in sound, vibration and picture detail. The fixture's Tap
 * finds a control by its path under GameUI, and its Thumb presses it while the game runs on.
 * Choices have to outlive a restart, and the help has to give back the player's movement when it
 * closes. The last test needs no screen: it loads links from small content files and compares the
 * addresses they build.
 */
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Engine/System/Haptics.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UILink.h"
#include "Scripts/Game/UI/UITutorialPopup.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

class SettingsScreen : public testing::Test {
protected:
    /// On whichever screen it is.
    void Tap(const char* path) {
        // GameUI is looked up at every call, because player.Restart() would leave a kept reference
        // pointing into the run before.
        player.Tap(*GameUI::Instance().sceneObject().Find(path)->Get<Control>());
        // Gives a screen that the tap opens or closes time to change before the next path is
        // looked up.
        player.Run(0.3);
    }
    static bool IsOn(const std::string& toggle) {
        const std::string path = "Settings/Column/Sheet/Content/" + toggle;
        return GameUI::Instance().sceneObject().Find(path)->Get<Toggle>()->IsOn();
    }

    Thumb player;
};

}    // namespace

TEST_F(SettingsScreen, KeepsWhatThePlayerWants) {
    Tap("HUD/Buttons/Settings");
    EXPECT_TRUE(GameUI::Instance().IsHUDHidden());
    for (const char* toggle : {"Sounds/Switch", "Vibration/Switch", "Choices/Medium"}) {
        EXPECT_TRUE(IsOn(toggle)) << toggle;
    }

    // Taps the words beside the switch, which have to turn it just as the switch itself does.
    player.Tap(*GameUI::Instance().sceneObject().Find("Settings/Column/Sheet/Content/Sounds/Label")->Get<Text>());
    Tap("Settings/Column/Sheet/Content/Vibration/Switch");
    Tap("Settings/Column/Sheet/Content/Choices/Low");
    // The first pass checks the settings just after the taps, the second after a restart with the
    // screen opened anew, so there they can only come from what was kept.
    for (int run = 1; run <= 2; ++run) {
        SCOPED_TRACE(run);
        EXPECT_LT(AudioMixer::Main()->Parameter("Master"), -50);
        EXPECT_FALSE(Haptics::IsEnabled());
        EXPECT_EQ(Screen::PictureDetail().shadowSize, 0);
        EXPECT_LT(Screen::PictureDetail().grassDistance, 50);
        for (const char* toggle : {"Sounds/Switch", "Vibration/Switch", "Choices/Medium", "Choices/High"}) {
            EXPECT_FALSE(IsOn(toggle)) << toggle;
        }
        EXPECT_TRUE(IsOn("Choices/Low"));
        Tap("Settings/Column/Close");
        EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
        if (run == 2) break;
        player.Restart();
        Tap("HUD/Buttons/Settings");
    }
}

TEST_F(SettingsScreen, LeadsToPagesAndToSupport) {
    std::vector<std::string> opened;
    Application::SetOpener([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    Tap("HUD/Buttons/Settings");
    Tap("Settings/Column/Sheet/Content/Terms");
    Tap("Settings/Column/Sheet/Content/Privacy");
    // Ends the test if a page did not open. The two addresses so far are paths of files, so the
    // loop can look for them on disk.
    ASSERT_EQ(opened.size(), 2u);
    for (const std::string& page : opened) EXPECT_TRUE(std::filesystem::exists(page)) << page;
    Tap("Settings/Column/Sheet/Content/Support");
    EXPECT_TRUE(opened.back().starts_with("mailto:"));
}

TEST_F(SettingsScreen, LeadsToHelpThatIsReadPageByPage) {
    Tap("HUD/Buttons/Settings");
    Tap("Settings/Column/Help");
    const UITutorialPopup& help = GameUI::Instance().Screen<UITutorialPopup>();
    const PageView& pages = *help.GetInChildren<PageView>();
    const Ref<SceneObject> next = help.sceneObject().Find("Column/Sheet/Content/Next");
    // Reads the label afresh at each call, since the same button says "Next" until the last page
    // and "Close" there.
    const auto words = [&] { return next->GetInChildren<Text>()->Written(); };
    EXPECT_TRUE(Game::Instance().Player()->DisableMoveInput());

    player.Run(0.3);
    // Two taps in a row turn only one page, from 0 to 1, because the button ignores a tap that
    // follows too soon.
    player.Tap(*next->Get<Button>());
    player.Tap(*next->Get<Button>());
    EXPECT_EQ(pages.Page(), 1) << "the second tap came too fast to have read it";
    EXPECT_EQ(words(), "Next");
    const auto dots = pages.Pagination()->AllInChildren<Toggle>();
    ASSERT_EQ(int(dots.size()), pages.PageCount());
    // There is one dot for each page, so the last dot leads straight to page PageCount() - 1.
    player.Tap(*dots.back());
    EXPECT_EQ(pages.Page(), pages.PageCount() - 1);
    EXPECT_EQ(words(), "Close");
    // Waits until the button listens again. Seeing the last page is not enough to be done; the
    // help has to be closed from there.
    player.Run(0.6);
    EXPECT_FALSE(help.IsDone());
    player.Tap(*next->Get<Button>());
    EXPECT_FALSE(help.IsActive());
    EXPECT_TRUE(help.IsDone());
    EXPECT_FALSE(Game::Instance().Player()->DisableMoveInput());
    EXPECT_FALSE(GameUI::Instance().IsHUDHidden());
}

TEST(Links, LeadToPagesAndLetters) {
    // Without a type the URL passes through untouched, space included, and a letter without an
    // address gives an empty one. In letters, the first field follows "?" and the next "&". Values
    // are escaped byte by byte in lower-case hex: a space becomes %20, and é, two bytes in UTF-8,
    // becomes %c3%a9. The characters (*-.)_~ stay as they are.
    const struct {
        const char *fields, *url;
    } cases[] = {
        {R"("_url": "https://tidewright.example/a b?c")", "https://tidewright.example/a b?c"},
        {R"("_type": "Email", "_subject": "Ahoy")", ""},
        {R"("_type": "Email", "_email": "kit@tidewright.example")", "mailto:kit@tidewright.example"},
        {R"("_type": "Email", "_email": "kit@tidewright.example", "_body": "1+1=2?\né")",
         "mailto:kit@tidewright.example?body=1%2b1%3d2%3f%0a%c3%a9"},
        {R"("_type": "Email", "_email": "kit@tidewright.example", "_subject": "Two words", "_body": "(*-.)_~")",
         "mailto:kit@tidewright.example?subject=Two%20words&body=(*-.)_~"},
    };
    TestWorld world;
    int index = 0;
    for (const auto& [fields, url] : cases) {
        // A file for each case, Link0, Link1 and so on, so that no case depends on Load noticing a
        // changed file.
        const std::string file = "Link" + std::to_string(index++);
        world.Write(file, std::string(R"({ "UILink": { )") + fields + " } }");
        EXPECT_EQ(Content::Load<UILink>(file).GetUrl(), url);
    }
}
