/*
 * Lists the items a step still needs, one line for each that is missing, and draws a line to the
 * place they belong to. Initialize sets up a step and shares the owner's list of delivered counts;
 * RefreshItemsNeededProgress then changes one count and the running total, and hides the list once
 * the total is reached. While it is active, the counters of missing items are registered with
 * UIItems, and _itemsShown records them so that each registration is taken back once.
 */
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"

#include <numeric>

#include "Engine/Graphics/Lines.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItems.h"

COMPONENT(UIItemNeeded)
COMPONENT(UIItemsNeeded)

namespace {
constexpr float IndicatorHeight = 20;    // of the line's end above what it points at
}

void UIItemsNeeded::Initialize(Items itemsNeeded, Counts currentItemsCount) {
    // Counters of the previous step would otherwise stay up beside those of the new one.
    HideCounters();
    _itemsNeeded = std::move(itemsNeeded);
    _currentItemsCount = std::move(currentItemsCount);
    // This lengthens the owner's own list, with zeros in the new places.
    if (_currentItemsCount->size() < _itemsNeeded.size()) _currentItemsCount->resize(_itemsNeeded.size());

    _totalItemsNeededCount = 0;
    for (const auto& item : _itemsNeeded) _totalItemsNeededCount += float(item.Count());
    _totalItemsCount = std::accumulate(_currentItemsCount->begin(), _currentItemsCount->end(), 0.0f);

    // Lines are reused and never removed: after a step with five items, one with two leaves three
    // lines, which RefreshItem hides.
    while (_uiItems.size() < _itemsNeeded.size()) {
        _uiItems.emplace_back(Instantiate(*_itemNeededTemplate, _itemsNeededParent.Get()));
    }
    for (std::size_t i = 0; i < _uiItems.size(); ++i) RefreshItem(i);
    _itemsNeededParent->SetActive(true);
    _buildIndicator->SetActive(true);
    // If the popup is already active, OnActivated won't come again for this step.
    if (IsActive()) ShowCounters();
}

void UIItemsNeeded::RefreshItemsNeededProgress(int index, int currentCountItemNeeded) {
    // The shared list can be shorter than the items, so the index has to fit both.
    if (index < 0 || std::size_t(index) >= std::min(_itemsNeeded.size(), _currentItemsCount->size())) return;
    std::int32_t& count = (*_currentItemsCount)[std::size_t(index)];
    // Only the difference goes into the total: a count that rises from 3 to 5 adds 2.
    _totalItemsCount += float(currentCountItemNeeded - count);
    count = currentCountItemNeeded;
    RefreshItem(std::size_t(index));
    // A counter goes as soon as its own item is complete, even if others are still missing.
    if (MissingCount(std::size_t(index)) < 1) HideCounter(_itemsNeeded[std::size_t(index)].Data());
    if (!IsDone()) return;
    _itemsNeededParent->SetActive(false);
    _buildIndicator->SetActive(false);
}

void UIItemsNeeded::SetActiveItemsNeeded(bool activated) {
    _itemsNeededHide = !activated;
    for (std::size_t i = 0; i < _uiItems.size(); ++i) RefreshItem(i);
}

int UIItemsNeeded::MissingCount(std::size_t index) const {
    // The owner may have emptied its list for the next step already.
    const int delivered = index < _currentItemsCount->size() ? (*_currentItemsCount)[index] : 0;
    return _itemsNeeded[index].Count() - delivered;
}

void UIItemsNeeded::RefreshItem(std::size_t index) {
    const UIItemNeeded& line = *_uiItems[index];
    const int missing = index < _itemsNeeded.size() ? MissingCount(index) : 0;
    line.sceneObject().SetActive(missing > 0 && !_itemsNeededHide);
    // The icon and text of a finished or surplus line are left alone, as it is hidden. With 10
    // needed and 4 delivered, the text reads 6.
    if (missing < 1) return;
    line.ItemIcon->SetSprite(_itemsNeeded[index].Data()->Icon());
    line.CostText->SetText(std::to_string(missing));
}

void UIItemsNeeded::OnActivated() {
    UIWorldspacePopup::OnActivated();
    ShowCounters();
    RefreshIndicator();
    _buildIndicatorLine->SetEnabled(true);
}

void UIItemsNeeded::OnDeactivated() {
    UIWorldspacePopup::OnDeactivated();
    HideCounters();
    _buildIndicatorLine->SetEnabled(false);
}

void UIItemsNeeded::RefreshIndicator() {
    // The points are in the line's own space, starting at its origin. They are set only on
    // activation, so a later move of the end isn't followed.
    const Vector3 end = _buildIndicatorLine->sceneObject().ToLocal(_buildIndicatorLineEnd->Position());
    _buildIndicatorLine->SetPoints({Vector3(0), end + Vector3(0, IndicatorHeight, 0)});
}

void UIItemsNeeded::ShowCounters() {
    for (std::size_t i = 0; i < _itemsNeeded.size(); ++i) {
        if (MissingCount(i) < 1) continue;
        GameUI::Instance().Items()->RegisterShow(_itemsNeeded[i].Data());
        _itemsShown.push_back(_itemsNeeded[i].Data());
    }
}

// Passes a copy of the last entry, because HideCounter erases it from the list and still needs the
// item to unregister it.
void UIItemsNeeded::HideCounters() {
    while (!_itemsShown.empty()) HideCounter(Ref(_itemsShown.back()));
}

void UIItemsNeeded::HideCounter(const Ref<ItemData>& item) {
    const auto shown = std::find(_itemsShown.begin(), _itemsShown.end(), item);
    // An item that isn't registered is passed over, so this may be called while the popup is
    // inactive.
    if (shown == _itemsShown.end()) return;
    _itemsShown.erase(shown);
    if (GameUI::HasInstance()) GameUI::Instance().Items()->UnregisterShow(item);
}
