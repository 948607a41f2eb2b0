#pragma once
#include "Engine/Core/Math.h"

/// What an obstacle takes from the ground: an upright cylinder, or a box turned about y.
struct Hole {
    Vector2 center{0};     // x and z
    Vector2 axis{1, 0};    // where the x of the box points
    Vector2 halfSize{0};
    float radius = 0;
    float bottom = 0, top = 0;

    bool operator==(const Hole&) const = default;

    float Reach() const { return glm::length(halfSize) + radius; }
    float Distance(Vector2 point) const {
        const Vector2 away = point - center;
        const Vector2 along(std::abs(glm::dot(away, axis)), std::abs(away.y * axis.x - away.x * axis.y));
        return glm::length(glm::max(along - halfSize, Vector2(0))) - radius;
    }
};
