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

Vector2 ZoomableScrollRect::PlaceOf(const PointerEvent& event) const {
    return Pointers::ToLocal(Viewport(), event.position, event.pressCamera);
}

float ZoomableScrollRect::PinchDistance() const {
    return glm::distance(_fingers.back().place, _fingers[_fingers.size() - 2].place);
}

void ZoomableScrollRect::StartPinch() {
    _pinchStartDistance = PinchDistance();
    _pinchStartZoom = Zoom();
}

void ZoomableScrollRect::OnBeginDrag(PointerEvent& event) {
    if (!IsActive() || !Content()) return;
    _fingers.push_back({event.pointerId, PlaceOf(event)});
    if (_fingers.size() == 2) {
        StartPinch();
        SetPivotUnder((_fingers[0].place + _fingers[1].place) * 0.5f);
    }
    ScrollView::OnBeginDrag(event);
}

void ZoomableScrollRect::OnDrag(PointerEvent& event) {
    Finger* finger = Find(event.pointerId);
    if (!finger) return;
    finger->place = PlaceOf(event);
    if (finger != &_fingers.back()) return;
    if (!IsDragging()) ScrollView::OnBeginDrag(event);    // it takes over from one that has been lifted
    ScrollView::OnDrag(event);
}

void ZoomableScrollRect::OnEndDrag(PointerEvent& event) {
    const Finger* finger = Find(event.pointerId);
    if (!finger) return;
    const auto index = finger - _fingers.data(), pair = std::ptrdiff_t(_fingers.size()) - 2;
    _fingers.erase(_fingers.begin() + index);
    if (_fingers.size() < 2) {
        _pinchStartDistance = 0;
    } else if (index >= pair) {
        StartPinch();
    }
    ScrollView::OnEndDrag(event);
}

void ZoomableScrollRect::OnDeactivated() {
    ScrollView::OnDeactivated();
    _fingers.clear();    // those that are still down would pinch with the next one
    _pinchStartDistance = 0;
}

void ZoomableScrollRect::SetPivotUnder(Vector2 place) {
    const Area content = Content()->Local();
    const Vector2 point = Content()->sceneObject().ToLocal(Viewport().sceneObject().ToWorld({place, 0}));
    SetPivot(*Content(), glm::clamp((point - content.min) / content.Size(), 0.0f, 1.0f));
}

void ZoomableScrollRect::SetPivot(Rect& rect, Vector2 pivot) {
    SceneObject& object = rect.sceneObject();
    const Vector2 before = rect.AnchoredPosition();
    const Vector3 place = object.LocalPosition() + Vector3((pivot - rect.Pivot()) * rect.Size() * Zoom(), 0);
    rect.SetPivot(pivot);
    object.SetLocalPosition(place);
    SetDragStartPosition(DragStartPosition() + rect.AnchoredPosition() - before);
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
        SetZoom(PinchDistance() / _pinchStartDistance * _pinchStartZoom);
    }
}
