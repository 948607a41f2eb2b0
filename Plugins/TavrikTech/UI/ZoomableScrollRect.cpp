/*
 * Turns several fingers into one drag for the scroll view beneath, and the distance between the
 * two latest into a scale of the content. Whenever a finger comes or goes, Grip starts the drag
 * afresh from the new middle and notes the distance and scale that the pinch begins with. OnDrag
 * moves the fingers and scrolls, while LateTick sets the scale once a frame.
 */
#include "Plugins/TavrikTech/UI/ZoomableScrollRect.h"

#include <algorithm>

#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

COMPONENT(ZoomableScrollRect)

namespace {
constexpr float WheelStep = 0.1f;
}

ZoomableScrollRect::Finger* ZoomableScrollRect::Find(int id) {
    const auto found =
        std::find_if(_fingers.begin(), _fingers.end(), [&](const Finger& finger) { return finger.id == id; });
    return found == _fingers.end() ? nullptr : &*found;
}

// Needs at least one finger. The id is the same for all, so the base class sees a single pointer.
PointerEvent ZoomableScrollRect::Middle(PointerEvent event) const {
    event.pointerId = 0;
    event.position = _fingers.back().position;
    if (_fingers.size() > 1) event.position = (event.position + _fingers[_fingers.size() - 2].position) * 0.5f;
    return event;
}

float ZoomableScrollRect::PinchDistance() const {
    return _fingers.size() < 2 ? 0 : glm::distance(_fingers.back().position, _fingers[_fingers.size() - 2].position);
}

void ZoomableScrollRect::Grip(const PointerEvent& event) {
    PointerEvent middle = Middle(event);
    _pinchStartDistance = PinchDistance();
    _pinchStartZoom = Zoom();
    if (_pinchStartDistance > 0) SetPivotUnder(Pointers::ToLocal(Viewport(), middle.position, middle.pressCamera));
    ScrollView::OnBeginDrag(middle);
}

void ZoomableScrollRect::OnBeginDrag(PointerEvent& event) {
    if (!IsActive() || !Content()) return;
    _fingers.push_back({event.pointerId, event.position});
    Grip(event);
}

void ZoomableScrollRect::OnDrag(PointerEvent& event) {
    Finger* finger = Find(event.pointerId);
    if (!finger) return;
    finger->position = event.position;
    PointerEvent middle = Middle(event);
    ScrollView::OnDrag(middle);
}

void ZoomableScrollRect::OnEndDrag(PointerEvent& event) {
    const Finger* finger = Find(event.pointerId);
    if (!finger) return;
    // Worked out before the finger is erased, as Middle cannot do without one.
    PointerEvent middle = Middle(event);
    _fingers.erase(_fingers.begin() + (finger - _fingers.data()));
    if (_fingers.empty()) {
        ScrollView::OnEndDrag(middle);
    } else {
        // The middle jumps when a finger leaves; a new grip keeps the content from jumping along.
        Grip(event);
    }
}

void ZoomableScrollRect::OnDeactivated() {
    ScrollView::OnDeactivated();
    _fingers.clear();    // those that are still down would pinch with the next one
    // Left above 0, it would make LateTick take the missing fingers for a distance of 0 and shrink
    // the content.
    _pinchStartDistance = 0;
}

void ZoomableScrollRect::SetPivotUnder(Vector2 place) {
    Rect& content = *Content();
    SceneObject& object = content.sceneObject();
    const Area area = content.Local();
    const Vector2 point = object.ToLocal(Viewport().sceneObject().ToWorld({place, 0}));
    const Vector2 pivot = glm::clamp((point - area.min) / area.Size(), 0.0f, 1.0f);
    // A new pivot alone would shift the content, so the object moves by as much. With 200 units of
    // width, a middle pivot and a zoom of 2, a point at 50 gives pivot 0.75 and a move of 100.
    const Vector3 newPlace = object.LocalPosition() + Vector3(area.At(pivot) * Zoom(), 0);
    content.SetPivot(pivot);
    object.SetLocalPosition(newPlace);
}

void ZoomableScrollRect::SetZoom(float zoom) {
    Content()->sceneObject().SetLocalScale(SingleExtender::Range(zoom, _zoomMin, _zoomMax));
}

void ZoomableScrollRect::LateTick() {
    if (!Content()) return;
    ScrollView::LateTick();
    if (const float wheel = Touches::Wheel(); wheel != 0) {
        SetZoom(Zoom() * (1 + WheelStep * wheel));
    } else if (_pinchStartDistance > 0) {
        // Measured from the start of the pinch, so rounding does not add up: from 100 to 150
        // apart, a zoom of 2 becomes 3.
        SetZoom(PinchDistance() / _pinchStartDistance * _pinchStartZoom);
    }
}
