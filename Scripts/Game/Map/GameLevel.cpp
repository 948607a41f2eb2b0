/*
 * Runs one island from loading to leaving, and tells its crew where there is work. Load destroys
 * the current island, creates the next and gives it its saved record. OnCreated gathers the pieces
 * by type, LoadProfile hands them their records and spawns the crew, and OnDestroyed stamps the
 * time and unloads what the island had set up elsewhere. The searches for the crew go through the
 * same lists of pieces. What can be reached is worked out some frames later, and _isExplored then
 * lets the crew catch up on its time away.
 */
#include "Scripts/Game/Map/GameLevel.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/Closest.h"
#include "Scripts/Game/Map/Reachability.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(GameLevel)

namespace {

// Indices count from 0 and names from 1: this is the island named 4, and the hub follows the one
// named 3.
constexpr int FirstIndexWithHub = 3;    // whoever got this far has been there
constexpr int IndexBeforeHub = 2;

/// Of those that suit.
template <class T, class Suits>
Ref<T> ClosestOf(const std::vector<Ref<T>>& pieces, Vector3 position, Suits suits) {
    Closest<T> closest(position);
    for (const Ref<T>& piece : pieces) {
        if (suits(*piece)) closest.Offer(piece);
    }
    return closest.Found();
}

}    // namespace

// From island to island.

void GameLevel::Load(const GameLevel& level, std::shared_ptr<GameProfile> profile) {
    // The old island has to be gone at once: a level that still finds a current one in OnCreated
    // destroys itself.
    if (const Ref<GameLevel> old = Current()) DestroyNow(old->sceneObject());
    GameLevel& island = Instantiate(level);
    // Index() reads the number from this name, so the copy needs it before LoadProfile asks.
    island.sceneObject().SetName(level.sceneObject().Name());
    island.LoadProfile(std::move(profile));
}

Ref<GameLevel> GameLevel::GetNextLevel() {
    const Game& game = Game::Instance();
    const GameResources& resources = GameResources::Instance();
    // Whoever has been everywhere goes to the last.
    const auto expedition = [&](int index) {
        const auto& levels = resources.ExpeditionLevels();
        // With 5 levels, index 7 becomes 4. With no levels at all, at() throws.
        return levels.at(std::min(std::size_t(index), levels.size() - 1));
    };
    // At least 1, so that unlocked - 1 is a valid index for a new player too.
    const int unlocked = std::max(game.UnlockedExpeditionLevelCount(), 1);
    const Ref<GameLevel> current = game.CurrentLevel();
    if (!current) return game.HUB()->IsUnlocked() ? resources.HUBLevel() : expedition(unlocked - 1);
    if (current->Index() == IndexBeforeHub) return resources.HUBLevel();
    if (current->Type() == GameLevelType::HUB) {
        // With exactly 3 unlocked, the latest is index 2, the island before the hub, so the way
        // leads on to index 3. Otherwise it leads to the latest one unlocked: with 5, to index 4.
        return expedition(unlocked == FirstIndexWithHub ? unlocked : unlocked - 1);
    }
    // Null once all expeditions are unlocked; GetNextHarbour turns that into the hub.
    return unlocked < int(resources.ExpeditionLevels().size()) ? expedition(current->Index() + 1) : nullptr;
}

Ref<GameLevel> GameLevel::GetNextHarbour() {
    const Ref<GameLevel> next = GetNextLevel();
    return next ? next : GameResources::Instance().HUBLevel();
}

// Its life.

void GameLevel::OnCreated() {
    // A second island gives way to the first. It never becomes the current one, so OnDestroyed
    // leaves the shared state alone for it.
    if (Current()) {
        Destroy(sceneObject());
        return;
    }
    FindPieces();
    _tiles.Gather(sceneObject());
    for (const Ref<CrewmateCharacter>& crewmate : Pieces<CrewmateCharacter>()) {
        crewmate->sceneObject().SetLayer(Layer::CharacterPhysicPassCharacter());
    }
    ::Run(BuildNavMeshSequence(), this);
    *_current = *this;
}

