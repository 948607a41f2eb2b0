#pragma once
#include "Engine/Scene/Component.h"

class BoxCollider;
class ItemData;

/// How a storage looks at one rank of its card, and how full.
class StorageRankModel : public Component {
public:
    /// Where things lie in it.
    SceneObject& Container() const { return *_container; }
    /// They lie around there, no further than this.
    float Radius() const;
    void ShowCount(const Ref<ItemData>& item, int count, int maxCount) const;

    FIELDS(Component, _container, _boxCollider, _dynamicStorageItems)

private:
    /// What shows how much there is of an item: the first of them alone for the first part of a full load, all for a full one.
    struct DynamicStorageItem {
        Ref<ItemData> _itemData;
        std::vector<Ref<SceneObject>> _linkedObjects;
        FIELDS(Record, _itemData, _linkedObjects)
    };

    Ref<SceneObject> _container;
    Ref<BoxCollider> _boxCollider;
    std::vector<DynamicStorageItem> _dynamicStorageItems;
};
