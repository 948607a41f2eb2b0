/*
 * Mixes the bits of whole numbers into repeatable values and builds two patterns from them, smooth
 * hills in the plane and round lumps in space. Both hash the grid cells around a place, so nothing
 * is stored between calls.
 */
#include "Engine/Graphics/Noise.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace Noise {

float Hash(std::uint32_t x) {
    x ^= x >> 16;
    x *= 0x7feb352du;
    x ^= x >> 15;
    x *= 0x846ca68bu;
    x ^= x >> 16;
    // A float holds 24 bits exactly, so the largest result is 16777215 / 16777216 and 1 is never
    // reached.
    return float(x & 0xffffff) / 16777216.0f;
}

float Hash(glm::ivec3 cell, int seed) {
    return Hash(std::uint32_t(cell.x) * 73856093u ^ std::uint32_t(cell.y) * 19349663u ^
                std::uint32_t(cell.z) * 83492791u ^ std::uint32_t(seed) * 2654435761u);
}

float Hills(Vector2 place, int seed) {
    const Vector2 cell = glm::floor(place);
    const Vector2 part = place - cell;
    // The slope is zero at both ends of a cell, so neighbouring cells meet without a crease: 0.25
    // becomes 0.15625.
    const Vector2 soft = part * part * (3.0f - 2.0f * part);
    const auto corner = [&](int x, int y) { return Hash({int(cell.x) + x, 0, int(cell.y) + y}, seed); };
    return 2 * Math::Lerp(Math::Lerp(corner(0, 0), corner(1, 0), soft.x),
                          Math::Lerp(corner(0, 1), corner(1, 1), soft.x), soft.y) -
           1;
}

float Lumps(Vector3 place) {
    const glm::ivec3 cell(glm::floor(place));
    float nearest = 9;
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            for (int z = -1; z <= 1; ++z) {
                const glm::ivec3 other = cell + glm::ivec3(x, y, z);
                // The factor 0.7 keeps a centre between 0.15 and 0.85 of its cell.
                const Vector3 center =
                    Vector3(other) + 0.5f + 0.7f * (Vector3(Hash(other, 1), Hash(other, 2), Hash(other, 3)) - 0.5f);
                const Vector3 way = center - place;
                nearest = std::min(nearest, glm::dot(way, way));
            }
        }
    }
    // `nearest` is a squared distance, so the value crosses 0 about 0.88 units from a centre.
    return 1 - 1.3f * nearest;
}

}    // namespace Noise
