/*
 * Compares a furnished island with its land map and with what the game needs to be playable, and
 * turns each broken rule into a sentence. FaultsOf builds an Inspection, whose constructor first
 * collects the named marks of the map and then runs the checks, which read these collections. A
 * failed check does not stop the next, so one call reports as much as it can. The island itself is
 * only read.
 */
#include "Tests/Scripts/Game/Map/IslandFaults.h"

#include <map>
#include <set>

#include "Engine/Graphics/Land/Land.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Content.h"
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Plugins/TavrikTech/SFX/FootstepGroundSFX.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/FX/EnvironmentLighting.h"
#include "Scripts/Game/Interactable/BirdNestInteractable.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PoolableObjectStack.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/Dock.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

using Cell = std::pair<int, int>;

Cell operator+(Cell a, Cell b) { return {a.first + b.first, a.second + b.second}; }

// Cells count tiles, not units of length. They serve as keys for the marks and as steps between
// neighbours.
Cell CellOf(const SceneObject& object) {
    const glm::ivec2 cell = UnlockableTileInteractable::CoordinatesAt(object.Position());
    return {cell.x, cell.y};
}

// Turns the cell back into world units, so a fault names the place of the tile and not the exact
// position of the piece in it.
std::string At(Cell cell) {
    return " at x " + std::to_string(cell.first * int(LandMap::Tile)) + ", z " +
           std::to_string(cell.second * int(LandMap::Tile));
}

// A friend is recognised by content of that name under "Crewmates/", so a new friend needs no
// change here.
bool IsFriend(const std::string& name) { return Content::Exists("Crewmates/" + name); }
bool IsClosed(const LandMark& mark) { return mark.kind == LandKind::Gate || mark.kind == LandKind::Bridge; }
bool IsSource(const LandMark& mark) { return mark.kind == LandKind::Plant || mark.kind == LandKind::Rock; }
/// One comes here by swimming, by gliding, or not at all.
bool IsOffLand(const LandMark& mark) {
    static const std::set<LandKind> OffLand{LandKind::Sea, LandKind::Cliff, LandKind::Needle, LandKind::Berth,
                                            LandKind::Pier};
    // A beach with a name counts as off the land, while a plain beach can be walked on.
    return OffLand.contains(mark.kind) || (mark.kind == LandKind::Beach && !mark.name.empty());
}

class Inspection {
public:
    // Does the whole inspection, so the faults are complete once the object exists. The island
    // must have a Land, which is used without a check, and must outlive the inspection, which
    // keeps references to it.
    explicit Inspection(const GameLevel& island)
        : _island(island), _root(island.sceneObject()), _map(island.Get<Land>()->Map()) {
        _map.EachTile([this](glm::ivec2 tile, const LandMark& mark) {
            if (!mark.name.empty()) _marks[{tile.x, tile.y}] = mark;
        });
        // Names come from the legend and not from the tiles. A piece whose letter is in the legend
        // but nowhere on the map is therefore still recognised, and reported as misplaced.
        for (const auto& [letter, mark] : _map.Legend().Marks()) {
            if (!mark.name.empty()) _names.insert(mark.name);
        }
        ComparePiecesWithMap();
        CheckThatAllIsOnTheMap();
        CheckIdentities();
        CheckTiles();
        CheckSites();
        CheckSupplies();
        CheckWays();
        CheckRoom();
        CheckSteps();
        CheckArrival();
        // Only an expedition is left by ship, so the other types are not asked for a pot, a ship
        // and a dock.
        if (island.Type() == GameLevelType::Expedition) CheckDeparture();
    }

    std::vector<std::string> faults;

private:
    // The sentence is put together even when all is right, so whatever it mentions must be valid
    // in both cases.
    void Expect(bool isRight, const std::string& fault) {
        if (!isRight) faults.push_back(_root.Name() + ": " + fault);
    }
    const LandMark& MarkAt(Cell cell) const { return _map.At({cell.first, cell.second}); }
    /// "/Chest", as in the island's file.
    std::string PathOf(const SceneObject& object) const { return object.Path().substr(_root.Path().size()); }
    // The path alone may fit several pieces of the same name; the place tells them apart.
    std::string NameOf(const SceneObject& object) const { return PathOf(object) + At(CellOf(object)); }

