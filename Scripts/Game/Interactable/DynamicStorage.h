#pragma once
#include "Engine/Scene/Component.h"

class ItemData;

/// A pile that shows how much of an item a factory holds.
class DynamicStorage : public Component {
public:
    /// The one for this item; empty if there is none.
    static Ref<DynamicStorage> GetDynamicStorageFrom(const std::vector<Ref<DynamicStorage>>& piles,
                                                     const Ref<ItemData>& item);

    const Ref<ItemData>& Data() const { return _data; }
    /// Where things land on it and leave it.
    SceneObject& JumpToTransform() const { return *_jumpToTransform; }
    void Refresh(float filledPercent) const;

    FIELDS(Component, _data, _jumpToTransform, _linkedObjects)

private:
    Ref<ItemData> _data;
    Ref<SceneObject> _jumpToTransform;
    // From below. The first is what the others lie on, and always there.
    std::vector<Ref<SceneObject>> _linkedObjects;
};
