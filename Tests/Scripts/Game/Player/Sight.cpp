/*
 * Turns what is on the screen into plain values for the simulated players: wishes from boards, the
 * target of the arrow, islands worth a visit, controls that a finger would hit. Nothing is kept
 * between calls; each looks things up again in the running game. Cooking and Account need a level
 * to be loaded, and BarOf takes the game that Cooking returned. Account sums up progress as a list
 * of numbers, made only to be compared with an earlier one.
 */
#include "Tests/Scripts/Game/Player/Sight.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Screen.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICookingMinigame.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UITutorialInteractiveStep.h"
#include "Scripts/Game/UI/UIWorldMap.h"
#include "Scripts/Game/UI/UIWorldMapIsland.h"
#include "Scripts/Game/UI/WorldSpace/UIBuilding.h"
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"
#include "Scripts/Game/UI/WorldSpace/UIFactory.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"

namespace {

Ref<ItemData> ItemOn(const Image& icon) {
    const auto& items = GameResources::Instance().ItemDatas();
    // An item is known by its picture alone, so of two with the same sprite the first is taken.
    // Null if no item has it.
    const auto found = std::ranges::find(items, icon.Sprite(), [](const auto& item) { return item->Icon(); });
    return found == items.end() ? nullptr : *found;
}

std::vector<Sight::Wish> WishesOn(const UIItemsNeeded& board) {
    std::vector<Sight::Wish> wishes;
    if (!board.IsActive()) return wishes;
    for (const UIItemNeeded* line : board.AllInChildren<UIItemNeeded>()) {
        // The amount is the number as written on the board. The text has to begin with one, as
        // stoi throws otherwise; what follows the digits is ignored.
        wishes.push_back({ItemOn(*line->ItemIcon), std::stoi(line->CostText->Written())});
    }
    return wishes;
}

Vector2 MiddleOf(const Component& control) {
    const auto corners = control.Get<Rect>()->WorldCorners();
    // Corners 0 and 2 lie across from each other: (100, 200) and (300, 260) give (200, 230).
    return (corners[0] + corners[2]) * 0.5f;
}

}    // namespace

std::vector<Sight::Wish> Sight::WishesOf(const Interactable& piece) {
    if (const auto* tile = dynamic_cast<const UnlockableTileInteractable*>(&piece)) {
        // The amount comes from the tile itself, so it may be told only while the sign is
        // displayed.
        if (!tile->IsUIDisplayed()) return {};
        return {{GameResources::Instance().GetData<ItemData>("ITEM.Tool"), tile->RequiredGoldLeft()}};
    }
    const Ref<UIBuilding> site = piece.GetInChildren<UIBuilding>();
    // A site's own board goes first; other pieces, such as the ship, are searched for one
    // directly.
    const Ref<UIItemsNeeded> board = site ? site->UIItemsNeeded() : piece.GetInChildren<UIItemsNeeded>();
    return board ? WishesOn(*board) : std::vector<Wish>();
}

bool Sight::ShowsProgress(const BuildingInteractable& site) {
    const Ref<UIBuilding> board = site.GetInChildren<UIBuilding>();
    return board && board->UIEtaProgress()->IsActive();
}

Ref<SceneObject> Sight::Hint() {
    const Ref<AidArrow> arrow = Game::Instance().AidArrow();
    return arrow && arrow->IsActive() ? arrow->CurrentTarget() : nullptr;
}

std::optional<Vector2> Sight::Lesson() {
    const Ref<UITutorialInteractiveStep> frame = GameUI::Instance().GetInChildren<UITutorialInteractiveStep>();
    return frame ? std::optional(MiddleOf(*frame)) : std::nullopt;
}

Ref<Control> Sight::IslandToSee() {
    Ref<Control> found;
    for (const UIWorldMapIsland* island : GameUI::Instance().Screen<UIWorldMap>().AllInChildren<UIWorldMapIsland>()) {
        const Ref<Text> badge = island->sceneObject().Find("Chests/Count")->Get<Text>();
        // A hidden badge reads as empty, has no slash and is passed over below.
        const std::string count = badge->IsActive() ? badge->Written() : "";
        const std::size_t slash = count.find('/');
        // "3/3" is done with and skipped, "1/3" has chests left, and "0/?" differs on both sides
        // and so stays in.
        if (slash == std::string::npos || count.substr(0, slash) == count.substr(slash + 1)) continue;
        // The first island with chests left is kept, but one with a question mark replaces
        // whatever was found before it.
        if (!found || count.ends_with("?")) found = island->Get<Control>();
    }
    return found;
}

bool Sight::CanBePressed(const Control& control) {
    const Vector2 place = MiddleOf(control);
    if (!control.IsUsable() || !Screen::SafeArea().Contains(place)) return false;
    // Being usable is not enough: something may lie on top. The press must land on the control or
    // on a part of it, such as its label.
    const Ref<SceneObject> touched = Pointers::ObjectAt(place);
    return touched && touched->IsIn(control.sceneObject());
}

std::vector<Control*> Sight::Buttons() {
    std::vector<Control*> buttons = GameUI::Instance().AllInChildren<Control>();
    std::erase_if(buttons, [](const Control* control) { return !CanBePressed(*control); });
    return buttons;
}

Ref<Button> Sight::Offer() {
    const Ref<Button> button = GameUI::Instance().Screen<UIInteractableButtons>().GetInChildren<Button>();
    return button && CanBePressed(*button) ? button : nullptr;
}

Ref<UICookingMinigame> Sight::Cooking() {
    const Ref<CookingPotInteractable>& pot = GameLevel::Current()->CookingPotInteractable();
    return pot && pot->IsPlaying ? pot->GetInChildren<UICookingMinigame>(true) : nullptr;
}

Sight::Bar Sight::BarOf(const UICookingMinigame& game) {
    const SceneObject& bar = *game.sceneObject().Find("Cooking/Room/Frame/Bar");
    const Rect& green = *bar.Find("Green")->Get<Rect>();
    const Area area = bar.Get<Rect>()->Local();
    // The cursor's position is scaled to the bar: on a bar from -200 to 200 a cursor at 50 gives
    // 250 / 400 = 0.625. The anchors of the green are fractions of the bar already, so all three
    // can be compared.
    return {(bar.Find("Cursor")->LocalPosition().x - area.min.x) / (area.max.x - area.min.x), green.AnchorMin().x,
            green.AnchorMax().x};
}

std::vector<float> Sight::Account() {
    const GameLevel& island = *GameLevel::Current();
    const PlayerInventory& rucksack = Belongings();
    // The entries have no labels, and their number depends on the island, so two accounts are only
    // good for telling whether they are equal.
    std::vector<float> account{float(rucksack.Items().TotalDataCount()), float(rucksack.Cards().TotalDataCount()),
                               float(TheCrew().Crewmates().size()), float(island.Index())};
    for (const auto& site : island.Pieces<BuildingInteractable>()) account.push_back(site->BuildPercentage());
    for (const auto& station : island.Pieces<Factory>()) {
        const Ref<UIFactory> popup = station->GetInChildren<UIFactory>(true);
        const bool isSeen = popup && popup->IsEnabled();
        // Work at a station counts only while its popup is shown. Otherwise the entry stays 0, and
        // a station working unseen does not look like an event.
        account.push_back(isSeen ? station->Progress() : 0);
    }
    for (const auto& tile : island.Tiles()) account.push_back(float(tile->RequiredGoldLeft()));
    if (const auto& pot = island.CookingPotInteractable()) account.push_back(float(pot->MealsCount()));
    return account;
}