    // Compares in both directions: first each piece with the mark below it, then each mark with
    // the pieces counted there. Only direct children of the island are looked at.
    void ComparePiecesWithMap() {
        std::map<Cell, int> counts;
        for (const SceneObject* piece : _root.Children()) {
            // Children without a name from the legend may stand anywhere.
            if (!_names.contains(piece->Name())) continue;
            const Cell cell = CellOf(*piece);
            const LandMark& mark = MarkAt(cell);
            const std::string shown = mark.name.empty() ? "no piece" : mark.name;
            Expect(mark.name == piece->Name(), NameOf(*piece) + " stands where the map shows " + shown);
            // A misplaced piece is not counted, so the mark it should have stood on is reported as
            // empty too.
            if (mark.name != piece->Name()) continue;
            // Counting happens inside the check, which works because the argument is evaluated
            // every time. The second piece of a cell gets 2 and is the first to be reported.
            Expect(++counts[cell] == 1, "more than one " + NameOf(*piece));
            Expect(!IsSource(mark) || !SuppliesOf(*piece).empty(), NameOf(*piece) + " gives nothing");
            Expect(mark.kind != LandKind::Gate || piece->GetInChildren<UnlockableTileInteractable>(true),
                   NameOf(*piece) + " cannot be opened");
        }
        for (const auto& [cell, mark] : _marks) {
            // A cell that no piece was counted for is created here with 0.
            Expect(counts[cell] > 0,
                   "the map shows " + mark.name + At(cell) + ", but no /" + mark.name + " stands there");
        }
    }

    void CheckThatAllIsOnTheMap() {
        for (Component* part : _island.AllInChildren<Component>(true)) {
            // These are the parts that play depends on, so each must belong to a piece the map
            // knows. Other components are free.
            if (!dynamic_cast<ITGuidProvider*>(part) && !dynamic_cast<ItemDropOnHitInteractable*>(part) &&
                !dynamic_cast<UnlockableTileInteractable*>(part) && !dynamic_cast<CookingPotInteractable*>(part) &&
                !dynamic_cast<CrewmateCharacter*>(part)) {
                continue;
            }
            const std::string path = PathOf(part->sceneObject());
            // Takes the first part of the path: "/Chest/Lid" gives "Chest". For "/Chest" no second
            // slash is found, and the huge length that results takes everything up to the end.
            Expect(_names.contains(path.substr(1, path.find('/', 1) - 1)),
                   path + " has a " + std::string(part->GetClass().name) + ", but no letter of " +
                       _map.Legend().Path() + " has its name");
        }
    }

    void CheckIdentities() {
        std::map<TGuid::Value, std::string> owners;
        for (const ITGuidProvider* piece : _island.AllInChildren<ITGuidProvider>(true)) {
            // The interface does not lead to the scene object itself, so this casts across to the
            // component. A provider that is no component would throw here.
            const SceneObject& object = dynamic_cast<const Component&>(*piece).sceneObject();
            const std::string name = NameOf(object);
            const TGuid::Value identity = piece->TGuid().Guid();
            Expect(identity != TGuid::Value{}, name + " has no identity, so it would forget what the player did");
            // emplace keeps the first owner when the identity is taken, so the sentence can name
            // both pieces.
            const auto [owner, isNew] = owners.emplace(identity, name);
            // Pieces without an identity all share the empty one. They were reported above and are
            // not called duplicates as well.
            Expect(isNew || identity == TGuid::Value{}, name + " has the identity of " + owner->second);
        }
    }

    void CheckTiles() {
        for (const UnlockableTileInteractable* tile : _island.AllInChildren<UnlockableTileInteractable>(true)) {
            const Cell cell = CellOf(tile->sceneObject());
            const std::string name = NameOf(tile->sceneObject());
            // Cell 2, -1 with a size of 5 has its middle at x 10, z -5. The comparison is exact
            // and includes the height, which must be 0.
            const Vector3 middle = Vector3(cell.first, 0, cell.second) * tile->Size;
            Expect(tile->sceneObject().Position() == middle, name + " is not in the middle of its tile");
            Expect(tile->ToolCost() > 0, name + " costs nothing");
        }
    }

    void CheckSites() {
        for (const BuildingInteractable* site : _island.AllInChildren<BuildingInteractable>(true)) {
            const std::string name = NameOf(site->sceneObject());
            Expect(!site->BuildSteps().empty(), name + " has nothing to build");
            for (const auto& step : site->BuildSteps()) {
                // One fault for each bad step: a step needs both something to bring and a duration
                // above zero.
                Expect(!step.ItemsNeeded().empty() && step.Duration() > 0, name + " has a step without items or time");
            }
            // Helpers stand at these positions, so each has to lie within the trigger of the site.
            for (const Ref<SceneObject>& place : site->NavPositionGroup()->Positions()) {
                Expect(site->Trigger().WorldBounds().Contains(place->Position()),
                       name + " has a builder where nobody can build: " + place->Name());
            }
        }
    }

