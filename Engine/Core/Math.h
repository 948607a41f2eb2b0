#pragma once
#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <string>
#include <string_view>

// Left-handed axes: x right, y up, z forward. Angles are degrees wherever people write them.

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

namespace Math {

constexpr float Pi = 3.14159265358979f;
constexpr float Infinity = __builtin_inff();
constexpr Vector3 Up{0, 1, 0}, Forward{0, 0, 1}, Right{1, 0, 0};
constexpr Quaternion Unturned{1, 0, 0, 0};    // it takes w first

/// Turns about y (x is pitch, y is yaw, z is roll): first roll, then pitch, then yaw.
Quaternion FromEuler(Vector3 degrees);
/// The angles that FromEuler takes; yaw and roll in 0 to 360, pitch in -90 to 90.
Vector3 ToEuler(const Quaternion& rotation);

/// Faces the direction with the head up. A zero direction gives `otherwise`; a vertical one keeps its heading.
Quaternion LookRotation(Vector3 direction, const Quaternion& otherwise = Unturned);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);
float Angle(const Quaternion& a, const Quaternion& b);
float Angle(Vector3 a, Vector3 b);

float MoveTowards(float from, float to, float maxStep);
Vector3 MoveTowards(Vector3 from, Vector3 to, float maxStep);

/// Follows a moving target like a damped spring that never overshoots. `speed` is kept by the caller.
float SmoothDamp(float from, float to, float& speed, float smoothTime, float deltaTime, float maxSpeed = Infinity);
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& speed, float smoothTime, float deltaTime,
                   float maxSpeed = Infinity);

inline float Lerp(float from, float to, float t) { return from + (to - from) * t; }
/// The smaller of two distances, with a soft passage where they are alike.
inline float SoftMin(float a, float b, float softness) {
    if (softness <= 0) return std::min(a, b);
    const float near = std::max(softness - std::abs(a - b), 0.0f) / softness;
    return std::min(a, b) - near * near * softness * 0.25f;
}
/// `v` without its height.
inline Vector3 Flat(Vector3 v) { return {v.x, 0, v.z}; }

}    // namespace Math

/// Red, green, blue and opacity as a picture stores them; parts above 1 are allowed.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    static Color Mix(const Color& from, const Color& to, float t);

    /// "#RRGGBB", "#RRGGBBAA" or a name that was defined; nothing for any other text.
    static std::optional<Color> FromText(std::string_view text);
    std::string ToHex() const;
    /// Names a colour of the game's palette.
    static void Define(std::string name, const Color& color);
};

/// A flat rectangle along the axes; y goes up.
struct Area {
    Vector2 min{0}, max{0};
    bool operator==(const Area&) const = default;

    Vector2 Size() const { return max - min; }
    Vector2 Center() const { return (min + max) * 0.5f; }
    /// The point at this part of its width and height.
    Vector2 At(Vector2 part) const { return min + Size() * part; }
    bool IsEmpty() const { return !(min.x < max.x && min.y < max.y); }
    bool Contains(Vector2 point) const {
        return point.x >= min.x && point.y >= min.y && point.x <= max.x && point.y <= max.y;
    }
    Area Grown(float margin) const { return {min - margin, max + margin}; }
};

/// A box along the axes.
struct Bounds {
    Vector3 min{Math::Infinity}, max{-Math::Infinity};

    bool IsEmpty() const { return min.x > max.x; }
    Vector3 Center() const { return (min + max) * 0.5f; }
    Vector3 Size() const { return max - min; }
    bool Contains(Vector3 point) const;
    bool Touches(const Bounds& other) const;
    Vector3 ClosestPoint(Vector3 point) const;
    void Include(Vector3 point);
    void Include(const Bounds& other);
    /// The box around this one after it has been moved, turned or scaled.
    Bounds Transformed(const Matrix4& matrix) const;
};