// Fills the lists that the rest of the class works from, so it has to run before any records are
// loaded. The flag says whether inactive pieces count too; searches over those lists must then
// check for activity themselves. The pot and the ship are looked for on expeditions only and stay
// empty on the hub, which is why they are tested before use.
void GameLevel::FindPieces() {
    FindPieces<CrewmateCharacter>(false);
    FindPieces<ItemDropOnHitInteractable>(false);
    FindPieces<Storage>(true);
    FindPieces<BuildingInteractable>(true);
    FindPieces<ChestInteractable>(false);
    FindPieces<Factory>(true);
    FindPieces<NavigationArea>(true);
    if (_type == GameLevelType::Expedition) {
        _cookingPotInteractable = GetInChildren<::CookingPotInteractable>(true);
        if (_cookingPotInteractable) _cookingPotInteractable->Initialize();
        _shipInteractable = GetInChildren<::ShipInteractable>(true);
    }
    for (const Ref<ItemDropOnHitInteractable>& supply : Pieces<ItemDropOnHitInteractable>()) {
        const Ref<ItemData>& item = supply->ItemData();
        // Several supplies of one item add it only once, in the order in which they are found.
        if (!std::count(_availableSupplyItemTypes.begin(), _availableSupplyItemTypes.end(), item)) {
            _availableSupplyItemTypes.push_back(item);
        }
    }
}

template <class T>
void GameLevel::FindPieces(bool withInactive) {
    for (T* piece : AllInChildren<T>(withInactive)) _pieces.Of<T>().emplace_back(*piece);
}

/// The colliders of its pieces are all there a frame later.
Sequence GameLevel::BuildNavMeshSequence() {
    co_await NextFrame();
    Navigation::Instance().Build(sceneObject(), Layer::MaskNavMeshBuilding());
}

void GameLevel::OnStarted() {
    ::Run(FirstAccessSequence(), this);
    if (IsCompleted()) HidePiecesOfWork();
}

/// Nobody works on an island that sends its goods by itself.
void GameLevel::HidePiecesOfWork() {
    Belongings().ClearItems();
    const auto hide = [](const auto& piece) {
        if (!piece) return;
        // A piece that belongs to a building site goes together with the whole site; hiding the
        // piece alone would leave the site standing. Inactive parents are searched as well.
        const Ref<BuildingInteractable> site = piece->template GetInParents<BuildingInteractable>(true);
        (site ? site->sceneObject() : piece->sceneObject()).SetActive(false);
    };
    hide(_cookingPotInteractable);
    hide(_shipInteractable);
    for (const Ref<Storage>& storage : Pieces<Storage>()) hide(storage);
    for (const Ref<Factory>& factory : Pieces<Factory>()) hide(factory);
}

void GameLevel::OnDestroyed() {
    if (Current().Get() != this) return;
    // Saving comes first, while the inventory still has this level's record, and also happens when
    // the game is ending.
    SaveProfile();
    // When the game shuts down, the singletons used below may already be gone.
    if (!Game::HasInstance() || !Game::IsPlaying()) return;
    Belongings().UnloadLevelProfile();
    TheCrew().UnspawnCrewmateAIs();
    TheCrew().SetEnergyEnabled(false);
    if (Navigation::HasInstance()) Navigation::Instance().Clear();
    // Raised last, when inventory, crew and navigation have let go of the island.
    Unloaded->Raise(*this);
}

// An expedition is completed once a later one is unlocked: with 5 unlocked, index 3 is completed
// (4 < 5) and index 4 is not (5 < 5). The hub never is.
bool GameLevel::IsCompleted() const {
    return _type == GameLevelType::Expedition && Index() + 1 < Game::Instance().UnlockedExpeditionLevelCount();
}

// The island named "4" has index 3, and the hub has -1. Any other name that is not a whole number
// throws, so renaming an expedition's object breaks it.
int GameLevel::Index() const {
    if (_type == GameLevelType::HUB) return -1;
    const std::string& name = sceneObject().Name();
    const auto number = Numbers::ToWhole(name);
    if (!number) throw std::invalid_argument("An expedition's name is its number, and not \"" + name + "\"");
    return int(*number) - 1;
}

// The saved record.

void GameLevel::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    Game::Log("Loading GameLevel '" + sceneObject().Name() + "' content...");
    if (_type == GameLevelType::HUB || Index() >= FirstIndexWithHub) Game::Instance().HUB()->SetIsUnlocked(true);
    ReportVisit();
    Game::Log("Loading GameLevel Inventory...");
    Belongings().LoadLevelProfile(_profile);
    LoadPieces();
    LoadCrew();
    LoadUpgradablesData();
    FastForwardData();
    Loaded->Raise(*this);
}

void GameLevel::ReportVisit() {
    if (IsCompleted()) {
        // A completed island counts as a return on each load, whatever its save date.
        Analytics::Instance().LevelReturned(Index());
    } else if (_profile->SaveDate.Ticks == 0 && _type == GameLevelType::Expedition) {
        Analytics::Instance().LevelStarted(Index());
        if (Index() == 1) Game::Instance().TryShowAppRatingRequest();
    }
}

