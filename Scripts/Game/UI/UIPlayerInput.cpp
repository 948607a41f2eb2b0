/*
 * Turns drags on a touch area into the player's move direction and shows them on a joystick.
 * Follow gives a dragging finger one of two places, and _activeMovingPointerId names the finger
 * that steers; only its drags reach the knob and the player. Lifting that finger, or deactivation,
 * stops the movement and frees the joystick.
 */
#include "Scripts/Game/UI/UIPlayerInput.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/PointerRelay.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Input/PlayerInput.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIMoveCursor.h"

COMPONENT(UIPlayerInput)

void UIPlayerInput::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _raycaster = Get<Raycaster>();
}

void UIPlayerInput::OnStarted() {
    _moveJoystickTrigger->On(PointerMoment::Drag).Add(this, &UIPlayerInput::OnMoveDrag);
    _moveJoystickTrigger->On(PointerMoment::Release).Add(this, &UIPlayerInput::OnMoveUp);
    _playerInput = Game::Instance().Player()->Get<PlayerInput>();
    if (GameProfile::FileExists()) GameUI::Instance().MovementTutorial()->SetActive(false);
}

void UIPlayerInput::OnActivated() {
    _canvasGroup->SetAlpha(_alwaysVisible ? 1 : 0);
    _raycaster->SetEnabled(true);
    _moveJoystickTrigger->SetEnabled(true);
}

void UIPlayerInput::OnDeactivated() {
    _raycaster->SetEnabled(false);
    // Until OnStarted has run no drag handler is attached, so there is no movement to undo.
    if (!_playerInput) return;
    _fingers = {};
    _activeMovingPointerId.reset();
    _playerInput->SetMoveDirection({});
    _moveCursor->sceneObject().SetActive(false);
    _moveJoystickTrigger->SetEnabled(false);
}

void UIPlayerInput::OnMoveDrag(PointerEvent& event) {
    // The second place is tried only when the first is another finger's. A third finger gets
    // neither and steers nothing.
    if (!Follow(_fingers[0], event)) Follow(_fingers[1], event);
    GameUI::Instance().MovementTutorial()->SetActive(false);
    _canvasGroup->SetAlpha(1);
}

/// False if this place is another finger's.
bool UIPlayerInput::Follow(std::optional<int>& finger, const PointerEvent& event) {
    if (!finger) {
        finger = event.pointerId;
        if (!_activeMovingPointerId) {
            // The drag that claims the joystick only places it; the direction comes from the drags
            // after it.
            _activeMovingPointerId = finger;
            _moveCursor->SpawnJoystick(event);
        }
        return true;
    }
    if (*finger != event.pointerId) return false;
    if (_activeMovingPointerId == finger) _playerInput->SetMoveDirection(_moveCursor->UpdateCursorPosition(event));
    return true;
}

void UIPlayerInput::OnMoveUp(PointerEvent& event) {
    for (std::optional<int>& finger : _fingers) {
        // An empty place never equals an id, so it is passed over too.
        if (finger != event.pointerId) continue;
        if (_activeMovingPointerId == finger) {
            _activeMovingPointerId.reset();
            // No more drags will come from this finger, so the last direction has to be cleared
            // here.
            _playerInput->SetMoveDirection({});
            _moveCursor->Release();
        }
        finger.reset();
    }
    if (!_alwaysVisible) _canvasGroup->SetAlpha(0);
}
