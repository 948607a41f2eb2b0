/*
 * Turns the shape of an obstacle into an upright hole in world space. Changes just set flags; the
 * world calls MakeHole when a mesh is next asked for.
 */
#include "Engine/Navigation/NavigationObstacle.h"

#include <cmath>

#include "Engine/Navigation/NavigationWorld.h"

COMPONENT(NavigationObstacle)

void NavigationObstacle::OnActivated() {
    _hasChanged = true;
    NavigationWorld::Now().Add(*this);
}

void NavigationObstacle::OnDeactivated() { NavigationWorld::Now().Remove(*this); }

void NavigationObstacle::HasChanged() {
    if (!IsActive()) return;    // activation looks at everything
    _hasChanged = true;
    NavigationWorld::Now().ObstacleChanged();
}

std::optional<Hole> NavigationObstacle::MakeHole() const {
    const Matrix4& world = sceneObject().World();
    const Vector3 scale = sceneObject().WorldScale(), middle = world * Vector4(center, 1);
    const Vector2 side(world[0].x, world[0].z);
    const float halfHeight = (shape == Shape::Box ? size.y : height) / 2 * scale.y;
    Hole hole{.center = {middle.x, middle.z}, .bottom = middle.y - halfHeight, .top = middle.y + halfHeight};
    if (shape == Shape::Capsule) {
        hole.radius = radius * std::max(scale.x, scale.z);
    } else {
        hole.halfSize = glm::abs(Vector2(size.x * scale.x, size.z * scale.z)) / 2.0f;
        // A box whose x axis points straight up has no direction on the ground. Normalizing zero
        // would give NaN, so the axis keeps its default.
        if (side != Vector2(0)) hole.axis = glm::normalize(side);
    }
    // One NaN or infinity among them makes the whole sum not finite, so a single test covers them
    // all.
    if (!std::isfinite(hole.center.x + hole.center.y + hole.bottom + hole.top + hole.Reach())) return {};
    return hole;
}
