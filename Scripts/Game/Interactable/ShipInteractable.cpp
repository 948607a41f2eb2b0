/*
 * Runs a ship that the player loads with the items it needs and then leaves the island on. The
 * counts in the profile are the one record of what has been delivered: loading, the popup and the
 * test for a full ship all go by them, so LoadProfile has to come before OnStarted and Tick. Once
 * the ship is full, the player is offered the departure, provided that no survivors are left on
 * the island. Leaving may first wait for a scene, and then hands over to AnimateDeparture.
 */
#include "Scripts/Game/Interactable/ShipInteractable.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Physics/Colliders.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PoolableObjectStack.h"
#include "Scripts/Game/Map/Dock.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"

COMPONENT(ShipInteractable)

namespace {

constexpr float Reach = 5;    // how much larger than the ship the ground is from which one loads it
constexpr float CargoSpread = 0.5f;
constexpr float LongestCalm = 1;    // seconds without a scene, before the ship leaves by itself

bool IsSomebodyMissing() { return !GameLevel::Current()->Pieces<CrewmateCharacter>().empty(); }

}    // namespace

void ShipInteractable::OnCreated() {
    Interactable::OnCreated();
    _animator = GetInChildren<Animator>();
    if (_animator) _animator->SetEnabled(false);
    // Reach is added to the whole size, so a centred box extends 2.5 units beyond the model on
    // each side.
    Trigger().Get<BoxCollider>()->SetSize(_modelBox->WorldBounds().Size() + Reach);
}

void ShipInteractable::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    auto& delivered = _profile->CurrentCountItemsNeeded;
    // The list only grows here, so that every needed item has a count; new entries start at 0.
    delivered.resize(std::max(delivered.size(), _itemsNeeded.size()));
    for (std::size_t i = 0; i < _itemsNeeded.size(); ++i) {
        // With 10 saved and only 6 needed now, the count becomes 6 and 6 items are stacked.
        delivered[i] =
            std::clamp(delivered[i], 0, _itemsNeeded[i].Count());    // it may need less than when it was saved
        StackItems(i, delivered[i]);
    }
}

void ShipInteractable::OnStarted() {
    if (IsFilled()) return HideItemsNeeded();
    // The popup reads the record itself.
    const std::shared_ptr<GameProfile>& record = _profile;
    // The pointer shares ownership of the profile but points at its counts, the same list that
    // AddItems changes, so the popup needs no copy and the list stays alive as long as it is held.
    _uiItemsNeeded->Initialize(_itemsNeeded, {record, &record->CurrentCountItemsNeeded});
    _uiItemsNeeded->SetEnabled(true);
}

void ShipInteractable::Tick() {
    if (!IsFilled()) {
        if (_playerIn) _delivery.Update(*this, sceneObject());
        return;
    }
    if (!IsSomebodyMissing()) _canLeave = true;
    // Repeated every frame, so that a target set elsewhere in the meantime does not last.
    if (_isLeaving) Game::Instance().AidArrow()->SetCurrentTarget(nullptr);
}

void ShipInteractable::OnDeactivated() {
    Interactable::OnDeactivated();
    // Without a running camera movement there is nothing to undo. Otherwise the camera would be
    // left looking at a ship that is gone.
    if (!_cameraTween.State()) return;
    _cameraTween.Kill();
    if (GameCamera::HasInstance()) GameCamera::Instance().ResetPlayerTracking();
}

// Its cargo.

bool ShipInteractable::IsFilled() const {
    // A ship that needs nothing counts as filled from the start.
    for (std::size_t i = 0; i < _itemsNeeded.size(); ++i) {
        if (MissingCount(i) > 0) return false;
    }
    return true;
}

int ShipInteractable::MissingCount(std::size_t index) const {
    return std::max(_itemsNeeded[index].Count() - _profile->CurrentCountItemsNeeded[index], 0);
}

