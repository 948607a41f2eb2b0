#pragma once
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/PlayerDelivery.h"
#include "Scripts/Game/Items/Saved.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

class Animator;
class BuildingInteractable;
class CrewmateCharacter;
class Dock;
class NavigationPositionGroup;
class PoolableObjectStack;
class Sprite;
class UIItemsNeeded;

/// The way to the next island. The player brings its cargo by standing still beside it. Once that is all on board, and
/// nobody on the island is left to be freed, it puts to sea with the party.
class ShipInteractable : public Interactable, public IDeliveryTarget {
public:
    using GameProfile = ShipProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    /// The site that it is built on; may be empty.
    const Ref<BuildingInteractable>& ShipBuildingInteractable() const { return _shipBuildingInteractable; }
    bool IsFilled() const;
    bool CanLeave() const { return _canLeave; }
    /// The player has said so. There is no way back.
    bool IsLeaving() const { return _isLeaving; }

    /// The first time, the island's own scene tells of it before the ship departs.
    void LeaveIsland();
    /// To the next island, where the player is free again. Scenes call it behind a black screen.
    void DoAnimationDeparture();

    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

    const Items& ItemsNeeded() const override { return _itemsNeeded; }
    int MissingCount(std::size_t index) const override;
    void AddItems(std::size_t index, int count) override;
    Vector3 LandingPlace() const override;
    void OnItemsLanded(std::size_t index, int count) override;

    FIELDS(Interactable, _uiItemsNeeded, _leaveIslandIcon, _dock, _modelBox, _shipBuildingInteractable,
           _navigationPositionGroup, _itemsNeeded, _stack)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    void RefreshInteraction();
    void StackItems(std::size_t index, int count);
    void HideItemsNeeded();
    bool CinematicLeaveIslandCuted() const;
    Sequence AwaitSceneSequence();

    // The departure: see ShipDeparture.cpp.

    Sequence AnimateDeparture();
    void PutToWater();
    /// Whoever has no place of its own shares the last one.
    Vector3 PlaceOnBoard(std::size_t passenger) const;
    Sequence GoOnBoardSequence(std::vector<Ref<CrewmateCharacter>> passengers);
    Sequence SailSequence();

    Ref<UIItemsNeeded> _uiItemsNeeded;    // below an object that hides it once all is on board
    Ref<Sprite> _leaveIslandIcon;
    Ref<Dock> _dock;
    Ref<Collider> _modelBox;    // from the water line up to the deck
    Ref<BuildingInteractable> _shipBuildingInteractable;
    Ref<NavigationPositionGroup> _navigationPositionGroup;    // on board: the first place is the player's
    Items _itemsNeeded;
    Ref<PoolableObjectStack> _stack;

    Saved<GameProfile> _profile;
    Ref<Animator> _animator;    // rests until it departs
    PlayerDelivery _delivery;
    TextNotice _missingSurvivors;
    Tween _cameraTween;
    bool _playerIn = false, _canLeave = false, _isLeaving = false, _hasDeparted = false;
};
