/*
 * Picks random numbers and points, drawing coordinates one by one or, for a ring, a distance and
 * an angle.
 */
#include "Plugins/TavrikTech/Utils/RandomUtils.h"

#include "Engine/Core/Random.h"
#include "Plugins/TavrikTech/Extenders/NumberExtender.h"

namespace RandomUtils {

int RoundedRange(int min, int max, int nearest) {
    // Rounding comes last, so the result can leave the range: 1 to 9 with a nearest of 5 can give
    // 0 or 10.
    return NumberExtender::RoundToNearest(Random::Range(min, max + 1), nearest);
}

Vector3 InsideRingXZ(Vector2 minMaxRadius) {
    const auto [inner, outer] = std::pair(minMaxRadius.x, minMaxRadius.y);
    // Two radii of 0 would make the quotient below 0 / 0.
    if (inner * inner + outer * outer < 1e-10f) return Vector3(0);
    const float part = inner / outer;
    // Area grows with the square of the radius, so the root spreads the points evenly. For radii 1
    // and 2 the draw starts at 0.25, whose root 0.5 times 2 is the inner radius again.
    const float distance = std::sqrt(Random::Range(part * part, 1.0f)) * outer;
    const float angle = Random::Value() * 2 * Math::Pi;
    return Vector3(std::sin(angle), 0, std::cos(angle)) * distance;
}

Vector3 InsideBounds(const Bounds& bounds) {
    const float x = Random::Range(bounds.min.x, bounds.max.x);
    const float y = Random::Range(bounds.min.y, bounds.max.y);
    return {x, y, Random::Range(bounds.min.z, bounds.max.z)};
}

Vector3 InsideBoundsXZ(const Bounds& bounds) {
    const float x = Random::Range(bounds.min.x, bounds.max.x);
    return {x, bounds.Center().y, Random::Range(bounds.min.z, bounds.max.z)};
}

}    // namespace RandomUtils