void ShipInteractable::AddItems(std::size_t index, int count) {
    // Items count as soon as they are handed over, not when they land; OnItemsLanded stacks them
    // and updates the popup later. So the ship can be full while the last ones are still in the
    // air.
    _profile->CurrentCountItemsNeeded[index] += count;
    if (!IsFilled()) return;
    // The player may be standing here already, and OnBeginInteract will not come again for that,
    // so the offer is refreshed at once.
    RefreshInteraction();
    HideItemsNeeded();
}

Vector3 ShipInteractable::LandingPlace() const {
    const Vector3 offset = Math::Flat(Random::InsideUnitSphere()) * CargoSpread;
    // The result is in the ship's own space, so the place stays right relative to the ship.
    return sceneObject().ToLocal(_stack->sceneObject().Position() + offset);
}

void ShipInteractable::OnItemsLanded(std::size_t index, int count) {
    StackItems(index, count);
    _uiItemsNeeded->RefreshItemsNeededProgress(int(index), _profile->CurrentCountItemsNeeded[index]);
}

// Adds only what is seen. The counts are left alone, because both callers have settled them
// before.
void ShipInteractable::StackItems(std::size_t index, int count) {
    while (count-- > 0) _stack->Add(_itemsNeeded[index].Data()->Model());
}

void ShipInteractable::HideItemsNeeded() { _uiItemsNeeded->sceneObject().Parent()->SetActive(false); }

// Whoever comes to it.

bool ShipInteractable::CanInteract(IInteractor& interactor) { return GamePlayer::IsPlayer(interactor); }

void ShipInteractable::OnBeginInteract(IInteractor&) {
    if (IsFilled()) {
        RefreshInteraction();
    } else {
        _playerIn = true;
    }
}

void ShipInteractable::OnEndInteract(IInteractor&) {
    _playerIn = false;
    // Leaving the area also ends a delivery that is under way, and takes back the button whether
    // or not it was set.
    _delivery.Stop();
    if (!GameUI::HasInstance()) return;
    GameUI::Instance().Screen<UIInteractableButtons>().ResetNormalButton({this, &ShipInteractable::LeaveIsland});
}

void ShipInteractable::RefreshInteraction() {
    if (IsSomebodyMissing()) {
        _missingSurvivors.Show("Missing survivors", sceneObject().Position() + Math::Up);
    } else {
        GameUI::Instance().Screen<UIInteractableButtons>().SetNormalButton(_leaveIslandIcon, "LEAVE ISLAND",
                                                                           {this, &ShipInteractable::LeaveIsland});
    }
}

// It leaves.

void ShipInteractable::LeaveIsland() {
    if (_isLeaving) return;
    _isLeaving = true;
    if (CinematicLeaveIslandCuted()) {
        DoAnimationDeparture();
    } else {
        ::Run(AwaitSceneSequence(), this);
    }
    GameUI::Instance().Screen<UIInteractableButtons>().ResetNormalButton({this, &ShipInteractable::LeaveIsland});
}

// True means that there is no scene to wait for: it has been seen, or this island has none, as
// with index 3 and above.
bool ShipInteractable::CinematicLeaveIslandCuted() const {
    const CutsceneProgression& seen = Game::Instance().CutsceneProgression();
    switch (GameLevel::Current()->Index()) {
        case 0: return seen.Cutscene01LeaveIsland;
        case 1: return seen.Cutscene02LeaveIsland;
        case 2: return seen.Cutscene03LeaveIsland;
        default: return true;
    }
}

/// Nobody stays behind because a scene is missing or has broken off.
Sequence ShipInteractable::AwaitSceneSequence() {
    // The ship leaves after a full second in which a scene could have started. If one is running
    // after 0.8 seconds, the count goes back to 0 and begins anew when it is over.
    for (float calm = 0; calm < LongestCalm; calm += Time::Delta()) {
        co_await NextFrame();
        if (!Cutscene::CanStart()) calm = 0;
    }
    DoAnimationDeparture();
}

void ShipInteractable::DoAnimationDeparture() {
    // Whoever calls first starts the departure, and later calls do nothing. It is run without an
    // owner, unlike AwaitSceneSequence, because it has to go on after this ship is gone.
    if (_hasDeparted) return;
    _hasDeparted = true;
    ::Run(AnimateDeparture(), nullptr);    // longer than there is this island
}
