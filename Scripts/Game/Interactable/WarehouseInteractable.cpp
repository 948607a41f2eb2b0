/*
 * Turns passed hours into goods among the player's belongings. Tick waits until the hour is up and
 * hands the number of whole hours to Collect, which restarts the clock, adds the yield of
 * completed islands and built workshops, and refreshes the popup. GetProductions works out one
 * hour's yield without adding it. The date they share lives in the saved profile.
 */
#include "Scripts/Game/Interactable/WarehouseInteractable.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInventory.h"
#include "Scripts/Game/UI/WorldSpace/UIWarehousePopup.h"

COMPONENT(WarehouseInteractable)

namespace {

constexpr int LevelCollectFrequency = 3600;    // seconds

SaveDate& LastCollectTime() { return Game::Instance().HUB()->WarehouseProfile()->LastCollectTime; }

/// The workshop of the harbour that needs the item; there is one at most.
Ref<Factory> WorkshopFor(const Ref<ItemData>& item) {
    return ListExtender::FirstWhere(GameLevel::Current()->Pieces<Factory>(), [&](const Factory& workshop) {
        return DataCounts::GetCountFrom(workshop.CraftIn(), item) > 0;
    });
}

/// What the item becomes here.
Factory::Items ProductsOf(const Ref<ItemData>& item) {
    const Ref<Factory> workshop = WorkshopFor(item);
    // A workshop that is not built gives an empty list here, though WorkshopFor still finds it.
    return workshop && workshop->LinkedBuildingInteractable()->IsBuild() ? workshop->CraftOut() : Factory::Items();
}

WarehouseInteractable::Productions SentByIslands() {
    WarehouseInteractable::Productions sent;
    for (const Ref<GameLevel>& island : GameResources::Instance().ExpeditionLevels()) {
        if (island->IsCompleted()) DataCounts::AddTo(sent, island->ProducedItems());
    }
    return sent;
}

}    // namespace

WarehouseInteractable::Productions WarehouseInteractable::GetProductions() const {
    Productions productions = SentByIslands();
    // One workshop may use what another makes.
    for (std::size_t i = 0; i < productions.size(); ++i) {
        // The walk goes by index and copies the count first, since AddTo may append to this very
        // list and move its elements. Appended products get their own turn: 10 of an item give 5
        // of its product, and if a workshop takes that, 2 of the next.
        const int half = productions[i].Count() / 2;
        for (const auto& product : ProductsOf(productions[i].Data())) {
            DataCounts::AddTo(productions, product.Data(), half);
        }
    }
    return productions;
}

void WarehouseInteractable::Open() { GameUI::Instance().Screen<UIInventory>().SetEnabled(true); }

void WarehouseInteractable::Tick() {
    if (GetNextArrivalTimeLeft() > 0) return;
    SaveDate& last = LastCollectTime();
    // Whole hours only: 10000 seconds give 2, and the other 2800 are dropped when Collect restarts
    // the clock.
    const int hours = last.ElapsedSeconds() / LevelCollectFrequency;
    if (hours > 0 || last.Ticks < 1) {
        Collect(std::max(hours, 1));
    } else {
        last.SaveNow();    // the clock was wrong, and has been set back
    }
}

void WarehouseInteractable::Collect(int multiplier) {
    LastCollectTime().SaveNow();
    const Productions sent = SentByIslands();
    for (const auto& item : GetProductions()) {
        const std::int64_t count = std::int64_t(item.Count()) * multiplier;
        // What the workshops make comes with what they make it of.
        const int own = WorkshopFor(item.Data()) ? item.Count() : DataCounts::GetCountFrom(sent, item.Data());
        Add(item.Data(), std::int64_t(own) * multiplier);
        for (const auto& product : ProductsOf(item.Data())) Add(product.Data(), count / 2);
    }
    _popup->Refresh();
}

void WarehouseInteractable::Add(const Ref<ItemData>& item, std::int64_t count) {
    // With 9990 owned, 30 arriving become 10. Above MaxCount the difference is negative, and
    // AddItems ignores counts below 1, so nothing is taken away.
    Belongings().AddItems(item, int(std::min<std::int64_t>(count, MaxCount - GetItemCount(item))));
}

int WarehouseInteractable::GetItemCount(const Ref<ItemData>& item) const {
    return Belongings().Items().GetDataCount(item);
}

double WarehouseInteractable::GetNextArrivalTimeLeft() const {
    return LastCollectTime().SecondsUntil(LevelCollectFrequency);
}
