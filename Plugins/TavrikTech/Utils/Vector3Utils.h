#pragma once
#include <span>

#include "Engine/Core/Math.h"

/// Distances and angles. XZ is the ground plane: heights make no difference there.
namespace Vector3Utils {

inline float DotXZ(Vector3 a, Vector3 b) { return a.x * b.x + a.z * b.z; }
/// The height of the cross product.
inline float CrossY(Vector3 a, Vector3 b) { return a.z * b.x - a.x * b.z; }

/// Enough to tell which is nearer.
inline float SqrDistance(Vector3 a, Vector3 b) { return glm::dot(a - b, a - b); }
inline float SqrDistanceXZ(Vector3 a, Vector3 b) { return DotXZ(a - b, a - b); }
inline float DistanceXZ(Vector3 a, Vector3 b) { return std::sqrt(SqrDistanceXZ(a, b)); }

// Along a path, or along its first `length` points.
float Distance(std::span<const Vector3> vectors, int length = -1);
float Distance(std::span<const Vector2> vectors, int length = -1);
/// The sum of the squares of its steps.
float SqrDistance(std::span<const Vector3> vectors, int length = -1);

/// 0 to 360 degrees, clockwise when seen from the tip of the axis.
float Angle360(Vector3 from, Vector3 to, Vector3 axis);

}    // namespace Vector3Utils
