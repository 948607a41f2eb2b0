/*
 * Starts the game from its "Start" scene as a debug build and presses the buttons of the debug
 * panel by name, checking what each command does to the inventory, the level or the saved game.
 * Commands that load another save ask the application to quit, so the fixture can restart the
 * world and start the scene again. The last test does without the fixture, because that would
 * switch the debug build on.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Engine/System/Preferences.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/UI/UIFPS.h"
#include "Scripts/Game/UI/UIGameDebug.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// The real game as testers have it.
class GameDebug : public testing::Test {
protected:
    GameDebug() { Start(); }

    void Start() {
        // The flag has to be set before the scene is loaded, since the cheats are there or not
        // from the first frame on.
        Application::SetDebugBuild(true);
        Instantiate(Content::Load<SceneObject>("Start"));
        world.Run(0.5);
    }
    void Restart() {
        world->Quit();
        world.Restart();
        Start();
    }
    /// Presses the command's button.
    void Do(const std::string& command) {
        // The command is the button's object name without " Button". The panel is hidden again at
        // once, and one frame lets the command take effect.
        UIGameDebug& panel = GameUI::Instance().Screen<UIGameDebug>();
        panel.Show();
        panel.sceneObject().Find("Panel/Content/List/Content/" + command + " Button")->Get<Button>()->Submit();
        panel.Hide();
        world.Frame();
    }
    static int Count(const char* item) { return Belongings().Items().GetDataCount(TestGame::Data<ItemData>(item)); }

    TestWorld world;
};

}    // namespace

TEST_F(GameDebug, GivesEnergyGoldAndItems) {
    const Crew& crew = TheCrew();
    Do("UpgradeEnergyStage");
    Do("FillEnergy");
    EXPECT_NEAR(crew.Energy(), 2, 0.01);
    Do("EmptyEnergy");
    EXPECT_EQ(crew.Energy(), 0);

    const PlayerInventory& inventory = Belongings();
    Do("AddGold");
    EXPECT_EQ(inventory.Gold(), 1000);
    Do("AddGold");
    // The second press adds 11000, more than the first. Ten more must end above a billion, so the
    // sum may not wrap round into negative numbers.
    EXPECT_EQ(inventory.Gold(), 12000);
    for (int i = 0; i < 10; ++i) Do("AddGold");
    EXPECT_GT(inventory.Gold(), 1'000'000'000) << "there is no more";

    Do("AddItems");
    EXPECT_EQ(Count("ITEM.Wood"), 999);
    EXPECT_EQ(Count("ITEM.Tool"), 0);
    Do("AddTool");
    EXPECT_EQ(Count("ITEM.Tool"), 999);
    Do("AddIngredients");
    EXPECT_EQ(Count("ITEM.Egg"), 999 + 4) << "for two omelettes and a feast";
}

TEST_F(GameDebug, HurriesOn) {
    // Presses the button exactly that many times and returns the speed reached. Three presses lead
    // from 1 to 8, and the fourth goes back to 1, so the waiting below runs at normal speed.
    const auto speedAfter = [this](int presses) {
        while (presses-- > 0) Do("ChangeSpeed");
        return Time::Scale();
    };
    EXPECT_EQ(speedAfter(3), 8);
    EXPECT_EQ(speedAfter(1), 1);

    Do("UnlockAll");
    world.Run(8);
    for (const Ref<BuildingInteractable>& site : GameLevel::Current()->Pieces<BuildingInteractable>()) {
        EXPECT_TRUE(site->IsBuild()) << site->sceneObject().Name();
    }
    EXPECT_TRUE(TheCrew().Contains(TestGame::Data<CrewmateData>("CREW.Lily")));
    Do("NextLevel");
    world.Run(1);
    EXPECT_EQ(GameLevel::Current()->Id(), "LEVEL.02");
}

TEST_F(GameDebug, BeginsElsewhereOrAnew) {
    const struct {
        const char *command, *level, *card;
    } starts[] = {{"LoadSaveStartMap02", "LEVEL.02", "CARD.Axe"},
                  {"LoadSaveStartMap03", "LEVEL.03", "CARD.Swimming"},
                  {"LoadSaveStartHUB", "LEVEL.Hub", "CARD.Kiln"},
                  {"LoadSaveStartMap04", "LEVEL.04", "CARD.Pickaxe"},
                  {"DeleteSave", "LEVEL.01", nullptr}};
    for (const auto& [command, level, card] : starts) {
        SCOPED_TRACE(command);
        // Set to 0 here and read back with a default of 1 after the restart: a 1 shows that the
        // command has wiped the preferences too.
        Preferences::SetInt("UseSounds", 0);
        Do(command);
        EXPECT_TRUE(Application::WantsToQuit());
        Restart();
        EXPECT_EQ(GameLevel::Current()->Id(), level);
        EXPECT_EQ(Preferences::GetInt("UseSounds", 1), 1);
        const auto& ranks = Belongings().CardRanks();
        // With a card named, its rank must be 1. For DeleteSave there is none, so the number of
        // ranked cards is compared instead, and that is 1.
        EXPECT_EQ(card ? ranks.GetDataCount(TestGame::Data<CardData>(card)) : ranks.Count(), 1)
            << "Kit has his own card";
        world.Run(3);
    }
}

TEST_F(GameDebug, ShowsTheFrameRate) {
    const UIFPS& label = GameUI::Instance().Screen<UIFPS>();
    world.Run(1);
    EXPECT_EQ(label.Get<Text>()->Written(), "FPS: 60");
    // A second without game time must not spoil the figure once time goes on.
    GameUI::Instance().SetIsTimePaused(true);
    world.Run(1);
    GameUI::Instance().SetIsTimePaused(false);
    world.Run(2);
    EXPECT_EQ(label.Get<Text>()->Written(), "FPS: 60");
}

TEST(Players, SeeNoCheats) {
    TestWorld world;
    Application::SetDebugBuild(false);
    Instantiate(Content::Load<SceneObject>("Start"));
    world.Frame();
    // Passing true includes inactive objects, so it is not enough for the panel to be hidden: it
    // must not exist.
    EXPECT_FALSE(GameUI::Instance().GetInChildren<UIGameDebug>(true));
    EXPECT_FALSE(GameUI::Instance().GetInChildren<UIFPS>(true));
}