    void CheckSupplies() {
        const auto storages = _island.AllInChildren<Storage>(true);
        for (const ItemDropOnHitInteractable* supply : _island.AllInChildren<ItemDropOnHitInteractable>(true)) {
            const std::string name = NameOf(supply->sceneObject());
            const Ref<ItemData>& item = supply->ItemData();
            Expect(item.IsSet(), name + " gives nothing");
            // A missing item was reported just now and must not be used below. Raw food is exempt
            // from the need for a storage.
            if (!item || item->Type() == ItemType::RawFood) continue;
            const bool hasStorage = std::any_of(storages.begin(), storages.end(), [&](const Storage* storage) {
                return storage->AcceptedItemsContains(item);
            });
            Expect(hasStorage, "no storage takes the " + item->Name() + " that " + name + " gives");
        }
    }

    /// All that one can walk to from here.
    std::set<Cell> Reach(Cell start, bool areGatesOpen) const {
        // Flood fill over the four sides of each tile, never across corners. The start itself is
        // not tested. A cell is pushed only when it is new to the set, so none is visited twice
        // and circles come to an end.
        std::set<Cell> reached{start};
        std::vector<Cell> open{start};
        while (!open.empty()) {
            const Cell cell = open.back();
            open.pop_back();
            for (const Cell& side : {Cell(0, 1), {1, 0}, {0, -1}, {-1, 0}}) {
                const LandMark& mark = MarkAt(cell + side);
                if (IsOffLand(mark) || (IsClosed(mark) && !areGatesOpen)) continue;
                if (reached.insert(cell + side).second) open.push_back(cell + side);
            }
        }
        return reached;
    }

    void CheckWays() {
        // Starts where the player arrives, with gates and bridges open: what is not in this set
        // can never be walked to.
        const std::set<Cell> island = Reach({0, 0}, true);
        for (const auto& [cell, mark] : _marks) {
            Expect(IsOffLand(mark) || island.contains(cell), "no way leads to " + mark.name + At(cell));
            if (!IsFriend(mark.name)) continue;
            // With the gates shut, this is the ground the friend is confined to. If it includes
            // the arrival tile, the friend is not locked in at all.
            const std::set<Cell> prison = Reach(cell, false);
            Expect(!prison.contains({0, 0}), "nothing keeps " + mark.name + At(cell) + " from the others");
            for (const auto& [other, otherMark] : _marks) {
                // The order of the cells lets each pair be judged once and leaves out the friend
                // itself: of 2, 5 and 3, 1 only the first asks about the second.
                Expect(other <= cell || !IsFriend(otherMark.name) || !prison.contains(other),
                       "one gate frees both " + mark.name + " and " + otherMark.name);
            }
        }
    }

    /// What one works at reaches a little into the tiles around.
    void CheckRoom() {
        for (const auto& [cell, mark] : _marks) {
            const bool isShip = mark.kind == LandKind::Berth;
            if (!isShip && mark.kind != LandKind::Gate && mark.name != "Pot") continue;
            for (int x = -1; x <= 1; ++x) {
                for (int z = -1; z <= 1; ++z) {
                    // A ship needs all eight tiles around it to be free of sources and goals; a
                    // gate or a pot only the four at its sides.
                    if (!isShip && x != 0 && z != 0) continue;
                    const Cell near = cell + Cell(x, z);
                    Expect(!IsSource(MarkAt(near)) && MarkAt(near).kind != LandKind::Goal,
                           MarkAt(near).name + At(near) + " is in the way of " + mark.name + At(cell));
                }
            }
        }
    }

    void CheckSteps() {
        for (const Collider* ground : _island.AllInChildren<Collider>(true)) {
            // The shift comes before the &, so this reads the bit of the object's layer. With a
            // mask of 8, layer 3 gives 1, while layer 2 gives 2, whose lowest bit is 0.
            const bool isGround = Layer::MaskTerrainGround() >> ground->sceneObject().Layer() & 1;
            Expect(!isGround || ground->Get<FootstepGroundSFX>(),
                   "nobody hears steps on " + NameOf(ground->sceneObject()));
        }
    }

