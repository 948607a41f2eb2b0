/*
 * Finds the pile for an item and shows as much of it as the fill calls for.
 */
#include "Scripts/Game/Interactable/DynamicStorage.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(DynamicStorage)

Ref<DynamicStorage> DynamicStorage::GetDynamicStorageFrom(const std::vector<Ref<DynamicStorage>>& piles,
                                                          const Ref<ItemData>& item) {
    return ListExtender::FirstWhere(piles, [&](const DynamicStorage& pile) { return pile.Data() == item; });
}

void DynamicStorage::Refresh(float filledPercent) const {
    // With 5 objects, 0.5 gives ceil(2.5) = 3, so indices 0 to 3 show; at 0 only the first does.
    const float last = std::ceil(filledPercent * float(_linkedObjects.size()));
    for (std::size_t i = 0; i < _linkedObjects.size(); ++i) _linkedObjects[i]->SetActive(float(i) <= last);
}
