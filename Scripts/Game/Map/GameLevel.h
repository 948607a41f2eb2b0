#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/DataCount.h"

enum class GameLevelType { Expedition, HUB };
ENUM(GameLevelType, Expedition, HUB)

/// The root of an island.
class GameLevel : public Component, public IData {
public:
    using GameProfile = LevelProfile;

    /// "LEVEL." and the object's name.
    std::string Id() const override { return "LEVEL." + sceneObject().Name(); }
    GameLevelType Type() const { return _type; }
    /// Of an expedition, from 0 on: its name is its number. -1 for the hub.
    int Index() const;
    /// Where the player arrives; may be empty.
    const Ref<SceneObject>& SpawnPosition() const { return _spawnPosition; }
    /// What it sends to the hub each hour once it is completed.
    const std::vector<DataCount<ItemData>>& ProducedItems() const { return _producedItems; }

    FIELDS(Component, _type, _producedItems, _spawnPosition)

private:
    GameLevelType _type = GameLevelType::Expedition;
    std::vector<DataCount<ItemData>> _producedItems;
    Ref<SceneObject> _spawnPosition;
};
