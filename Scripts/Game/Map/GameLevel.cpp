#include "Scripts/Game/Map/GameLevel.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(GameLevel)

namespace {

constexpr int FirstIndexWithHub = 3;    // whoever got this far has been there
constexpr int IndexBeforeHub = 2;
constexpr float ReachOfCrew = 5;    // from the walkable ground to what they work at
constexpr int WaysPerFrame = 10;

/// Of those that suit; among equals the last.
template <class T, class Suits>
Ref<T> Closest(const std::vector<Ref<T>>& pieces, Vector3 position, Suits suits) {
    float nearest = std::numeric_limits<float>::max();
    Ref<T> best;
    for (const Ref<T>& piece : pieces) {
        if (!suits(*piece)) continue;
        const float distance = Vector3Utils::SqrDistance(piece->sceneObject().Position(), position);
        if (distance <= nearest) {
            nearest = distance;
            best = piece;
        }
    }
    return best;
}

}    // namespace

// From island to island.

void GameLevel::Load(const GameLevel& level, std::shared_ptr<GameProfile> profile) {
    if (const Ref<GameLevel> old = Current()) DestroyNow(old->sceneObject());
    GameLevel& island = Instantiate(level);
    island.sceneObject().SetName(level.sceneObject().Name());
    island.LoadProfile(std::move(profile));
}

Ref<GameLevel> GameLevel::GetNextLevel() {
    const Game& game = Game::Instance();
    const GameResources& resources = GameResources::Instance();
    const auto expedition = [&](int index) -> Ref<GameLevel> {
        const auto& levels = resources.ExpeditionLevels();
        return index < int(levels.size()) ? levels[std::size_t(index)] : nullptr;
    };
    const int unlocked = std::max(game.UnlockedExpeditionLevelCount(), 1);
    const Ref<GameLevel> current = game.CurrentLevel();
    if (!current) return game.HUB()->IsUnlocked() ? resources.HUBLevel() : expedition(unlocked - 1);
    if (current->Index() == IndexBeforeHub) return resources.HUBLevel();
    if (current->Type() == GameLevelType::HUB)
        return expedition(unlocked == FirstIndexWithHub ? unlocked : unlocked - 1);
    return unlocked < int(resources.ExpeditionLevels().size()) ? expedition(current->Index() + 1) : nullptr;
}

// Its life.

void GameLevel::OnCreated() {
    if (Current()) {
        Destroy(sceneObject());
        return;
    }
    FindPieces();
    InitializeTiles();
    for (const Ref<CrewmateCharacter>& crewmate : _lockedCrewmateCharacters) {
        crewmate->sceneObject().SetLayer(Layer::CharacterPhysicPassCharacter());
    }
    ::Run(BuildNavMeshSequence(), this);
    *_current = *this;
}

void GameLevel::FindPieces() {
    const auto find = [this]<class T>(List<T>& list, bool withInactive) {
        for (T* piece : AllInChildren<T>(withInactive)) list.emplace_back(*piece);
    };
    find(_lockedCrewmateCharacters, false);
    find(_supplyInteractables, false);
    find(_storages, true);
    find(_buildingInteractables, true);
    find(_chestInteractables, false);
    find(_factories, true);
    find(_navigationAreas, true);
    if (_type == GameLevelType::Expedition) {
        _cookingPotInteractable = GetInChildren<::CookingPotInteractable>(true);
        _shipInteractable = GetInChildren<::ShipInteractable>(true);
    }
    for (const Ref<ItemDropOnHitInteractable>& supply : _supplyInteractables) {
        const Ref<ItemData>& item = supply->ItemData();
        if (!std::count(_availableSupplyItemTypes.begin(), _availableSupplyItemTypes.end(), item)) {
            _availableSupplyItemTypes.push_back(item);
        }
    }
}

/// The colliders of its pieces are all there a frame later.
Sequence GameLevel::BuildNavMeshSequence() {
    co_await NextFrame();
    Navigation::Instance().Build(sceneObject(), Layer::MaskNavMeshBuilding());
}