void GameLevel::LoadPieces() {
    // Loads one kind of piece: each piece gets its record, and the list of records in the profile
    // is replaced by the one that comes back.
    const auto load = []<class T>(const char* name, List<T>& pieces, auto& profiles) {
        Game::Log(std::string("Loading GameLevel ") + name + "...");
        profiles = TGuid::LoadProfile(pieces, profiles, [](T& piece, auto record) { piece.LoadProfile(record); });
    };
    Game::Log("Loading GameLevel Tiles...");
    _tiles.LoadProfile(_profile);
    load("Buildings", _pieces.Of<BuildingInteractable>(), _profile->Buildings);
    load("Storages", _pieces.Of<Storage>(), _profile->Storages);
    load("Chests", _pieces.Of<ChestInteractable>(), _profile->Chests);
    // The hub has no factories, pot or ship to load.
    if (_type != GameLevelType::Expedition) return;
    load("Factories", _pieces.Of<Factory>(), _profile->Factories);
    if (_cookingPotInteractable) {
        Game::Log("Loading GameLevel Cooking Pot...");
        _cookingPotInteractable->LoadProfile(_profile->CookingPot);
    }
    // Has to happen before the ship loads this record below, so that it finds no items still
    // needed.
    if (IsCompleted()) _profile->Ship->CurrentCountItemsNeeded.clear();    // the ship has been unloaded elsewhere
    if (_shipInteractable) {
        Game::Log("Loading GameLevel Ship...");
        _shipInteractable->LoadProfile(_profile->Ship);
    }
}

void GameLevel::LoadCrew() {
    // Crewmates who have joined already no longer wait here. This stands before the check for
    // completion, so the list is right on completed islands too.
    std::erase_if(_pieces.Of<CrewmateCharacter>(),
                  [](const Ref<CrewmateCharacter>& crewmate) { return crewmate->CheckAlreadyUnlocked(); });
    if (IsCompleted()) return;
    Crew& crew = TheCrew();
    if (_type == GameLevelType::Expedition) {
        // Only expeditions cost energy; OnDestroyed switches it off again.
        crew.SpawnPartyCrewmateAIs(Vector3(0), Math::Forward);
        crew.SetEnergyEnabled(true);
    } else {
        crew.SpawnHUBCrewmates();
    }
}

void GameLevel::SaveProfile() {
    // The stamp from which the next FastForwardData tells how long the island was left. Without a
    // loaded record there is nothing to stamp.
    if (_profile) _profile->SaveDate.SaveNow();
    if (_cookingPotInteractable) _cookingPotInteractable->SaveProfile();
}

void GameLevel::FastForwardData() {
    const int elapsed = _profile->SaveDate.ElapsedSeconds();
    if (_type == GameLevelType::HUB) BuildingInteractableAutomatic::FastForward(elapsed);
    for (const Ref<Factory>& factory : Pieces<Factory>()) factory->FastForwardData(elapsed);
    // This time has been made up for and must not count again.
    _profile->SaveDate.Clear();
}

// Lists, for each card, the pieces that it upgrades. A card shared by three pieces has one entry
// with three pieces, and a piece with two cards stands under both. Every listed card's present
// rank is applied first, and later changes arrive through CardRankChanged.
void GameLevel::LoadUpgradablesData() {
    for (IUpgradable* piece : AllInChildren<IUpgradable>(true)) {
        for (const Ref<CardData>& card : piece->CardsData()) {
            if (!card) continue;
            auto found = std::find_if(_upgradables.begin(), _upgradables.end(),
                                      [&](const auto& pair) { return pair.first == card; });
            // Inserting may move the whole vector, so found has to take the iterator that insert
            // returns.
            if (found == _upgradables.end()) found = _upgradables.insert(found, {card, {}});
            found->second.emplace_back(*piece);
        }
    }
    PlayerInventory& inventory = Belongings();
    for (const auto& [card, pieces] : _upgradables) UpdateUpgradeRank(card, inventory.GetCardRank(card));
    inventory.CardRankChanged.Add(this, &GameLevel::UpdateUpgradeRank);
}

// Serves both the first pass in LoadUpgradablesData and the inventory's event. A card that
// upgrades nothing here matches no entry, and nothing happens.
void GameLevel::UpdateUpgradeRank(const Ref<CardData>& card, int rank) {
    for (const auto& [upgraded, pieces] : _upgradables) {
        if (upgraded != card) continue;
        for (const Ref<IUpgradable>& piece : pieces) piece->SetUpgradeRank(card, rank);
    }
}

// The flag applies to the tiles only; buildings are built at once either way.
void GameLevel::UnlockAll(bool instant) {
    for (const Ref<UnlockableTileInteractable>& tile : Tiles()) tile->PlayUnlock(instant);
    for (const Ref<BuildingInteractable>& building : Pieces<BuildingInteractable>()) building->InstantBuild();
}

// For the crew.

