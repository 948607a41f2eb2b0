/*
 * Chooses what a crewmate does by itself and carries it out. Each state is a sequence that runs
 * over many frames; all but Strolling end by calling SetState with the next one, often by way of
 * Idle, which chooses afresh. The CheckAndSet methods search and also store what they find in
 * _targetStorage, _targetBuilding, _targetSupply or _job, and the state that follows reads it from
 * there. So a state should be entered right after the check that belongs to it has succeeded. _job
 * and _seat hold claimed places, which the states release when they are done with them.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/Closest.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

using Type = CrewmateMessages::Type;
using Action = CrewmateCharacter::Action;

constexpr float StrollSpeed = 2, HurrySpeed = 4, StrollPart = 0.8f;
constexpr float ShortestPause = 0.5f, LongestPause = 8;    // between two strolls
constexpr int StrollsConsidered = 5;
constexpr float StrollTestInterval = 0.1f;

constexpr float SitDownTime = 2.5f;
constexpr float ShortestFarewell = 0.1f, LongestFarewell = 1;    // not all get up at once
constexpr float RestTestInterval = 0.2f;

// Squared, so about 0.22 in length: 0.2 away is near enough, 0.3 is not.
constexpr float SqrBuildDistance = 0.05f;
constexpr float TouchDistance = 0.1f;    // from the middle of what it gathers
constexpr int SidesOfSupply = 8;
constexpr float SideDistance = 1;    // from the middle too, where others crowd
constexpr float EmptySupplyTime = 0.5f, StorageTime = 1, TimeBeforeMeal = 0.3f;

const GameLevel& Island() { return *GameLevel::Current(); }

}    // namespace

// What there is to do.

bool CrewmateAI::CheckAndSetStorage() {
    // Looks up a storage for each kind of item it carries and keeps the nearest. If it carries
    // nothing, or nothing that has a storage, the target is cleared.
    Closest<Storage> closest(sceneObject().Position());
    const DataCountTable<ItemData>& items = Inventory().Items();
    for (int i = 0; i < items.Count(); ++i) {
        if (const Ref<Storage> storage = Island().GetStorage(items.Item(i).Data())) closest.Offer(storage);
    }
    _targetStorage = closest.Found();
    return bool(_targetStorage);
}

bool CrewmateAI::CheckAndSetFactory() {
    // Releases a factory but not a building site, so Building can ask in each frame and keeps its
    // place until a factory is found.
    if (_job.Factory()) _job.Release();    // it may be the nearest again
    const Ref<Factory> factory = Island().GetClosestFactory(sceneObject().Position());
    if (factory) _job.Take(*factory);
    return bool(factory);
}

bool CrewmateAI::CheckAndSetBuilding() {
    _job.Release();
    _targetBuilding = Island().GetClosestBuildingInteractable(sceneObject().Position());
    return _targetBuilding && _job.Take(*_targetBuilding->NavPositionGroup());
}

bool CrewmateAI::CheckAndSetSupply() {
    _targetSupply = nullptr;
    if (Inventory().IsFull()) return false;
    for (const Ref<ItemData>& item : _targetResources) {
        if (!Island().GetStorage(item)) continue;
        // The search reads _targetItemData, so the item goes there first and the former one comes
        // back if there is no supply. Items are tried in the order of _targetResources, so an
        // earlier one wins even if a later one is nearer.
        const Ref<ItemData> before = std::exchange(_targetItemData, item);
        if (CheckAndSetSupplyTargatedItem()) return true;
        _targetItemData = before;
    }
    return false;
}

bool CrewmateAI::CheckAndSetSupplyTargatedItem() {
    if (Inventory().IsFull()) return false;
    _targetSupply = Island().GetClosestSupplyInteractable(_targetItemData, sceneObject().Position());
    if (_targetSupply) _targetSupply->NotifyCanInteractChanged(*_character);    // it may stand there already
    return bool(_targetSupply);
}

// Idle as an answer means that nothing keeps it from work. Hunger goes before lack of energy.
CrewmateAI::StateType CrewmateAI::Need() const {
    if (_needToEat) return StateType::Eating;
    return TheCrew().Energy() > 0 ? StateType::Idle : StateType::Resting;
}

CrewmateAI::StateType CrewmateAI::ChooseJob() {
    if (Island().Type() == GameLevelType::HUB) return StateType::Strolling;
    const StateType need = Need();
    if (need == StateType::Eating && !Island().CookingPotInteractable()->HasFood()) return StateType::Resting;
    if (need != StateType::Idle) return need;
    // The first match wins. Unloading comes before new work, and a factory claimed in an earlier
    // state is still in _job and needs no new search.
    if (CheckAndSetStorage()) return StateType::Storing;
    if (_job.Factory() || CheckAndSetFactory()) return StateType::Factoring;
    if (CheckAndSetBuilding()) return StateType::Building;
    if (CheckAndSetSupply()) return StateType::Collecting;
    return StateType::Resting;
}

CrewmateAI::StateType CrewmateAI::ChooseJobAtRest() {
    const StateType need = Need();
    if (need != StateType::Idle) return need;
    if (CheckAndSetFactory()) return StateType::Factoring;
    if (CheckAndSetBuilding()) return StateType::Building;
    if (CheckAndSetStorage()) return StateType::Storing;
    if (CheckAndSetSupply()) return StateType::Collecting;
    return StateType::Resting;
}

Sequence CrewmateAI::Idle() {
    _latestDestinationPosition = _navigator->Position();
    co_await NextFrame();
    _navigator->Stop();
    SetState(ChooseJob());
}

// At leisure.

Sequence CrewmateAI::Strolling() {
    while (true) {
        if (const Ref<NavigationArea> area = Island().GetRandomNavigationArea()) {
            _character->SetMoveSpeed(Random::Value() < StrollPart ? StrollSpeed : HurrySpeed);
            Vector3 goal = area->GetRandomPositionInArea();
            // Draws at most five goals. The fifth is taken without a test, so it may set out for a
            // place that it cannot reach.
            for (int i = 1; i < StrollsConsidered && !HasWayTo(goal); ++i) goal = area->GetRandomPositionInArea();
            MoveToDestination(goal);
        }
        while (_navigator->IsMoving()) co_await Seconds(StrollTestInterval);
        co_await Seconds(Random::Range(ShortestPause, LongestPause));
    }
}

/// By the fire; where it stands until there is a free place.
Sequence CrewmateAI::Resting() {
    _job.Release();
    ShowMessage(Type::Rest, 0.4f);
    const Ref<CookingPotInteractable> pot = Island().CookingPotInteractable();
    const Ref<Animator> animator = _character->CharacterAnimation()->Animator();

    NavigationPositionGroup::INavigatorInfo place;
    bool isSitting = false;
    StateType next = StateType::Resting;
    while (next == StateType::Resting) {
        if (!place && pot) place = MoveToPlace(_seat, pot->RestingNavPositionGroup());
        if (place && !isSitting) {
            if (place->PositionReached) {
                animator->SetBool(CharacterAnimatorHash::IsSitting, true);
                sceneObject().SetLayer(Layer::CharacterPhysicPassCharacter());
                co_await Seconds(SitDownTime);
                isSitting = true;
            } else if (!_navigator->IsMoving()) {
                // Leaves before ChooseJobAtRest can overwrite `next` or claim work. The seat is
                // released below, and Idle chooses again.
                next = StateType::Idle;    // something was in its way
                break;
            }
        }
        // Work is chosen, and its place claimed, while it still sits. Farewell and getting up then
        // take 2.6 to 3.5 seconds, and the seat and the layer that passes through others are given
        // back after that.
        next = ChooseJobAtRest();
        if (next == StateType::Resting) co_await Seconds(RestTestInterval);
    }

    if (isSitting) {
        co_await Seconds(Random::Range(ShortestFarewell, LongestFarewell));
        animator->SetBool(CharacterAnimatorHash::IsSitting, false);
        co_await Seconds(SitDownTime);
        _character->RestoreLayer();
    }
    _navigator->Stop();
    _seat.Release();
    SetState(next);
}

Sequence CrewmateAI::Eating() {
    _job.Release();
    ShowMessage(Type::Eat, 1);
    const Ref<CookingPotInteractable> pot = Island().CookingPotInteractable();
    const auto place = MoveToPlace(_seat, pot->EatingNavPositionGroup());

    bool isAtCookingPot = false;
    while (place && TheCrew().NeedToEat() && pot->HasFood()) {
        // If it gets moved away from its place, it walks back and has to settle again before it is
        // fed.
        if (!IsAtDestination()) {
            isAtCookingPot = false;
            if (!_navigator->IsMoving() || HasLostItsWay()) MoveToDestination(_latestDestinationPosition);
        } else if (!isAtCookingPot) {
            StopAndFace(pot->sceneObject());
            co_await Seconds(TimeBeforeMeal);
            isAtCookingPot = true;
            // Back to the loop's condition, since the food or the need may be gone after the wait.
            continue;
        } else {
            co_await pot->Feed(*this);
        }
        co_await NextFrame();
    }
    _navigator->Stop();
    _seat.Release();
    // Cleared however the meal ended, or Need would go on answering Eating.
    _needToEat = false;
    _character->SetCurrentAction(Action::None);
    SetState(StateType::Idle);
}

// At work.

Sequence CrewmateAI::Factoring() {
    // Relies on a factory already being in _job. The reference is kept here because _job is
    // released before the state ends.
    const Ref<Factory> factory = _job.Factory();
    const Vector3 place = factory->CrewmatePosTarget()->Position();
    MoveToDestination(place);
    StateType next = Need();
    for (; next == StateType::Idle && factory->CanCrewmateAICraft(); next = Need()) {
        // The action is not started here. If it stands at the place without the action, the other
        // branch sends it there once more.
        if (_character->CurrentAction() == Action::Factoring && IsAtDestination()) {
            StopAndFace(factory->CraftTransform());
        } else if (!_navigator->IsMoving() || HasLostItsWay()) {
            MoveToDestination(place);
        }
        co_await NextFrame();
    }
    _navigator->Stop();
    _job.Release();
    _character->SetCurrentAction(Action::None);
    SetState(next);
}

Sequence CrewmateAI::Building() {
    const Ref<BuildingInteractable> site = _targetBuilding;
    const auto place = MoveToPlace(_job, site->NavPositionGroup());
    ShowMessage(Type::Build, 0.5f);
    const auto isAtWork = [&] {
        // A beach slopes.
        const float distance = Vector3Utils::SqrDistanceXZ(sceneObject().Position(), place->Waypoint->Position());
        return distance <= SqrBuildDistance && _character->CurrentAction() == Action::Build;
    };
    StateType next = StateType::Idle;
    // Ends when it stands still without building, for example when something stopped it on the
    // way; Idle then looks for work again. Testing `place` first also protects isAtWork, which
    // reads its waypoint.
    while (place && (_navigator->IsMoving() || isAtWork())) {
        next = Need();
        if (next == StateType::Idle && CheckAndSetFactory()) next = StateType::Factoring;
        if (next != StateType::Idle || !site->CanBuild()) break;
        co_await NextFrame();
    }
    // With Factoring next, _job already holds the factory instead of this site, and that state
    // reads it at once. Releasing it here would leave nothing to read.
    if (next != StateType::Factoring) _job.Release();
    _navigator->Stop();
    co_await NextFrame();
    SetState(next);
}

/// From where it stands, or from another side if others crowd there.
void CrewmateAI::MoveToSupply() {
    const Vector3 middle = _targetSupply->TriggerPosition(), way = _navigator->Position() - middle;
    const float distance = glm::length(way);
    const Vector3 side = distance > 0 ? way / distance : Vector3(0);
    Vector3 goal = middle + TouchDistance * side;
    // The first goal lies 0.1 from the middle on its own side. If there is no way to it, up to
    // seven goals at distance 1 follow, turned by 45, 90 and so on up to 315 degrees; the last is
    // taken without a test.
    for (int i = 1; i < SidesOfSupply && !HasWayTo(goal); ++i) {
        goal = middle + SideDistance * (Math::FromEuler({0, 360.0f / SidesOfSupply * float(i), 0}) * side);
    }
    MoveToDestination(goal);
}

Sequence CrewmateAI::Collecting() {
    MoveToSupply();
    StateType next;
    while (true) {
        const bool isAtWork = _character->CurrentAction() != Action::None && IsAtDestination();
        if (isAtWork) {
            StopAndFace(_targetSupply->sceneObject());
        } else if ((!_navigator->IsMoving() && !_targetSupply->IsEmpty()) || HasLostItsWay()) {
            MoveToSupply();
        }

        next = Need();
        // Needs and a full bag are tested before the checks that claim a factory or a site, so
        // nothing is claimed that it could not start on.
        if (next != StateType::Idle || Inventory().IsFull()) break;
        if (CheckAndSetFactory()) next = StateType::Factoring;
        else if (CheckAndSetBuilding()) next = StateType::Building;
        if (next != StateType::Idle) break;

        if (_targetSupply->IsEmpty()) {
            StopAndFace(_targetSupply->sceneObject());
            co_await Seconds(EmptySupplyTime);
            // Looks for more of the same item, which is why _targetItemData is cleared after the
            // loop. On failure _targetSupply is null, so the loop must end before anything reads
            // it.
            if (!CheckAndSetSupplyTargatedItem()) break;
            MoveToSupply();
            ShowMessage(Type::Supply, 0.3f);
        }
        co_await NextFrame();
    }
    _targetSupply = nullptr;
    _targetItemData = nullptr;
    _navigator->Stop();
    // Storing replaces even a factory or site chosen above. A factory stays in _job meanwhile, and
    // ChooseJob returns to it after the unloading; a site is searched for anew.
    SetState(CheckAndSetStorage() ? StateType::Storing : next);    // whatever comes next, it comes without a load
}

Sequence CrewmateAI::Storing() {
    // Reads _targetStorage at the time of the call, so after a change of storage it leads to the
    // new one.
    const auto moveToNearestSide = [this] {
        const Vector3 nearest =
            _targetStorage->Interactable()->Trigger().WorldBounds().ClosestPoint(sceneObject().Position());
        MoveToDestination(Vector3Extender::Y(nearest, _targetStorage->sceneObject().Position().y));
    };
    MoveToDestination(_targetStorage->Interactable()->Trigger().sceneObject().Position());
    ShowMessage(Type::Store, 0.5f);
    while (true) {
        if (_targetStorage->IsCompletelyFull() || !_navigator->IsMoving() || IsAtDestination()) {
            StopAndFace(_targetStorage->sceneObject());
            co_await Seconds(StorageTime);
            // Nothing in this loop moves items. After each second it looks at what it still
            // carries: the target may change to a storage for another kind of item, and when none
            // is left to go to, it is done.
            if (!CheckAndSetStorage()) break;
            moveToNearestSide();
        } else if (HasLostItsWay()) {
            moveToNearestSide();    // others crowd there
        }
        co_await NextFrame();
    }
    _navigator->Stop();
    SetState(StateType::Idle);
}