void GameLevel::OnStarted() {
    if (_type == GameLevelType::HUB || Index() >= FirstIndexWithHub) Game::Instance().HUB()->SetIsUnlocked(true);
    ::Run(FirstAccessSequence(), this);
    if (IsCompleted()) HidePiecesOfWork();
}

/// Nobody works on an island that sends its goods by itself.
void GameLevel::HidePiecesOfWork() {
    Game::Instance().Player()->Inventory().ClearItems();
    const auto hide = [](const auto& piece) {
        if (piece) piece->sceneObject().SetActive(false);
    };
    hide(_cookingPotInteractable);
    hide(_shipInteractable);
    std::for_each(_storages.begin(), _storages.end(), hide);
    std::for_each(_factories.begin(), _factories.end(), hide);
}

void GameLevel::OnDestroyed() {
    if (Current().Get() != this) return;
    SaveProfile();
    if (!Game::HasInstance() || !Game::IsPlaying()) return;
    Game::Instance().Player()->Inventory().UnloadLevelProfile();
    Game::Instance().Crew()->UnspawnCrewmateAIs();
    Game::Instance().Crew()->SetEnergyEnabled(false);
    Unloaded->Raise(*this);
}

bool GameLevel::IsCompleted() const {
    return _type == GameLevelType::Expedition && Index() < Game::Instance().UnlockedExpeditionLevelCount() - 1;
}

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
    ReportVisit();
    Game::Log("Loading GameLevel Inventory...");
    Game::Instance().Player()->Inventory().LoadLevelProfile(_profile);
    LoadPieces();
    LoadCrew();
    LoadUpgradablesData();
    FastForwardData();
    Loaded->Raise(*this);
}

void GameLevel::ReportVisit() {
    if (IsCompleted()) {
        Analytics::Instance().LevelReturned(Index());
    } else if (_profile->SaveDate.Ticks == 0 && _type == GameLevelType::Expedition) {
        Analytics::Instance().LevelStarted(Index());
        if (Index() == 1) Game::Instance().TryShowAppRatingRequest();
    }
}

void GameLevel::LoadPieces() {
    const auto load = [](const char* name, const auto& pieces, auto& profiles) {
        Game::Log(std::string("Loading GameLevel ") + name + "...");
        profiles = TGuid::LoadProfile(pieces, profiles, [](auto& piece, auto record) { piece.LoadProfile(record); });
    };
    Game::Log("Loading GameLevel Tiles...");
    LoadTilesData();
    load("Buildings", _buildingInteractables, _profile->Buildings);
    load("Storages", _storages, _profile->Storages);
    load("Chests", _chestInteractables, _profile->Chests);
    if (_type != GameLevelType::Expedition) return;
    load("Factories", _factories, _profile->Factories);
    if (_cookingPotInteractable) {
        Game::Log("Loading GameLevel Cooking Pot...");
        _cookingPotInteractable->LoadProfile(_profile->CookingPot);
    }
    if (_shipInteractable) {
        Game::Log("Loading GameLevel Ship...");
        _shipInteractable->LoadProfile(_profile->Ship);
    }
}

void GameLevel::LoadCrew() {
    std::erase_if(_lockedCrewmateCharacters,
                  [](const Ref<CrewmateCharacter>& crewmate) { return crewmate->CheckAlreadyUnlocked(); });
    if (IsCompleted()) return;
    Crew& crew = *Game::Instance().Crew();
    if (_type == GameLevelType::Expedition) {
        crew.SpawnPartyCrewmateAIs(Vector3(0), Math::Forward);
        crew.SetEnergyEnabled(true);
    } else {
        crew.SpawnHUBCrewmates();
    }
}

void GameLevel::SaveProfile() {
    if (_profile) _profile->SaveDate.SaveNow();
}

void GameLevel::FastForwardData() { _profile->SaveDate.Clear(); }

