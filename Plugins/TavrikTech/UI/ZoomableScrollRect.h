#pragma once
#include "Engine/Interface/ScrollView.h"

/// A scroll view whose content two fingers or the mouse wheel make larger and smaller, as on a map.
class ZoomableScrollRect : public ScrollView {
public:
    // Of the content's scale. They count from the next zoom on.
    float ZoomMin() const { return _zoomMin; }
    void SetZoomMin(float zoom) { _zoomMin = zoom; }
    float ZoomMax() const { return _zoomMax; }
    void SetZoomMax(float zoom) { _zoomMax = zoom; }

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    FIELDS(ScrollView, _zoomMin, _zoomMax)

protected:
    void LateTick() override;
    void OnDeactivated() override;

private:
    struct Finger {
        int id;
        Vector2 place;    // in the view
    };
    Finger* Find(int id);
    Vector2 PlaceOf(const PointerEvent& event) const;
    /// Of the two latest fingers.
    float PinchDistance() const;
    void StartPinch();
    void SetPivotUnder(Vector2 place);
    /// The content stays where it is.
    void SetPivot(Rect& rect, Vector2 pivot);
    float Zoom() const { return Content()->sceneObject().LocalScale().x; }
    void SetZoom(float zoom);

    float _zoomMin = 0.1f, _zoomMax = 100;

    std::vector<Finger> _fingers;                          // the latest one moves the content
    float _pinchStartDistance = 0, _pinchStartZoom = 0;    // a distance of 0: no pinch
};
