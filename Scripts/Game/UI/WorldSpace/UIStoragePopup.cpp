/*
 * Shows how full a storage is, with one row for each item it accepts. Initialize has to come
 * first: it sets the storage and copies the template into rows, which Refresh then feeds with
 * counts. Each row rolls its number and redraws its bar and text in Show. While the popup is
 * active, the player's own counters of these items are registered with UIItems.
 */
#include "Scripts/Game/UI/WorldSpace/UIStoragePopup.h"

#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIItems.h"

COMPONENT(UIStoragePopupItem)
COMPONENT(UIStoragePopup)

namespace {

constexpr float TimePerItem = 0.007f, MaxAnimationDuration = 1.5f;
constexpr float DelayBeforeMore = 1.5f;

}    // namespace

void UIStoragePopupItem::SetData(const Ref<ItemData>& data) { _icon->SetSprite(data->Icon()); }

void UIStoragePopupItem::Refresh(int count, int countMax) {
    _countMax = countMax;
    // The first count appears at once; only later changes are animated.
    if (!std::exchange(_isInitialized, true)) {
        _count.JumpTo(count);
        return;
    }
    if (count != _count.Value()) {
        const float duration =
            std::min(float(std::abs(_count.Displayed() - count)) * TimePerItem, MaxAnimationDuration);
        // Going from 50 to 20 takes 0.21 seconds and begins at once; from 20 to 50 takes as long
        // but waits 1.5 seconds first.
        _count.CountTo(count, duration, count > _count.Value() ? DelayBeforeMore : 0);
    }
    // The capacity may have changed while the count hasn't, so the row is drawn again in any case.
    Show(_count.Displayed());
}

void UIStoragePopupItem::Show(int count) {
    // With room for 20, a count of 7 shows "7/20" and a bar at 0.35; 0 shows "Empty", and 20 or
    // more "Full".
    const bool isPartlyFull = count >= 1 && count < _countMax;
    _progressBar->SetFillAmount(_countMax > 0 ? float(count) / float(_countMax) : 0);
    _progressText->SetText(std::to_string(count) + "/" + std::to_string(_countMax));
    _progressText->SetEnabled(isPartlyFull);
    _fullText->SetText(count == 0 ? "Empty" : "Full");
    _fullText->sceneObject().SetActive(!isPartlyFull);
}

void UIStoragePopup::Initialize(const Storage& target) {
    _target = target;
    // Rows are appended, so a second call would add them again.
    for (const Ref<ItemData>& item : target.AcceptedItems()) {
        _items.emplace_back(Instantiate(*_templateItem, _templateItem->sceneObject().Parent().Get()));
        _items.back()->SetData(item);
    }
    _templateItem->sceneObject().SetActive(false);
    _itemsUI->SetActive(!_items.empty());
    _emptyUI->SetActive(_items.empty());
    Refresh();
}

void UIStoragePopup::Refresh() {
    for (std::size_t i = 0; i < _items.size(); ++i) {
        // Rows and accepted items are matched by index, so the storage must keep the order it had
        // in Initialize.
        const int count = _target->Items().GetDataCount(_target->AcceptedItems()[i]);
        _items[i]->Refresh(count, _target->ActualMaxResourcesCount());
    }
}

void UIStoragePopup::OnActivated() {
    UIWorldspacePopup::OnActivated();
    for (const Ref<ItemData>& item : _target->AcceptedItems()) GameUI::Instance().Items()->RegisterShow(item);
}

void UIStoragePopup::OnDeactivated() {
    UIWorldspacePopup::OnDeactivated();
    if (!GameUI::HasInstance()) return;
    for (const Ref<ItemData>& item : _target->AcceptedItems()) GameUI::Instance().Items()->UnregisterShow(item);
}
