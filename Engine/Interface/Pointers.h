#pragma once
#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class Camera;
class Rect;
class SceneObject;

/// One finger on the interface, from its press to its release.
struct PointerEvent {
    int pointerId = 0;
    Vector2 position{0}, pressPosition{0};    // in pixels from the lower left
    Vector2 delta{0};                         // since the last frame
    Ref<Camera> pressCamera;                  // of a canvas in the world; empty on the screen's own
    Ref<SceneObject> pressed;                 // who took the press
    Ref<SceneObject> dragged;                 // who will take a drag, or does
    bool isDragging = false;
    bool canClick = true;    // a handler may say no
};

// What a component derives from to hear of fingers. A press looks for the nearest object that handles it, from what is
// in front under the finger up through the parents. All handlers on that object hear it, and of the release as well,
// wherever the finger lifts. It clicks if it lifts over the same object. A finger that has moved some way drags the
// nearest object that handles drags, and clicks no more.

class PressHandler {
public:
    virtual void OnPress(PointerEvent&) = 0;

protected:
    ~PressHandler() = default;
};

class ReleaseHandler {
public:
    virtual void OnRelease(PointerEvent&) = 0;

protected:
    ~ReleaseHandler() = default;
};

class ClickHandler {
public:
    virtual void OnClick(PointerEvent&) = 0;

protected:
    ~ClickHandler() = default;
};

class DragHandler {
public:
    /// A finger came down that may begin to drag.
    virtual void OnDragPossible(PointerEvent&) {}
    virtual void OnBeginDrag(PointerEvent&) = 0;
    /// In each frame in which the finger moves.
    virtual void OnDrag(PointerEvent&) = 0;
    /// Also comes if the object has been switched off meanwhile.
    virtual void OnEndDrag(PointerEvent&) = 0;

protected:
    ~DragHandler() = default;
};

namespace Pointers {

/// Hands this frame's touches to the interface. The frame loop calls it.
void Step();

/// What a touch here would reach first; empty if nothing is in its way to the world.
Ref<SceneObject> ObjectAt(Vector2 screenPosition);

/// A place on the screen in a rectangle's own units, seen from its pivot.
Vector2 ToLocal(const Rect& rect, Vector2 screenPosition, const Ref<Camera>& pressCamera);

}    // namespace Pointers
