#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class ItemData;

/// An item that lies in the world.
class ItemObject : public PoolableBehaviour {
public:
    const Ref<ItemData>& Data() const { return _data; }

    /// Can a passing character take it?
    bool IsPickable() const { return _pickableTrigger->IsActiveSelf(); }
    void SetIsPickable(bool isPickable) { _pickableTrigger->SetActive(isPickable); }

    FIELDS(PoolableBehaviour, _data, _pickableTrigger)

private:
    Ref<ItemData> _data;
    Ref<SceneObject> _pickableTrigger;
};
