#pragma once
#include "Engine/Scene/Component.h"

class CanvasGroup;
class Rect;
struct PointerEvent;

/// The joystick that one sees: it appears under the finger, and its knob follows as far as the rim.
class UIMoveCursor : public Component {
public:
    void SpawnJoystick(const PointerEvent& event);
    /// Returns which way the knob is pushed: 1 is as far as it goes.
    Vector2 UpdateCursorPosition(const PointerEvent& event);
    /// Back to where it rests.
    void Release();

    /// In its parent's own units.
    void SetPosition(Vector2 position);
    /// In the units of the knob's parent.
    Vector2 SetDirection(Vector2 position);

    // Above 0 counts as set.
    int IsHidden() const { return _isHidden; }
    void SetIsHidden(int value);
    int IsDisabled() const { return _isDisabled; }
    void SetIsDisabled(int value);

    FIELDS(Component, _joystickCursor)

protected:
    void OnCreated() override { Initialize(); }
    void OnDeactivated() override { Release(); }

private:
    void Initialize();
    void UpdateAlpha();

    Ref<Rect> _joystickCursor;    // the knob

    Ref<Rect> _joystickZone, _joystickZoneSpawn, _joystickCursorSpawn;
    Ref<CanvasGroup> _canvasGroup;
    Vector2 _defaultAnchorMin{0}, _defaultAnchorMax{0};
    int _isHidden = 0, _isDisabled = 0;
};
