#pragma once
#include <array>
#include <optional>

#include "Engine/Scene/Component.h"

class CanvasGroup;
class PlayerInput;
class PointerRelay;
class Raycaster;
class UIMoveCursor;
struct PointerEvent;

/// Moves the player with a thumb: whichever finger drags first has the joystick until it lifts, then the other one may.
class UIPlayerInput : public Component {
public:
    FIELDS(Component, _moveCursor, _moveJoystickTrigger, _alwaysVisible)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void OnMoveDrag(PointerEvent& event);
    void OnMoveUp(PointerEvent& event);
    bool Follow(std::optional<int>& finger, const PointerEvent& event);

    Ref<UIMoveCursor> _moveCursor;
    Ref<PointerRelay> _moveJoystickTrigger;
    bool _alwaysVisible = false;

    std::array<std::optional<int>, 2> _fingers;
    std::optional<int> _activeMovingPointerId;
    Ref<PlayerInput> _playerInput;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Raycaster> _raycaster;
};
