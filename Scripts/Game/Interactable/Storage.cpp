#include "Scripts/Game/Interactable/Storage.h"

#include "Scripts/Game/Items/ItemData.h"

COMPONENT(Storage)

bool Storage::AcceptedItemsContains(const Ref<ItemData>& item) const {
    return std::count(_acceptedItems.begin(), _acceptedItems.end(), item);
}

bool Storage::AddItem(const Ref<ItemData>& item, int count) {
    const int room = std::max(_maxResourcesCount - Items().GetDataCount(item), 0);
    return AcceptedItemsContains(item) && _profile->Items.Add(item, std::min(count, room)) > 0;
}
