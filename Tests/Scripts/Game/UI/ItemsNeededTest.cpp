#include "Engine/Interface/Text.h"
#include "Scripts/Game/UI/UIItem.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// The popup over a building site, and the site's own count of what it got.
class ItemsNeeded : public testing::Test {
protected:
    using Words = std::vector<std::string>;

    ItemsNeeded()
        : _popup(*Instantiate(Content::Load<SceneObject>("Interface/UIBuilding")).GetInChildren<UIItemsNeeded>()) {}

    static Ref<ItemData> Item(const std::string& name) { return TestGame::Data<ItemData>("ITEM." + name); }
    /// What the player reads on it.
    Words Missing() const {
        Words words;
        for (const UIItemNeeded* line : _popup.AllInChildren<UIItemNeeded>()) {
            words.push_back(line->CostText->Written());
        }
        return words;
    }
    /// The items whose numbers the player still sees when all else has gone from the HUD.
    Words Counters() {
        game.Run(3);
        Words names;
        for (const UIItem* item : GameUI::Instance().Items()->AllInChildren<UIItem>()) {
            names.push_back(item->Data()->Id());
        }
        return names;
    }

    TestGame game;
    UIItemsNeeded& _popup;
    UIItemsNeeded::Counts _delivered = std::make_shared<std::vector<std::int32_t>>();
};

TEST_F(ItemsNeeded, AreListedUntilTheyHaveArrived) {
    *_delivered = {4};
    _popup.Initialize({{Item("Wood"), 15}, {Item("Stone"), 2}}, _delivered);
    EXPECT_EQ(Counters(), Words());
    _popup.SetEnabled(true);
    EXPECT_EQ(Missing(), (Words{"11", "2"}));
    EXPECT_EQ(Counters(), (Words{"ITEM.Wood", "ITEM.Stone"}));

    _popup.RefreshItemsNeededProgress(1, 1);
    EXPECT_EQ(Missing(), (Words{"11", "1"}));
    _popup.RefreshItemsNeededProgress(1, 2);
    EXPECT_EQ(Missing(), Words{"11"});
    EXPECT_EQ(Counters(), Words{"ITEM.Wood"});
    EXPECT_EQ(*_delivered, (std::vector<std::int32_t>{4, 2}));

    _popup.SetActiveItemsNeeded(false);
    EXPECT_EQ(Missing(), Words());
    _popup.SetActiveItemsNeeded(true);
    EXPECT_EQ(Missing(), Words{"11"});
    _popup.SetEnabled(false);
    EXPECT_EQ(Counters(), Words());
}

TEST_F(ItemsNeeded, GiveWayToThoseOfTheNextStep) {
    _popup.Initialize({{Item("Wood"), 1}, {Item("Stone"), 1}, {Item("Clay"), 1}}, _delivered);
    _popup.SetEnabled(true);
    _popup.RefreshItemsNeededProgress(0, 1);
    _popup.RefreshItemsNeededProgress(1, 1);
    _popup.RefreshItemsNeededProgress(2, 1);
    EXPECT_TRUE(_popup.IsDone());
    EXPECT_EQ(Missing(), Words());

    // The site empties its list first, and shows the popup while that still knows the old needs.
    _popup.SetEnabled(false);
    _delivered->clear();
    _popup.SetEnabled(true);
    _popup.Initialize({{Item("Plank"), 3}}, _delivered);
    _popup.RefreshItemsNeededProgress(2, 1);    // was still in the air
    EXPECT_EQ(Missing(), Words{"3"});
    EXPECT_EQ(Counters(), Words{"ITEM.Plank"});
}

}    // namespace
