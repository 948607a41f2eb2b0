#pragma once
#include "Engine/Core/Math.h"

namespace RandomUtils {

/// Both ends included, then brought to the closest multiple of `nearest`.
int RoundedRange(int min, int max, int nearest);

/// On the ground around the origin, between the two radii, everywhere as likely.
Vector3 InsideRingXZ(Vector2 minMaxRadius);
Vector3 InsideBounds(const Bounds& bounds);
/// At the height of the middle.
Vector3 InsideBoundsXZ(const Bounds& bounds);

}    // namespace RandomUtils
