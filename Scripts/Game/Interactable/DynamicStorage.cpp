#include "Scripts/Game/Interactable/DynamicStorage.h"

#include "Scripts/Game/Items/ItemData.h"

COMPONENT(DynamicStorage)

Ref<DynamicStorage> DynamicStorage::GetDynamicStorageFrom(const std::vector<Ref<DynamicStorage>>& piles,
                                                          const Ref<ItemData>& item) {
    const auto found = std::find_if(piles.begin(), piles.end(), [&](const auto& pile) { return pile->Data() == item; });
    return found == piles.end() ? nullptr : *found;
}

void DynamicStorage::Refresh(float filledPercent) const {
    const float last = std::ceil(filledPercent * float(_linkedObjects.size()));
    for (std::size_t i = 0; i < _linkedObjects.size(); ++i) _linkedObjects[i]->SetActive(float(i) <= last);
}
