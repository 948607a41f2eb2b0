/*
 * Gives two-part vectors the shared helpers, rounding by part and a random number between the
 * parts. Halves go to the even multiple: (2.5, 3.5) becomes (2, 4).
 */
#pragma once
#include "Engine/Core/Random.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"
#include "Plugins/TavrikTech/Extenders/VectorExtender.h"

namespace Vector2Extender {

using VectorExtender::ToVector3XZ;
using VectorExtender::X;
using VectorExtender::Y;

inline Vector2 Round(Vector2 v, float precision = 1) {
    return {SingleExtender::Round(v.x, precision), SingleExtender::Round(v.y, precision)};
}
/// From x to y, both included.
inline float GetRandom(Vector2 v) { return Random::Range(v.x, v.y); }

}    // namespace Vector2Extender
