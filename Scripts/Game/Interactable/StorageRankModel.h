#pragma once
#include "Engine/Scene/Component.h"

class BoxCollider;
class ItemData;
template <class TData>
class DataCountTable;

/// How a storage looks at one rank of its card, and how full.
class StorageRankModel : public Component {
public:
    /// Where things lie in it.
    SceneObject& Container() const { return *_container; }
    /// They lie around there, no further than this.
    float Radius() const;
    void Refresh(const DataCountTable<ItemData>& items, int maxCount) const;

    FIELDS(Component, _container, _boxCollider, _dynamicStorageItems)

private:
    /// What shows how much there is of an item: one after the other, and all only when it is full.
    struct DynamicStorageItem {
        Ref<ItemData> _itemData;
        std::vector<Ref<SceneObject>> _linkedObjects;
        FIELDS(Record, _itemData, _linkedObjects)
    };

    Ref<SceneObject> _container;
    Ref<BoxCollider> _boxCollider;
    std::vector<DynamicStorageItem> _dynamicStorageItems;
};
