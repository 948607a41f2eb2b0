#pragma once
#include <cstdint>

#include "Engine/Core/Math.h"

/// The one source of chance. The same seed gives the same game.
namespace Random {

void SetSeed(std::uint64_t seed);

/// 0 to 1, both included.
float Value();
/// Both ends included; the ends may be equal or swapped.
float Range(float min, float max);
/// Without `max`; `min` where there is nothing between.
int Range(int min, int max);
Quaternion Rotation();
Vector3 InsideUnitSphere();
Vector3 OnUnitSphere();
Vector2 InsideUnitCircle();

}    // namespace Random
