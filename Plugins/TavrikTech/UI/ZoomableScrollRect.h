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
        Vector2 position;
    };
    Finger* Find(int id);
    /// The two latest fingers as one, halfway between them.
    PointerEvent Middle(PointerEvent event) const;
    float PinchDistance() const;
    /// Fingers have come or gone: the others go on from here.
    void Grip(const PointerEvent& event);
    /// The content stays where it is, and grows from there.
    void SetPivotUnder(Vector2 place);
    float Zoom() const { return Content()->sceneObject().LocalScale().x; }
    void SetZoom(float zoom);

    float _zoomMin = 0.1f, _zoomMax = 100;

    std::vector<Finger> _fingers;                          // the latest one last
    float _pinchStartDistance = 0, _pinchStartZoom = 1;    // a distance of 0: no pinch
};
