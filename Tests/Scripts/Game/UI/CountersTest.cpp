/*
 * Checks the HUD's counters for gold, items and energy against what the player and the crew really
 * have. The tests change the inventory or the crew, let the game run for part of an animation or
 * all of it, and read texts, counts and sizes from the scene. Waiting times matter: many checks
 * lie just before or just after a counter arrives, leaves or is laid out.
 */
#include <optional>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Rect.h"
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UIEnergyBar.h"
#include "Scripts/Game/UI/UIGold.h"
#include "Scripts/Game/UI/UIItem.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Tests/Scripts/Game/UI/Hud.h"

/// What the player has, as the HUD tells it.
using Counters = Hud;

TEST_F(Counters, GoldAppearsWithTheFirstCoinAndCountsUp) {
    SceneObject& gold = UI().UIGold()->sceneObject();
    PlayerInventory& inventory = Belongings();
    const auto shown = [&] { return Words(*gold.Find("Count")); };
    EXPECT_FALSE(gold.IsActive());

    inventory.AddGold(1'000'000);
    EXPECT_TRUE(gold.IsActive());
    game.Run(0.5);
    EXPECT_NE(shown(), "1 000 000") << "it still counts";
    // This gain comes in the middle of counting; the counter takes up the new goal and reaches it
    // within 1.1 seconds.
    inventory.AddGold(234'567);
    game.Run(1.1);
    EXPECT_EQ(shown(), "1 234 567");
    // With true the counter jumps to 1 234 567 - 1 234 000 = 567 without a frame in between.
    inventory.RemoveGold(1'234'000, true);
    EXPECT_EQ(shown(), "567");

    EXPECT_FALSE(UI().UIGold()->DisplayPlusButton());
    game.TravelTo("Hub");
    EXPECT_TRUE(UI().UIGold()->DisplayPlusButton()) << "the shop is at home";
    game.Restart();
    game.Frame();
    // The old reference belongs to the world before the restart, so the counter is looked up anew.
    // It shows the saved gold without counting up from 0.
    EXPECT_EQ(Words(*UI().UIGold()->sceneObject().Find("Count")), "567");
}

TEST_F(Counters, ItemsAppearCountAndLeave) {
    const auto wood = game.Data<ItemData>("ITEM.Wood"), stone = game.Data<ItemData>("ITEM.Stone");
    PlayerInventory& inventory = Belongings();
    UIItems& items = *UI().Items();
    const CanvasGroup& title = *items.sceneObject().Find("Title")->Get<CanvasGroup>();
    EXPECT_EQ(title.Alpha(), 0) << "there is nothing below it";

    inventory.AddItems(wood, 12);
    const Ref<UIItem> counter = items.Get(wood);
    ASSERT_TRUE(counter);
    EXPECT_TRUE(counter->sceneObject().IsActive());
    game.Run(0.3);
    // At 0.3 seconds the number is on its way, at 0.9 it has arrived.
    EXPECT_GT(counter->DisplayedCount(), 0);
    EXPECT_LT(counter->DisplayedCount(), 12);
    EXPECT_EQ(title.Alpha(), 1);
    game.Run(0.6);
    EXPECT_EQ(counter->DisplayedCount(), 12);
    inventory.RemoveItems(wood, 1);
    EXPECT_EQ(counter->DisplayedCount(), 11) << "a single one jumps";
    game.Run(0.9);
    EXPECT_TRUE(counter->sceneObject().IsActive());
    game.Run(0.5);
    EXPECT_FALSE(counter->sceneObject().IsActive()) << "a second later it leaves";
    EXPECT_EQ(title.Alpha(), 0);

    // Requests are counted: two were made, so after one is taken back the counter stays, even with
    // 0 in stock. Each RegisterShow needs its own UnregisterShow.
    for (int i = 0; i < 2; ++i) items.RegisterShow(stone);
    game.Run(5);
    items.UnregisterShow(stone);
    game.Run(5);
    EXPECT_EQ(Words(items.Get(stone)->sceneObject()), "0");
    EXPECT_TRUE(items.Get(stone)->sceneObject().IsActive()) << "somebody still asks for it";
    inventory.AddItems(wood, 1);
    // Wood has the older counter, but it left and came back, so it now stands behind Stone.
    EXPECT_GT(counter->sceneObject().SiblingIndex(), items.Get(stone)->sceneObject().SiblingIndex());
    items.UnregisterShow(stone);
    game.Run(1.5);
    EXPECT_FALSE(items.Get(stone)->sceneObject().IsActive());

    game.TravelTo("Hub");
    EXPECT_FALSE(items.Get(wood)) << "the rucksack stays on its island";
    EXPECT_EQ(Words(items.sceneObject()), "Warehouse");
    game.TravelTo("01");
    // The island kept its rucksack while the player was away: 12 - 1 + 1 = 12.
    EXPECT_EQ(items.Get(wood)->Count(), 12);
    EXPECT_EQ(Words(items.sceneObject()), "Rucksack");
}

TEST_F(Counters, ItemsKeepToTheirColumnWheneverTheyAppear) {
    const auto wood = game.Data<ItemData>("ITEM.Wood");
    UIItems& items = *UI().Items();
    const auto corner = [](const SceneObject& part) { return Vector2(part.Get<Rect>()->WorldCorners()[2]); };
    // The HUD is hidden as long as the Modal lives; the optional lets the test end it before the
    // scope does.
    std::optional<Modal> voyage{std::in_place};
    items.RegisterShow(wood);
    game.Run(0.1);
    voyage.reset();
    game.Run(1);
    const Ref<UIItem> counter = items.Get(wood);
    const Vector2 place = corner(counter->sceneObject());
    EXPECT_NEAR(place.x, corner(*items.sceneObject().Find("Title")).x, 1) << "it came while the HUD was hidden";

    items.UnregisterShow(wood);
    while (counter->CanvasGroup()->Alpha() == 1) game.Frame();
    // The counter has just begun to fade, so the new request catches it on its way out.
    items.RegisterShow(wood);
    game.Run(1);
    ExpectNear(corner(counter->sceneObject()), place, "it was wanted again while it left");
}

TEST_F(Counters, TheEnergyBarHasAPartForEachStage) {
    UIEnergyBar& bar = *UI().EnergyBar();
    SceneObject& room = *bar.sceneObject().Find("Room/Bar");
    // Inactive separators are left out, which matters when the bar shrinks from 6 stages to 3.
    const auto separators = [&] {
        const auto& parts = room.Children();
        return std::count_if(parts.begin(), parts.end(), [](const SceneObject* part) {
            return part->IsActiveSelf() && part->Name().starts_with("Separator");
        });
    };
    const float width = room.Get<Rect>()->Width();
    struct Case {
        int stages;
        float energy, widthFactor;
        const char* color;
    };
    // From two stages on the width is half the first width per stage: 3 give 1.5 and 6 give 3. One
    // stage keeps the full width as well.
    for (const Case& c : {Case{1, 0.2f, 1, "#FF9400"}, {2, 1, 1, "#61FF00"}, {6, 3, 3, "#00C4FF"}, {3, 2, 1.5f, "#00FFB0"}}) {
        TheCrew().SetEnergyMaxStage(c.stages);
        TheCrew().SetEnergy(c.energy);
        game.Frame();
        EXPECT_EQ(separators(), c.stages - 1);
        EXPECT_NEAR(room.Get<Rect>()->Width(), width * c.widthFactor, 0.01f) << c.stages;
        const Image& fill = *room.Find("Fill")->Get<Image>();
        EXPECT_NEAR(fill.FillAmount(), c.energy / float(c.stages), 0.001f);
        // The colour follows the energy, not the fill: 1 of 2 and 3 of 6 are both half full but
        // differ. Seven characters are "#" and the colour without its alpha.
        EXPECT_EQ(fill.Color().ToHex().substr(0, 7), c.color);
    }
}
