/*
 * Looks for a goal at intervals and keeps the arrow on it. Tick calls the ShowGoal of the derived
 * class, which can chain the checks with ||: each looks for a fitting piece, points the arrow at
 * it and returns true, so the first success ends the search and the order of the chain sets the
 * urgency. The helpers before them tell which pieces are blocked, built or affordable.
 */
#include "Scripts/Game/Tutorials/Tutorial.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(Tutorial)

namespace {

constexpr float Interval = 1;

// This overload covers the ship's different accessor, so that the templates below can take ships
// too.
const Ref<BuildingInteractable>& SiteOf(const ShipInteractable& ship) { return ship.ShipBuildingInteractable(); }
template <class T>
const Ref<BuildingInteractable>& SiteOf(const T& piece) { return piece.LinkedBuildingInteractable(); }

/// What has been built could be reached, and nobody asks again.
template <class T>
bool IsBlocked(const T& piece) {
    // A piece without a site is never blocked.
    const Ref<BuildingInteractable>& site = SiteOf(piece);
    return site && !site->IsBuild() && !site->IsAccessible();
}

// Whether the piece itself is active decides, so this also works for pieces without a site.
template <class T>
bool IsBuilt(const T& piece) { return piece.sceneObject().IsActive(); }

/// The player carries all that the next step still needs.
bool CanPay(const BuildingInteractable& site) {
    const auto& carried = Belongings().Items();
    // If 10 wood and 5 stone are missing, carrying 12 and 4 fails at the second item. A site that
    // needs nothing passes.
    for (std::size_t i = 0; i < site.ItemsNeeded().size(); ++i) {
        if (carried.GetDataCount(site.ItemsNeeded()[i].Data()) < site.MissingCount(i)) return false;
    }
    return true;
}

// A piece without a site has nothing to pay, and the null test must come before CanPay, which
// takes a reference.
template <class T>
bool CanBegin(const T& piece) {
    return !IsBlocked(piece) && !IsBuilt(piece) && (!SiteOf(piece) || CanPay(*SiteOf(piece)));
}

}    // namespace

void Tutorial::OnStarted() {
    _gameLevel = GameLevel::Current();
    if (_gameLevel->IsCompleted()) {
        Destroy(this);
    } else if (_gameLevel->Index() == 0) {
        Analytics::Instance().TutorialStepStarted(0);
    }
}

void Tutorial::OnDeactivated() {
    // Deactivation may come when there is no game any more, so that is asked first.
    if (Game::HasInstance()) Game::Instance().AidArrow()->SetCurrentTarget(nullptr);
}

void Tutorial::Tick() {
    // The timer stands still during a cinematic, and what is left of the wait runs on afterwards.
    if (GameUI::Instance().InCinematicMode()) return;
    _timer -= Time::Delta();
    if (_timer > 0) return;
    // It is set afresh rather than added to, so one long frame does not cause several looks in a
    // row.
    _timer = Interval;
    if (!ShowGoal()) Game::Instance().AidArrow()->SetCurrentTarget(nullptr);
}

// The constant result lets a check end in `&& PointAt(...)`, which moves the arrow only if all the
// conditions before it hold.
bool Tutorial::PointAt(const Ref<SceneObject>& goal) {
    Game::Instance().AidArrow()->SetCurrentTarget(goal);
    return true;
}

// What is to be built.

bool Tutorial::CheckStoragesBuild() const {
    // This takes the first in the level's list, not the nearest. If none fits, the result is null
    // and the arrow is not touched.
    const Ref<Storage> storage = ListExtender::FirstWhere(_gameLevel->Pieces<Storage>(), CanBegin<Storage>);
    return storage && PointAt(storage->sceneObject());
}

bool Tutorial::CheckFactoriesBuild() const {
    const Ref<Factory> factory = ListExtender::FirstWhere(_gameLevel->Pieces<Factory>(), CanBegin<Factory>);
    return factory && PointAt(factory->sceneObject());
}

bool Tutorial::CheckCookingPotBuild() const {
    const Ref<CookingPotInteractable>& pot = _gameLevel->CookingPotInteractable();
    return pot && CanBegin(*pot) && PointAt(pot->sceneObject());
}

bool Tutorial::CheckShipBuild() const {
    const Ref<ShipInteractable>& ship = _gameLevel->ShipInteractable();
    return ship && CanBegin(*ship) && PointAt(ship->sceneObject());
}

// What is to be emptied.

bool Tutorial::CheckStoragesFull() const {
    // Being built is asked before being full, so a storage that is not there yet is not shown as
    // one to empty.
    const Ref<Storage> storage = ListExtender::FirstWhere(_gameLevel->Pieces<Storage>(), [](const Storage& piece) {
        return !IsBlocked(piece) && IsBuilt(piece) && piece.IsCompletelyFull();
    });
    return storage && PointAt(storage->sceneObject());
}

bool Tutorial::CheckFactoriesFull() const {
    const Ref<Factory> factory = ListExtender::FirstWhere(_gameLevel->Pieces<Factory>(), [](const Factory& piece) {
        return !IsBlocked(piece) && IsBuilt(piece) && piece.OutFull();
    });
    return factory && PointAt(factory->sceneObject());
}

// What cannot wait.

bool Tutorial::CheckEnergy() const {
    const Ref<CookingPotInteractable>& pot = _gameLevel->CookingPotInteractable();
    // The pot must be known to exist before it is dereferenced. Meals that are ready also end the
    // matter, since nothing needs cooking then.
    if (TheCrew().Energy() > 0 || !pot || IsBlocked(*pot) || pot->MealsCount() > 0) return false;
    // A pot that is not built yet is shown even if the player cannot pay for it, unlike in
    // CheckCookingPotBuild.
    return PointAt(IsBuilt(*pot) ? pot->PotTransform() : pot->sceneObject());
}

bool Tutorial::CheckLeaveIsland() const {
    const Ref<ShipInteractable>& ship = _gameLevel->ShipInteractable();
    return ship && ship->CanLeave() && PointAt(ship->sceneObject());
}
