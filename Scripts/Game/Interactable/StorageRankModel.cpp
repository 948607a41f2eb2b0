#include "Scripts/Game/Interactable/StorageRankModel.h"

#include "Engine/Physics/Colliders.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(StorageRankModel)

float StorageRankModel::Radius() const { return (_boxCollider->Size().x + _boxCollider->Size().z) * 0.25f; }

void StorageRankModel::ShowCount(const Ref<ItemData>& item, int count, int maxCount) const {
    for (const DynamicStorageItem& dynamic : _dynamicStorageItems) {
        if (dynamic._itemData != item) continue;
        const float filled = float(count) / float(maxCount), pieces = float(dynamic._linkedObjects.size());
        for (std::size_t i = 0; i < dynamic._linkedObjects.size(); ++i) {
            dynamic._linkedObjects[i]->SetActive(filled >= float(i + 1) / pieces);
        }
    }
}
