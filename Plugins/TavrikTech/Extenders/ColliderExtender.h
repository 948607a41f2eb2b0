#pragma once
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Utils/RandomUtils.h"

namespace ColliderExtender {

/// Spread evenly in boxes along the axes; other shapes gather some of the points on their surface.
inline Vector3 RandomPoint(const Collider& collider) {
    return collider.ClosestPoint(RandomUtils::InsideBounds(collider.WorldBounds()));
}

}    // namespace ColliderExtender
