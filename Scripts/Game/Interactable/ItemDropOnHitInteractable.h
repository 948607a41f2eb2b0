#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"

class ItemData;

/// A tree, rock or bush that yields items. It remembers nothing: each visit finds it full.
class ItemDropOnHitInteractable : public Component, public ICrewmateAccessible {
public:
    const Ref<::ItemData>& ItemData() const { return _item; }

    FIELDS(Component, _item)

private:
    Ref<::ItemData> _item;
};
