#pragma once
#include "Engine/Core/Random.h"
#include "Plugins/TavrikTech/Extenders/VectorExtender.h"

namespace Vector2IntExtender {

using VectorExtender::ToVector3XZ;
using VectorExtender::X;
using VectorExtender::Y;

/// From x to the number before y.
inline int GetRandom(glm::ivec2 v) { return Random::Range(v.x, v.y); }

}    // namespace Vector2IntExtender

namespace Vector3IntExtender {

using VectorExtender::Deconstruct;
using VectorExtender::ToVector2XZ;
using VectorExtender::X;
using VectorExtender::Y;
using VectorExtender::Z;

}    // namespace Vector3IntExtender