void GameLevel::LoadUpgradablesData() {
    for (IUpgradable* piece : AllInChildren<IUpgradable>(true)) {
        for (const Ref<CardData>& card : piece->CardsData()) {
            if (!card) continue;
            auto found = std::find_if(_upgradables.begin(), _upgradables.end(),
                                      [&](const auto& pair) { return pair.first == card; });
            if (found == _upgradables.end()) found = _upgradables.insert(found, {card, {}});
            found->second.emplace_back(*piece);
        }
    }
    PlayerInventory& inventory = Game::Instance().Player()->Inventory();
    for (const auto& [card, pieces] : _upgradables) UpdateUpgradeRank(card, inventory.GetCardRank(card));
    inventory.CardRankChanged.Add(this, &GameLevel::UpdateUpgradeRank);
}

void GameLevel::UpdateUpgradeRank(const Ref<CardData>& card, int rank) {
    for (const auto& [upgraded, pieces] : _upgradables) {
        if (upgraded != card) continue;
        for (const Ref<IUpgradable>& piece : pieces) piece->SetUpgradeRank(card, rank);
    }
}

// The grid of land tiles.

void GameLevel::InitializeTiles() {
    for (UnlockableTileInteractable* tile : AllInChildren<UnlockableTileInteractable>()) {
        tile->SnapToGrid();
        const glm::ivec2 place = tile->Coordinates();
        _coordinateMin = _unlockableTiles.empty() ? place : glm::min(_coordinateMin, place);
        _coordinateMax = _unlockableTiles.empty() ? place : glm::max(_coordinateMax, place);
        _unlockableTiles.emplace_back(*tile);
    }
    if (_unlockableTiles.empty()) return;
    _tileGrid.resize(std::size_t(CoordinateSize().x * CoordinateSize().y));
    for (const Ref<UnlockableTileInteractable>& tile : _unlockableTiles) {
        const glm::ivec2 cell = tile->Coordinates() - _coordinateMin;
        Ref<UnlockableTileInteractable>& place = _tileGrid[std::size_t(cell.x + cell.y * CoordinateSize().x)];
        if (place) {
            Log::Warning("Overlaping tiles at (" + std::to_string(cell.x) + ", " + std::to_string(cell.y) + ")");
        } else {
            place = tile;
        }
    }
}

Ref<UnlockableTileInteractable> GameLevel::GetTile(glm::ivec2 coordinates) const {
    const glm::ivec2 cell = coordinates - _coordinateMin, size = CoordinateSize();
    if (_tileGrid.empty() || cell.x < 0 || cell.y < 0 || cell.x >= size.x || cell.y >= size.y) return {};
    return _tileGrid[std::size_t(cell.x + cell.y * size.x)];
}

Ref<UnlockableTileInteractable> GameLevel::GetTile(Vector3 position) const {
    return GetTile(UnlockableTileInteractable::CoordinatesAt(position));
}

void GameLevel::LoadTilesData() {
    if (_unlockableTiles.empty()) return;
    const bool fits = _profile->CoordinateMin == _coordinateMin && _profile->CoordinateSize == CoordinateSize() &&
                      _profile->RequiredGoldLefts.size() == _tileGrid.size();
    if (!fits) {
        if (_profile->CoordinateSize != glm::ivec2(0)) {
            Log::Error("Inconsistent map data save, fixing it.");
        }
        std::vector<std::int32_t> costs;
        for (int z = _coordinateMin.y; z <= _coordinateMax.y; ++z) {
            for (int x = _coordinateMin.x; x <= _coordinateMax.x; ++x) {
                costs.push_back(GetRequiredGoldLeft({x, z}, *_profile));
            }
        }
        _profile->CoordinateMin = _coordinateMin;
        _profile->CoordinateSize = CoordinateSize();
        _profile->RequiredGoldLefts = std::move(costs);
    }
    for (std::size_t i = 0; i < _tileGrid.size(); ++i) {
        // The tile keeps hold of the record in which its cost stands.
        if (_tileGrid[i]) _tileGrid[i]->LoadProfile({_profile, &_profile->RequiredGoldLefts[i]});
    }
}

