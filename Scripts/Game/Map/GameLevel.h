#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Utils/ByType.h"
#include "Plugins/TavrikTech/Utils/Claim.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/DataCount.h"
#include "Scripts/Game/Items/Saved.h"
#include "Scripts/Game/Map/TileGrid.h"

class BuildingInteractable;
class CardData;
class ChestInteractable;
class CookingPotInteractable;
class CrewmateCharacter;
class Factory;
class ItemDropOnHitInteractable;
class IUpgradable;
class NavigationArea;
class ShipInteractable;
class Storage;
class UnlockableTileInteractable;

enum class GameLevelType { Expedition, HUB };
ENUM(GameLevelType, Expedition, HUB)

/// The root of an island: knows its pieces, gives them back what the player has made of them, and finds for the crew
/// what is nearest.
class GameLevel : public Component, public IData {
public:
    using GameProfile = LevelProfile;
    static constexpr int MaxBuildSameTimeHub = 1;
    template <class T>
    using List = std::vector<Ref<T>>;

    /// The one island that the player is on. Empty before the first.
    static Ref<GameLevel> Current() { return *_current; }
    /// Puts a copy of the template in the place of the island that is there, and lets it remember.
    static void Load(const GameLevel& level, std::shared_ptr<GameProfile> profile);
    /// Where to go from here: a template, or empty at the end of the world.
    static Ref<GameLevel> GetNextLevel();
    /// The same for a ship, which sails home from there.
    static Ref<GameLevel> GetNextHarbour();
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

    /// Its pieces of one kind, in the order of its content file: `Pieces<Storage>()`, say. CrewmateCharacters are those
    /// who wait to be freed.
    template <class T>
    const List<T>& Pieces() const { return _pieces.Of<T>(); }
    /// What can be gathered here.
    const List<ItemData>& AvailablesSupplyItemTypes() const { return _availableSupplyItemTypes; }
    // Only expeditions have them.
    const Ref<::CookingPotInteractable>& CookingPotInteractable() const { return _cookingPotInteractable; }
    const Ref<::ShipInteractable>& ShipInteractable() const { return _shipInteractable; }

    // Where the crew may turn next; empty if there is nothing.

    /// Finds out what else the crew can walk to by now. It takes some frames.
    void UpdateAccessibleInteractables();
    /// Frees those who wait, if they can walk to the cooking pot by now.
    void UpdateCrewmatesUnlock();
    /// Whoever asks for ways meanwhile finds nobody in them.
    Hold KeepCrewAside() { return _crewIsAside.Take(); }

    Ref<Storage> GetStorage(const Ref<ItemData>& item) const;
    /// With something to do, and nobody who does it.
    Ref<Factory> GetClosestFactory(Vector3 position) const;
    /// That can be built now, and has a free place.
    Ref<BuildingInteractable> GetClosestBuildingInteractable(Vector3 position) const;
    Ref<ItemDropOnHitInteractable> GetClosestSupplyInteractable(const Ref<ItemData>& item, Vector3 position) const;
    Ref<NavigationArea> GetRandomNavigationArea() const;

    // The land tiles, and their grid. Both ends belong to it.

    const List<UnlockableTileInteractable>& Tiles() const { return _tiles.All(); }
    glm::ivec2 CoordinateMin() const { return _tiles.Min(); }
    glm::ivec2 CoordinateMax() const { return _tiles.Max(); }
    glm::ivec2 CoordinateSize() const { return _tiles.Size(); }
    Ref<UnlockableTileInteractable> GetTile(glm::ivec2 coordinates) const { return _tiles.At(coordinates); }
    Ref<UnlockableTileInteractable> GetTile(Vector3 position) const { return _tiles.At(position); }
    /// Shows anew what each tile costs.
    void Refresh() { _tiles.Refresh(); }
    /// And builds everything.
    void UnlockAll(bool instant);

    void LoadProfile(std::shared_ptr<GameProfile> profile);
    /// What changes slowly is written down now; the rest always is.
    void SaveProfile();
    /// Makes up for the time since it was saved.
    void FastForwardData();
    /// The same for the crew's work. On arrival it takes some frames to find out what there was to do.
    void FastForwardCrew(int elapsedSeconds);
    /// Seconds that it has not made up for yet.
    int CrewTimeAway() const { return _crewTimeAway; }
    void UpdateUpgradeRank(const Ref<CardData>& card, int rank);

    FIELDS(Component, _type, _producedItems, _spawnPosition)
    OPERATIONS(UnlockAll)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void FindPieces();
    template <class T>
    void FindPieces(bool withInactive);
    Sequence BuildNavMeshSequence();
    void HidePiecesOfWork();
    Sequence FirstAccessSequence();
    Sequence CrewmatesUnlockSequence();
    void OnCrewAside(bool isAside);
    Sequence FastForwardCrewSequence();

    void ReportVisit();
    void LoadPieces();
    void LoadCrew();
    void LoadUpgradablesData();

    static inline PerWorld<Ref<GameLevel>> _current;

    GameLevelType _type = GameLevelType::Expedition;
    std::vector<DataCount<ItemData>> _producedItems;
    Ref<SceneObject> _spawnPosition;

    Saved<GameProfile> _profile;
    mutable ByType<List> _pieces;
    TileGrid _tiles;
    List<ItemData> _availableSupplyItemTypes;
    bool _isExplored = false;    // what the crew can walk to
    int _crewTimeAway = 0;
    SequenceHandle _crewFastForward;
    Ref<::CookingPotInteractable> _cookingPotInteractable;
    Ref<::ShipInteractable> _shipInteractable;
    std::vector<std::pair<Ref<CardData>, List<IUpgradable>>> _upgradables;
    SequenceHandle _crewmatesUnlock;
    Claim _crewIsAside{*this, &GameLevel::OnCrewAside};
};
