/*
 * Places a joystick under a touch and turns later touch positions into a push. Both are done by
 * moving anchors within the outer rects of zone and knob, which Initialize looks up once. Release
 * puts the zone back on its first anchors and the knob in the middle.
 */
#include "Scripts/Game/UI/UIMoveCursor.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Interface/Rect.h"

COMPONENT(UIMoveCursor)

/// Also before its object was ever active.
void UIMoveCursor::Initialize() {
    _canvasGroup = Get<CanvasGroup>();
    // The default anchors may be read only once, before SetPosition moves them, or Release would
    // go back to the wrong place.
    if (_joystickZoneSpawn) return;
    _joystickZone = Get<Rect>();
    _joystickZoneSpawn = *_joystickZone->Outer();
    _joystickCursorSpawn = *_joystickCursor->Outer();
    _defaultAnchorMin = _joystickZone->AnchorMin();
    _defaultAnchorMax = _joystickZone->AnchorMax();
}

void UIMoveCursor::SpawnJoystick(const PointerEvent& event) {
    if (!_joystickZoneSpawn) Initialize();
    SetPosition(Pointers::ToLocal(*_joystickZoneSpawn, event.position, event.pressCamera));
    sceneObject().SetActive(true);
    SetDirection(Vector2(0));
}

Vector2 UIMoveCursor::UpdateCursorPosition(const PointerEvent& event) {
    if (!_joystickZoneSpawn) Initialize();
    return SetDirection(Pointers::ToLocal(*_joystickCursorSpawn, event.position, event.pressCamera));
}

void UIMoveCursor::Release() {
    _joystickZone->SetAnchors(_defaultAnchorMin, _defaultAnchorMax);
    _joystickCursor->SetAnchors(Vector2(0.5f), Vector2(0.5f));
}

void UIMoveCursor::SetPosition(Vector2 position) {
    // Turns a point measured from the pivot into a share of the parent: 100 in a width of 400 with
    // pivot 0.5 gives 0.75.
    const Vector2 part = position / _joystickZoneSpawn->Size() + _joystickZoneSpawn->Pivot();
    const Vector2 anchor = glm::clamp(part, Vector2(0), Vector2(1));
    _joystickZone->SetAnchors(anchor, anchor);
}

Vector2 UIMoveCursor::SetDirection(Vector2 position) {
    Vector2 pushed = 2.0f * position / _joystickCursorSpawn->Size();
    // How far the knob can go before its edge meets the rim; it must be narrower than its parent,
    // as the result is divided by this. A knob of 50 in 200 reaches 0.75. A touch 100 to the side
    // gives 1, cut to 0.75, so the anchor is 0.875 and the result 1.
    const float reach = 1 - _joystickCursor->Width() / _joystickCursorSpawn->Width();
    if (const float squared = glm::dot(pushed, pushed); squared > reach * reach) pushed *= reach / std::sqrt(squared);
    _joystickCursor->SetAnchors(0.5f + 0.5f * pushed, 0.5f + 0.5f * pushed);
    return pushed / reach;
}

void UIMoveCursor::SetIsHidden(int value) {
    _isHidden = value;
    UpdateAlpha();
}

void UIMoveCursor::SetIsDisabled(int value) {
    _isDisabled = value;
    UpdateAlpha();
}

// Hidden wins over disabled.
void UIMoveCursor::UpdateAlpha() { _canvasGroup->SetAlpha(_isHidden > 0 ? 0 : _isDisabled > 0 ? 0.5f : 1); }
