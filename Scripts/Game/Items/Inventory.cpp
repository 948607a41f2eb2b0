/*
 * Changes item counts in the table that a derived inventory supplies, and reports each change
 * through OnItemsChanged. Without a record there is no table, and Table() throws.
 */
#include "Scripts/Game/Items/Inventory.h"

#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/ItemObject.h"

namespace {

/// So many bundles of so many, without overflow.
int Times(int a, int b) { return Numbers::ToInt(double(a) * b); }

}    // namespace

DataCountTable<ItemData>& Inventory::Table() const {
    if (auto* items = ItemsOrNull()) return *items;
    throw std::logic_error("This inventory belongs to no record now");
}

int Inventory::AddItems(const Ref<ItemData>& item, int count) {
    if (count < 1) return 0;
    // A bundle is never stored itself: 3 bundles of 5 add 15 of the part. Parts may be bundles
    // too, as the call is recursive.
    for (const auto& part : item->Bundle()) AddItems(part.Data(), Times(part.Count(), count));
    if (!item->Bundle().empty()) return 0;
    Table().Add(item, count);
    OnItemsChanged(item, count);
    return count;
}

int Inventory::RemoveItems(const Ref<ItemData>& item, int count) {
    if (count < 1) return 0;
    for (const auto& part : item->Bundle()) RemoveItems(part.Data(), Times(part.Count(), count));
    // What is reported is the number really taken out, which is less than count when the table
    // holds fewer.
    if (const int removed = Table().Remove(item, count); removed > 0) OnItemsChanged(item, -removed);
    return count;
}

SequenceHandle Inventory::AddItemObject(ItemObject& itemObject) {
    // No longer pickable before it flies, so it cannot be picked up again on the way.
    itemObject.SetIsPickable(false);
    itemObject.GiveTo(*_owner);
    return itemObject.FlyTo(_owner->CollectTransform());
}

DataCountTable<ItemData>* CrewmateInventory::ItemsOrNull() const { return _profile ? &_profile->Items : nullptr; }
