/*
 * Keeps one counter for each item id, made when first needed, and gives it a sequence that slides
 * it in, holds it and fades it out. Add, Remove and RegisterShow go through Show, which refills
 * timeLeft and starts the sequence if it is not running. The sequence then asks IsWanted each
 * frame whether to stay. Tick fades the title by the same test.
 */
#include "Scripts/Game/UI/UIItems.h"

#include <limits>

#include "Engine/Core/Log.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/UIItem.h"

COMPONENT(UIItems)

namespace {

constexpr float AppearTime = 0.1f, SlideTime = 0.3f, LeaveTime = 0.2f;
constexpr float SlideWay = 20, LeaveWay = 30;

}    // namespace

void UIItems::OnCreated() {
    _itemTemplate->sceneObject().SetActive(false);
    // Remembers the sprite the icon starts with, so that DisplayWarehouse can put it back.
    _rucksackIcon = _itemIcon->Sprite();
}

UIItems::ItemInfo& UIItems::GetOrCreateItemInfo(const Ref<ItemData>& data) {
    // A new id gets a blank entry, known by its missing item. References into a std::map survive
    // later insertions, which matters because a running sequence keeps a pointer to its entry.
    ItemInfo& info = _itemInfos[data->Id()];
    if (!info.item) {
        info.item = Instantiate(*_itemTemplate, _itemTemplate->sceneObject().Parent().Get());
        info.item->SetData(data);
    }
    return info;
}

void UIItems::Add(const Ref<ItemData>& data, int count) {
    ItemInfo& info = GetOrCreateItemInfo(data);
    if (!_isInitialized) {
        // Before the start the count replaces the old one instead of adding to it, and no sequence
        // begins.
        info.item->SetCountInstant(count);
        return;
    }
    Show(info);
    info.item->SetCount(info.item->Count() + count);
}

void UIItems::Remove(const Ref<ItemData>& data, int count) {
    const auto found = _itemInfos.find(data->Id());
    if (found == _itemInfos.end()) {
        Log::Warning("No item " + data->Id() + " to be removed");
        return;
    }
    Show(found->second);
    found->second.item->SetCount(found->second.item->Count() - count);
}

void UIItems::Clear() {
    // The sequences must stop first, as they point into the map that is cleared below.
    StopAll(this);
    for (const auto& [id, info] : _itemInfos) Destroy(info.item->sceneObject());
    _itemInfos.clear();
}

Ref<UIItem> UIItems::Get(const Ref<ItemData>& data) const {
    const auto found = _itemInfos.find(data->Id());
    return found == _itemInfos.end() ? nullptr : found->second.item;
}

void UIItems::RegisterShow(const Ref<ItemData>& data) {
    ItemInfo& info = GetOrCreateItemInfo(data);
    ++info.showCount;
    Show(info);
}

void UIItems::UnregisterShow(const Ref<ItemData>& data) {
    const auto found = _itemInfos.find(data->Id());
    // Surplus calls are ignored. Nothing is hidden here: the sequence lets the counter go once
    // timeLeft has run out.
    if (found != _itemInfos.end() && found->second.showCount > 0) --found->second.showCount;
}

void UIItems::DisplayWarehouse(bool isWarehouse) {
    _itemText->SetText(isWarehouse ? "Warehouse" : "Rucksack");
    _itemIcon->SetSprite(isWarehouse ? _warehouseIcon : _rucksackIcon);
}

/// The title comes and goes with the counters below it.
void UIItems::Tick() {
    const bool isWanted = std::any_of(_itemInfos.begin(), _itemInfos.end(),
                                      [](const auto& entry) { return entry.second.IsWanted(); });
    // A whole fade takes LeaveTime, so a frame of 0.05 seconds moves the alpha by 0.25.
    _title->SetAlpha(Math::MoveTowards(_title->Alpha(), isWanted ? 1 : 0, Time::Delta() / LeaveTime));
}

void UIItems::Show(ItemInfo& info) {
    info.timeLeft = ShowDuration;
    // A counter that is already up just gets more time and does not slide in again.
    if (!info.sequence.IsRunning()) info.sequence.Start(ShowSequence(&info), this);
}

Sequence UIItems::ShowSequence(ItemInfo* info) {
    const Ref<UIItem> item = info->item;
    const Ref<Rect> rect = item->Get<Rect>();
    // If the counter is asked for again while it fades out, Show starts no second sequence, so
    // this loop brings it back.
    while (info->IsWanted()) {
        item->sceneObject().SetSiblingIndex(std::numeric_limits<int>::max());
        item->sceneObject().SetActive(true);
        FadeTo(item->CanvasGroup(), 1, AppearTime).From(0.0f);
        item->sceneObject().Parent()->Get<LayoutGroup>()->LayOutNow();    // nobody else does it while the HUD is hidden
        // Read only after the layout has run, because this is where the slide has to end.
        const float place = rect->AnchoredPosition().x;
        MoveAnchoredAxisTo(rect, 0, place, SlideTime).From(place + SlideWay);

        while (info->IsWanted()) {
            co_await NextFrame();
            // The time stands still while somebody has the counter registered or its number is
            // still moving.
            if (info->showCount == 0 && !item->IsAnimationRunning()) info->timeLeft -= Time::Delta();
        }
        MoveAnchoredAxisTo(rect, 1, LeaveWay, LeaveTime).SetRelative();
        co_await FadeTo(item->CanvasGroup(), 0, LeaveTime);
        item->sceneObject().SetActive(false);
    }
}