Sequence GameLevel::FirstAccessSequence() {
    // BuildNavMeshSequence waits a frame before it builds, so one frame would be too early to ask
    // what can be reached.
    co_await NextFrame();
    co_await NextFrame();
    UpdateCrewmatesUnlock();    // a way may have opened just before the game ended
    co_await Reachability::Update(*this);
    // Releases FastForwardCrewSequence, which may have been waiting since the crew was loaded.
    _isExplored = true;
}

void GameLevel::FastForwardCrew(int elapsedSeconds) {
    _crewTimeAway = elapsedSeconds;    // with what was left when it was saved
    _crewFastForward.Start(FastForwardCrewSequence(), this);
}

Sequence GameLevel::FastForwardCrewSequence() {
    co_await Until([this] { return _isExplored; });
    // Taking the seconds and leaving 0 makes sure that they are spent only once.
    CrewmateAI::FastForwardDataAll(std::exchange(_crewTimeAway, 0));
}

void GameLevel::UpdateAccessibleInteractables() { ::Run(Reachability::Update(*this), this); }

void GameLevel::UpdateCrewmatesUnlock() { _crewmatesUnlock.Start(CrewmatesUnlockSequence(), this); }

Sequence GameLevel::CrewmatesUnlockSequence() {
    if (!_cookingPotInteractable) co_return;    // where nobody cooks, nobody waits
    // Held in a local, it lasts until the sequence ends, and so through both frames and the checks
    // after them.
    const Hold aside = KeepCrewAside();
    co_await NextFrame();
    co_await NextFrame();
    // Walks a copy, because the loop erases those who join from the real list.
    for (const Ref<CrewmateCharacter>& crewmate : List<CrewmateCharacter>(Pieces<CrewmateCharacter>())) {
        if (Reachability::IsFree(*crewmate, *this)) {
            TheCrew().UnlockCrewmate(*crewmate->AI());
            std::erase(_pieces.Of<CrewmateCharacter>(), crewmate);
        } else {
            // Whoever cannot be reached yet stays in the list, sits down and is checked again at
            // the next update.
            crewmate->CharacterAnimation()->Animator()->SetBool(CharacterAnimatorHash::IsSitting, true);
        }
    }
}

// The flag is turned round: the crew carves only while it is not aside.
void GameLevel::OnCrewAside(bool isAside) { Reachability::SetCrewCarves(*this, !isAside); }

// Returns the first storage that suits, in the order in which they were found, not the nearest.
// Empty if each one is inactive, full, out of reach or does not take the item.
Ref<Storage> GameLevel::GetStorage(const Ref<ItemData>& item) const {
    for (const Ref<Storage>& storage : Pieces<Storage>()) {
        if (storage->IsActive() && storage->AcceptedItemsContains(item) && !storage->IsFull(item) &&
            storage->IsAccessible()) {
            return storage;
        }
    }
    return {};
}

// A factory is free if nobody works there and a crewmate could craft now. Activity is checked too,
// since the list also holds inactive ones.
Ref<Factory> GameLevel::GetClosestFactory(Vector3 position) const {
    return ClosestOf(Pieces<Factory>(), position, [](const Factory& factory) {
        const bool isFree = !factory.WorkingCrewmateAI() && factory.CanCrewmateAICraft();
        return isFree && factory.IsAccessible() && factory.sceneObject().IsActive();
    });
}

// The nearest site that can still take something: one that is full is passed over even if it can
// be built.
Ref<BuildingInteractable> GameLevel::GetClosestBuildingInteractable(Vector3 position) const {
    return ClosestOf(Pieces<BuildingInteractable>(), position, [](const BuildingInteractable& building) {
        return building.CanBuild() && building.IsAccessible() && building.IsEnabled() && !building.IsFull();
    });
}

Ref<ItemDropOnHitInteractable> GameLevel::GetClosestSupplyInteractable(const Ref<ItemData>& item,
                                                                       Vector3 position) const {
    return ClosestOf(Pieces<ItemDropOnHitInteractable>(), position, [&](const ItemDropOnHitInteractable& supply) {
        return supply.ItemData() == item && supply.IsAccessible() && supply.IsEnabled();
    });
}

Ref<NavigationArea> GameLevel::GetRandomNavigationArea() const {
    const List<NavigationArea>& areas = Pieces<NavigationArea>();
    // A sole area is returned as it is, without a look at whether it is active.
    if (areas.size() == 1) return areas[0];
    List<NavigationArea> active;
    std::copy_if(areas.begin(), areas.end(), std::back_inserter(active),
                 [](const Ref<NavigationArea>& area) { return area->sceneObject().IsActiveSelf(); });
    // Null if there are no areas or all are switched off, so callers have to check.
    return active.empty() ? nullptr : ListExtender::GetRandom(active);
}
