#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Navigation/INavigatorDriver.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/CrewmateMessages.h"
#include "Scripts/Game/Characters/Reservation.h"

class BuildingInteractable;
class ItemDropOnHitInteractable;
class Storage;

/// Lets a crewmate act on its own: it looks for work, gathers, carries, builds, gets hungry and sits by the fire. It
/// only brings the body there; what it works at does the rest. Disabled on the body that the player moves.
///
/// CrewmateJobs.cpp holds what it does, state by state, and CrewmateTimeAway.cpp what it has done in the player's absence.
class CrewmateAI : public Component, public INavigatorDriver {
public:
    /// What it is about. Each is one sequence, which ends by choosing the next;
    /// none for somebody who pauses or is disabled.
    enum class StateType { None, Idle, Strolling, Resting, Factoring, Building, Collecting, Storing, Eating };

    const Ref<CrewmateCharacter>& Character() const { return _character; }
    /// Where food goes.
    SceneObject& HeadTransform() const { return *_headTransform; }
    /// What it carries.
    CrewmateInventory& Inventory() const { return _character->Inventory(); }

    StateType State() const { return _state; }
    /// It stands where it works.
    bool IsWorking() const;
    /// What it gathers; may be empty. Nothing else lets it work.
    const Ref<ItemData>& TargetItemData() const { return _targetItemData; }
    /// The cooking pot calls it.
    bool NeedToEat() const { return _needToEat; }
    void SetNeedToEat(bool needToEat) { _needToEat = needToEat; }

    /// It stops, and later begins anew with what it was about.
    bool IsPaused() const { return _isPaused; }
    void SetIsPaused(bool isPaused);
    /// Puts the body where it wants to be: at once, or behind a fade.
    void WarpToDestination(bool isInstant);
    /// It has been rescued, and gets up.
    void OnUnlock();

    /// Makes up for the time away, in which all of them have worked and eaten.
    static void FastForwardDataAll(int elapsedSeconds);

    FIELDS(Component, _targetResources, _headTransform)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;

private:
    void SetState(StateType state);
    void LetGo();
    Sequence UnlockSequence();
    void ShowMessage(CrewmateMessages::Type type, float probability);

    // Its ways.

    void MoveToDestination(Vector3 position);
    /// To the place that the group has for it, or null.
    NavigationPositionGroup::INavigatorInfo MoveToPlace(Reservation& reservation,
                                                        const Ref<NavigationPositionGroup>& group);
    void MoveToSupply();
    /// None leads into some nooks, which the nearest walkable point may lie in.
    bool HasWayTo(Vector3 position) const;
    bool IsAtDestination() const;
    bool HasLostItsWay() const;
    void StopAndFace(const SceneObject& target);
    void NavigatorStuck(Navigator& navigator);
    void CheckProgress();
    Sequence WaitSequence();

    // What there is to do. Each finds the nearest and remembers it, and keeps others from what is only for one.

    bool CheckAndSetStorage();
    bool CheckAndSetFactory();
    bool CheckAndSetBuilding();
    bool CheckAndSetSupply();
    /// More of what it gathers already.
    bool CheckAndSetSupplyTargatedItem();
    /// What keeps it from work: Eating or Resting, or Idle for nothing.
    StateType Need() const;
    StateType ChooseJob();
    StateType ChooseJobAtRest();

    Sequence Idle();
    Sequence Strolling();
    Sequence Resting();
    Sequence Factoring();
    Sequence Building();
    Sequence Collecting();
    Sequence Storing();
    Sequence Eating();

    std::vector<Ref<ItemData>> _targetResources;    // what it gathers, the dearest first
    Ref<SceneObject> _headTransform;

    Ref<CrewmateCharacter> _character;
    Ref<CharacterControllerNavigator> _navigator;

    StateType _state = StateType::None;
    SequenceHandle _stateSequence;
    bool _isPaused = false;
    StateType _stateBeforePaused = StateType::None;
    CrewmateCharacter::Action _actionBeforePaused = CrewmateCharacter::Action::None;

    Reservation _job{*this}, _seat{*this};
    Ref<BuildingInteractable> _targetBuilding;
    Ref<ItemDropOnHitInteractable> _targetSupply;
    Ref<ItemData> _targetItemData;
    Ref<Storage> _targetStorage;
    bool _needToEat = false;
    double _latestShowMessageTime = 0;

    Vector3 _latestDestinationPosition{0}, _latestDestinationForward{0};
    SequenceHandle _wait;              // somebody was in its way
    double _latestTimeOnWay = 0;       // it knew how to go on, or was there
    double _latestProgressTime = 0;    // it had got somewhere, to this place
    Vector3 _latestProgressPosition{0};
};
