/*
 * Fills one row for each production of the warehouse it belongs to, with the player's stock and
 * the hourly amount. That happens whenever the popup is switched on or Refresh is called. While it
 * is on, Tick renews just the countdown, so a changed stock waits for the next Refresh.
 */
#include "Scripts/Game/UI/WorldSpace/UIWarehousePopup.h"

#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Interactable/WarehouseInteractable.h"
#include "Scripts/Game/UI/WorldSpace/UIStoragePopup.h"

COMPONENT(UIWarehousePopupItem)
COMPONENT(UIWarehousePopup)

namespace {
constexpr double NextArrivalInterval = 0.5;
}

void UIWarehousePopup::OnCreated() {
    UIWorldspacePopup::OnCreated();
    _target = GetInParents<WarehouseInteractable>(true).Get();
}

void UIWarehousePopup::OnActivated() {
    UIWorldspacePopup::OnActivated();
    Refresh();
    RefreshNextArrival();
}

void UIWarehousePopup::Refresh() {
    const auto productions = _target->GetProductions();
    for (std::size_t i = 0; i < productions.size(); ++i) {
        const UIWarehousePopupItem& item = _items.Show(i, _templateItem);
        item.Stock->SetData(productions[i].Data());
        item.Stock->Refresh(_target->GetItemCount(productions[i].Data()), WarehouseInteractable::MaxCount);
        item.ProductionText->SetText(std::to_string(productions[i].Count()) + "<size=80%>/h");
    }
    // Rows from a longer list before would otherwise stay visible with old numbers.
    _items.HideFrom(productions.size());
    _itemsUI->SetActive(!productions.empty());
    _emptyUI->SetActive(productions.empty());
}

void UIWarehousePopup::Tick() {
    if (Time::RealNow() - _lastNextArrivalRefreshTime >= NextArrivalInterval) RefreshNextArrival();
}

void UIWarehousePopup::RefreshNextArrival() {
    // With 61.2 seconds left this gives 62, shown as "1m 2s"; exactly 60 stays 60, shown as "1m
    // 0s".
    const int left = int(_target->GetNextArrivalTimeLeft() + 0.999);    // a started second counts as a whole one
    _nextArrivalText->SetText("Next Arrival: " + std::to_string(left / 60) + "m " + std::to_string(left % 60) + "s");
    _lastNextArrivalRefreshTime = Time::RealNow();
}
