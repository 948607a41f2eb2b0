/*
 * Measures paths by adding up a measure over each pair of neighbouring points.
 */
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

#include <stdexcept>

namespace {

template <class Point, class Measure>
float Sum(std::span<const Point> points, int length, Measure measure) {
    // A negative length takes the whole path.
    const std::size_t count = length < 0 ? points.size() : std::size_t(length);
    // Counts of 0 and 1 have no step to measure, so they give 0 even on an empty path.
    if (count > points.size() && count > 1) throw std::out_of_range("the path has fewer points");
    float sum = 0;
    for (std::size_t i = 1; i < count; ++i) sum += measure(points[i - 1], points[i]);
    return sum;
}

}    // namespace

namespace Vector3Utils {

float Distance(std::span<const Vector3> vectors, int length) {
    return Sum(vectors, length, [](Vector3 a, Vector3 b) { return glm::distance(a, b); });
}
float Distance(std::span<const Vector2> vectors, int length) {
    return Sum(vectors, length, [](Vector2 a, Vector2 b) { return glm::distance(a, b); });
}
float SqrDistance(std::span<const Vector3> vectors, int length) {
    return Sum(vectors, length, [](Vector3 a, Vector3 b) { return SqrDistance(a, b); });
}

float Angle360(Vector3 from, Vector3 to, Vector3 axis) {
    const float angle = Math::Angle(from, to);
    // A cross product against the axis means the far side: 90 degrees become 270. The second test
    // keeps 0 from becoming 360.
    return glm::dot(axis, glm::cross(from, to)) < 0 && angle > 0 ? 360 - angle : angle;
}

}    // namespace Vector3Utils
