#pragma once
#include "Engine/Core/Math.h"

/// Chance that always falls the same way: the same place gives the same value on every machine. Different seeds give
/// patterns that have nothing to do with each other.
namespace Noise {

/// 0 to 1.
float Hash(std::uint32_t number);
float Hash(glm::ivec3 cell, int seed = 0);

/// Soft hills, about one a unit: -1 to 1.
float Hills(Vector2 place, int seed = 0);
/// Round lumps, about one a unit: 1 at their tops, falling below 0 in the hollows between them.
float Lumps(Vector3 place);

}    // namespace Noise
