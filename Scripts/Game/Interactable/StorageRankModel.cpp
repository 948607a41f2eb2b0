/*
 * Shows how full a storage is by switching on a share of the objects linked to each item, and
 * derives from its box how far things may lie from the middle.
 */
#include "Scripts/Game/Interactable/StorageRankModel.h"

#include "Engine/Physics/Colliders.h"
#include "Scripts/Game/Items/DataCountTable.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(StorageRankModel)

float StorageRankModel::Radius() const { return (_boxCollider->Size().x + _boxCollider->Size().z) * 0.25f; }

void StorageRankModel::Refresh(const DataCountTable<ItemData>& items, int maxCount) const {
    for (const auto& [item, pieces] : _dynamicStorageItems) {
        const float filled = float(items.GetDataCount(item)) / float(maxCount);
        for (std::size_t i = 0; i < pieces.size(); ++i) {
            // With four pieces and 10 of 20 items, 0.5 reaches the thresholds 0.25 and 0.5, so two
            // pieces show.
            pieces[i]->SetActive(filled >= float(i + 1) / float(pieces.size()));
        }
    }
}
