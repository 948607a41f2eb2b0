#pragma once
#include "Scripts/Game/Items/Inventory.h"

class CharacterControllerNavigator;
class CrewmateData;

/// The body of a crewmate, also of the one that the player moves. Its object is named like the crewmate.
class CrewmateCharacter : public Component, public IInventoryProvider {
public:
    const Ref<CrewmateData>& Data() const { return _data; }
    CrewmateInventory& Inventory() { return _inventory; }
    const Ref<CharacterControllerNavigator>& Navigator() const { return _navigator; }

    ::Inventory& GetInventory() override { return _inventory; }
    SceneObject& CollectTransform() override { return *_inventoryCollectTransform; }

    FIELDS(Component, _inventoryCollectTransform)

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    Ref<SceneObject> _inventoryCollectTransform;

    Ref<CrewmateData> _data;
    Ref<CharacterControllerNavigator> _navigator;
    CrewmateInventory _inventory{*this};
};
