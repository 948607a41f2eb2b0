#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/DataCount.h"

enum class GameLevelType { Expedition, HUB };
ENUM(GameLevelType, Expedition, HUB)

/// The root of an island.
class GameLevel : public Component, public IData {
public:
    using GameProfile = LevelProfile;

    /// The one island that the player is on. Empty before the first.
    static Ref<GameLevel> Current() { return *_current; }
    /// Puts a copy of the template in the place of the island that is there, and lets it remember.
    static void Load(const GameLevel& level, std::shared_ptr<GameProfile> profile);
    /// Where to go from here: a template, or empty at the end of the world.
    static Ref<GameLevel> GetNextLevel();
    /// Its record has been loaded.
    static inline PerWorld<Event<GameLevel&>> Loaded;
    /// It is about to go, while the game goes on.
    static inline PerWorld<Event<GameLevel&>> Unloaded;

    /// "LEVEL." and the object's name.
    std::string Id() const override { return "LEVEL." + sceneObject().Name(); }
    GameLevelType Type() const { return _type; }
    /// Of an expedition, from 0 on: its name is its number. -1 for the hub.
    int Index() const;
    /// An expedition that the player has sailed on from.
    bool IsCompleted() const;
    /// Where the player arrives; may be empty.
    const Ref<SceneObject>& SpawnPosition() const { return _spawnPosition; }
    /// What it sends to the hub each hour once it is completed.
    const std::vector<DataCount<ItemData>>& ProducedItems() const { return _producedItems; }

    void LoadProfile(std::shared_ptr<GameProfile> profile);
    /// What changes slowly is written down now; the rest always is.
    void SaveProfile();
    /// Makes up for the time since it was saved.
    void FastForwardData();

    FIELDS(Component, _type, _producedItems, _spawnPosition)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void ReportVisit();

    static inline PerWorld<Ref<GameLevel>> _current;

    GameLevelType _type = GameLevelType::Expedition;
    std::vector<DataCount<ItemData>> _producedItems;
    Ref<SceneObject> _spawnPosition;

    std::shared_ptr<GameProfile> _profile;
};