/// What a tile still cost in a record of another grid, or else its full price.
int GameLevel::GetRequiredGoldLeft(glm::ivec2 coordinates, const GameProfile& saved) const {
    const std::int64_t column = std::int64_t(coordinates.x) - saved.CoordinateMin.x;
    const std::int64_t row = std::int64_t(coordinates.y) - saved.CoordinateMin.y;
    const std::int64_t index = column + row * saved.CoordinateSize.x;
    if (column >= 0 && column < saved.CoordinateSize.x && row >= 0 && row < saved.CoordinateSize.y &&
        index < std::int64_t(saved.RequiredGoldLefts.size())) {
        return saved.RequiredGoldLefts[std::size_t(index)];
    }
    const Ref<UnlockableTileInteractable> tile = GetTile(coordinates);
    return tile ? tile->ToolCost() : 0;
}

void GameLevel::UnlockAll(bool instant) {
    for (const Ref<UnlockableTileInteractable>& tile : _unlockableTiles) tile->PlayUnlock(instant);
}

// For the crew.

Sequence GameLevel::FirstAccessSequence() {
    co_await NextFrame();
    co_await NextFrame();
    UpdateAccessibleInteractables();
}

void GameLevel::UpdateAccessibleInteractables() { ::Run(UpdateAccessSequence(), this); }

Sequence GameLevel::UpdateAccessSequence() {
    // Nobody who stands about is in the way.
    SetCrewCarves(false);
    co_await NextFrame();
    co_await NextFrame();
    List<ICrewmateAccessible> targets;
    for (ICrewmateAccessible* target : AllInChildren<ICrewmateAccessible>(true)) targets.emplace_back(*target);
    int ways = 0;
    for (const Ref<ICrewmateAccessible>& target : targets) {
        if (target && CheckIsAccessible(*target) && ++ways % WaysPerFrame == 0) co_await NextFrame();
    }
    SetCrewCarves(true);
}

/// The crew comes from the origin.
bool GameLevel::CheckIsAccessible(ICrewmateAccessible& target) {
    const Component& piece = dynamic_cast<Component&>(target);
    if (!piece.IsEnabled() || target.IsAccessible()) return false;
    const Navigation& ways = Navigation::Instance();
    NavigationHit ground;
    NavigationPath path;
    if (ways.SamplePosition(piece.sceneObject().Position(), ground, NavigatorSize::Small, false, ReachOfCrew) &&
        ways.CalculatePath(ground.position, Vector3(0), path, NavigatorSize::Small, false) &&
        path.status == NavigationPathStatus::Complete) {
        target.SetIsAccessible();
    }
    return true;
}

void GameLevel::SetCrewCarves(bool carves) const {
    const Game& game = Game::Instance();
    game.Player()->Character()->Navigator()->SetCarve(carves);
    for (const Ref<CrewmateCharacter>& crewmate : _lockedCrewmateCharacters) crewmate->Navigator()->SetCarve(carves);
    for (const Ref<CrewmateAI>& crewmate : game.Crew()->CrewmateAIs()) {
        crewmate->Character()->Navigator()->SetCarve(carves);
    }
}

Ref<Storage> GameLevel::GetStorage(const Ref<ItemData>& item) const {
    const auto found = std::find_if(_storages.begin(), _storages.end(), [&](const Ref<Storage>& storage) {
        return storage->IsActive() && storage->AcceptedItemsContains(item) && !storage->IsFull(item) &&
               storage->IsAccessible();
    });
    return found == _storages.end() ? nullptr : *found;
}

Ref<ItemDropOnHitInteractable> GameLevel::GetClosestSupplyInteractable(const Ref<ItemData>& item,
                                                                       Vector3 position) const {
    return Closest(_supplyInteractables, position, [&](const ItemDropOnHitInteractable& supply) {
        return supply.ItemData() == item && supply.IsAccessible() && supply.IsEnabled();
    });
}

Ref<NavigationArea> GameLevel::GetRandomNavigationArea() const {
    if (_navigationAreas.size() == 1) return _navigationAreas[0];
    List<NavigationArea> active;
    std::copy_if(_navigationAreas.begin(), _navigationAreas.end(), std::back_inserter(active),
                 [](const Ref<NavigationArea>& area) { return area->sceneObject().IsActiveSelf(); });
    return active.empty() ? nullptr : ListExtender::GetRandom(active);
}
