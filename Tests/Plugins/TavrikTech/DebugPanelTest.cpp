/*
 * Tries the debug panel through a small subclass whose commands move a gold counter. AddCommands
 * registers methods, the panel makes a button for each from a template in the prefab, and
 * submitting a button runs its method and brings the other buttons up to date. The debug build has
 * to be switched on before the panel is instantiated, or there is none; the fixture does this and
 * then hides the panel.
 */
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Debug/UIDebugPanel.h"
#include "Tests/TestWorld.h"

namespace {

class CheatPanel : public UIDebugPanel {
public:
    int gold = 0;

    FIELDS(UIDebugPanel)

protected:
    void AddCommands() override {
        DEBUG_COMMAND(AddGold);
        // Order sorts before registration does: -1 comes first, AddGold without an order next, and
        // 1 last.
        DEBUG_COMMAND(
            SpendGold, .Name = "Buy a parrot", .Order = -1, .Validate = [this] { return gold >= 100; });
        DEBUG_COMMAND(
            Count, .NameGetter = [this] { return std::to_string(gold) + " gold"; }, .Order = 1);
    }

private:
    // A button passes no amount, so each press adds the default 100.
    void AddGold(int amount = 100) { gold += amount; }
    void SpendGold() { gold -= 100; }
    void Count() {}
};
COMPONENT(CheatPanel)

class DebugPanelTest : public testing::Test {
protected:
    DebugPanelTest() {
        Application::SetDebugBuild(true);
        world.Write("Cheats", R"({ "is": "Interface/DebugPanel",
            "CheatPanel": { "_panel": "/Panel", "_debugButtonTemplate": "/Panel/Content/List/Content/Button" } })");
        cheats = Instantiate(Content::Load<CheatPanel>("Cheats"));
        panel = cheats->sceneObject().Find("Panel");
        cheats->Hide();
    }

    // Presses or lifts one finger at a time until the count fits, the last one down leaving first.
    // An unchanged count sends no touch and only lets three frames pass.
    void Touch(int fingers) {
        while (down < fingers) Touches::Press(down++, {100, 100});
        while (down > fingers) Touches::Release(--down, {100, 100});
        world.Frames(3);
    }

    TestWorld world;
    Ref<CheatPanel> cheats;
    Ref<SceneObject> panel;
    int down = 0;
};

}    // namespace

TEST_F(DebugPanelTest, FourFingersShowAndHideIt) {
    struct {
        int fingers;
        // Arriving at four fingers toggles the panel, from below or above. Staying at four,
        // leaving it or passing through to five in one go changes nothing.
        bool isShown;
    } rows[] = {{3, false}, {4, true}, {4, true}, {3, true}, {4, false}, {5, false}, {4, true}};
    for (const auto& row : rows) {
        Touch(row.fingers);
        EXPECT_EQ(panel->IsActive(), row.isShown) << row.fingers;
    }
}

TEST_F(DebugPanelTest, IsNotThereForPlayers) {
    Application::SetDebugBuild(false);
    const Ref<CheatPanel> another = Instantiate(Content::Load<CheatPanel>("Cheats"));
    EXPECT_FALSE(another);
}

TEST_F(DebugPanelTest, HasAButtonForEachCommand) {
    cheats->Show();
    const auto buttons = panel->AllInChildren<Button>();
    ASSERT_EQ(buttons.size(), 3u);
    // Reads the text anew at each call, so it sees a title that changed after a press.
    const auto title = [&](int i) { return buttons[std::size_t(i)]->GetInChildren<Text>()->Written(); };
    EXPECT_EQ(title(0), "Buy a parrot");
    EXPECT_EQ(title(1), "Add Gold");
    EXPECT_EQ(title(2), "0 gold");
    EXPECT_EQ(buttons[1]->sceneObject().Name(), "AddGold Button");

    // With 0 gold Validate refuses; 100 from the next button allows it, with no frame between.
    EXPECT_FALSE(buttons[0]->IsInteractable());
    buttons[1]->Submit();
    EXPECT_TRUE(buttons[0]->IsInteractable());
    EXPECT_EQ(title(2), "100 gold");
    buttons[0]->Submit();
    EXPECT_EQ(cheats->gold, 0);
}
