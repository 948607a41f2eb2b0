/*
 * Finds the bounds of lines and trails, and lets a trail follow its object while old points
 * expire.
 */
#include "Engine/Graphics/Lines.h"

#include <algorithm>

#include "Engine/Time/Time.h"

COMPONENT(LineRenderer)
COMPONENT(TrailRenderer)

namespace {
Bounds Widened(Bounds box, float by) {
    // An empty box stays empty instead of being widened into a real one.
    if (!box.IsEmpty()) {
        box.min -= Vector3(by);
        box.max += Vector3(by);
    }
    return box;
}
}    // namespace

Bounds LineRenderer::WorldBounds() const {
    Bounds box;
    for (const Vector3 point : points) box.Include(isLocal ? sceneObject().ToWorld(point) : point);
    return Widened(box, width / 2);
}

void TrailRenderer::LateTick() {
    const double now = Time::Now();
    std::erase_if(_points, [&](const Point& point) { return now - point.time > duration; });
    const Vector3 here = sceneObject().Position();
    // The last point stays with the object until it is a step away from the one before.
    const bool isStep = _points.size() < 2 || glm::distance(_points[_points.size() - 2].position, here) >= step;
    // With a step of 0.5 and an object at 0, 0.2, 0.4 and 0.6, the second point moves from 0.2 to
    // 0.4, and 0.6 then becomes a third.
    if (isStep) {
        _points.push_back({here, now});
    } else {
        _points.back() = {here, now};
    }
}

Bounds TrailRenderer::WorldBounds() const {
    Bounds box;
    if (_points.size() < 2) return box;
    for (const Point& point : _points) box.Include(point.position);
    return Widened(box, width / 2);
}