    void CheckArrival() {
        // The cells are worked out from world positions, so an island that was moved would no
        // longer match its map. The quaternion has w first and means no rotation.
        Expect(_root.Position() == Vector3(0) && _root.Rotation() == Quaternion(1, 0, 0, 0), "it is not at the origin");
        Expect(_island.SpawnPosition() && _island.SpawnPosition()->Position() == Vector3(0),
               "the player does not arrive at the origin");
        ExpectCount<EnvironmentLighting>(1);
        for (const EnvironmentLighting* light : _island.AllInChildren<EnvironmentLighting>(true)) {
            Expect(light->Fog && light->FogMode == FogMode::Linear, "it has no linear fog");
        }
        for (const ChestInteractable* chest : _island.AllInChildren<ChestInteractable>(true)) {
            const SceneObject& object = chest->sceneObject();
            // Passing true to the search includes switched-off objects; without it this could not
            // find what it looks for.
            Expect(object.IsActiveSelf(), NameOf(object) + " is switched off, so nobody finds it");
        }
        if (_island.Type() == GameLevelType::HUB) {
            Expect(_island.GetInChildren<NavigationArea>().IsSet(), "the crew has no area to stroll in");
        }
    }

    // Both too few and too many are a fault. T must have a static Class(), whose name goes into
    // the sentence.
    template <class T>
    void ExpectCount(std::size_t wanted) {
        const std::size_t count = _island.AllInChildren<T>(true).size();
        Expect(count == wanted, "it needs " + std::to_string(wanted) + " " + std::string(T::Class().name) +
                                    ", and has " + std::to_string(count));
    }

    void CheckDeparture() {
        ExpectCount<CookingPotInteractable>(1);
        ExpectCount<ShipInteractable>(1);
        ExpectCount<Dock>(1);
        const Ref<ShipInteractable> ship = _island.GetInChildren<ShipInteractable>(true);
        const Ref<Dock> dock = _island.GetInChildren<Dock>(true);
        // The counts above have already reported what is missing; the rest needs both.
        if (!ship || !dock) return;
        const Vector3 way = ship->sceneObject().Position() - dock->sceneObject().Position();
        // South is towards negative z: with the dock at z -20 and the ship at z -24, way.z is -4.
        // Sideways they may differ by less than 0.2.
        Expect(std::abs(way.x) < 0.2f && way.z < 0, "the ship does not lie south of " + NameOf(dock->sceneObject()));
        int cargo = 0;
        for (const auto& item : ship->ItemsNeeded()) cargo += item.Count();
        const Ref<PoolableObjectStack> pile = ship->GetInChildren<PoolableObjectStack>(true);
        const Ref<NavigationPositionGroup> places = ship->GetInChildren<NavigationPositionGroup>(true);
        Expect(cargo > 0, "the ship wants no cargo");
        // All kinds of items share one pile, so it must take their sum: 6 of one and 4 of another
        // need room for 10.
        Expect(pile && pile->LeftSpace() >= cargo, "the ship has no room for its cargo");
        Expect(places && places->Positions().size() >= Crew::PartyCapacity, "the ship has no room for the whole party");
        Expect(dock->ShipDeparture() && dock->CharacterTransform(), NameOf(dock->sceneObject()) + " lacks its places");
        for (const auto& [cell, mark] : _marks) {
            if (mark.kind != LandKind::Berth) continue;
            // The ship leaves southwards, so the two tiles beyond its berth must be sea.
            for (const int south : {-1, -2}) {
                const Cell sea = cell + Cell(0, south);
                Expect(MarkAt(sea).kind == LandKind::Sea, "land" + At(sea) + " is in the ship's way");
            }
        }
    }

    const GameLevel& _island;
    const SceneObject& _root;
    const LandMap& _map;
    std::map<Cell, LandMark> _marks;    // where pieces belong
    std::set<std::string> _names;       // that pieces have
};

}    // namespace

// Looks at what drops items when hit and at birds' nests, switched-off ones included. An item from
// several sources appears once, and sources without an item add nothing.
std::set<std::string> SuppliesOf(const SceneObject& object) {
    std::set<std::string> items;
    const auto add = [&items](const Ref<ItemData>& item) {
        if (item) items.insert(item->Id());
    };
    for (const auto* supply : object.AllInChildren<ItemDropOnHitInteractable>(true)) add(supply->ItemData());
    for (const auto* nest : object.AllInChildren<BirdNestInteractable>(true)) add(nest->ItemData());
    return items;
}

// The list is moved out of the temporary inspection before that ends, so the caller owns it.
std::vector<std::string> FaultsOf(const GameLevel& island) { return Inspection(island).faults; }
