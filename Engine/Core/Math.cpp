/*
 * Holds the geometry and colour arithmetic of the engine: rotations as Euler angles, steps towards
 * a goal, colours as text, and axis-aligned boxes. Angles are in degrees at the interface, with x
 * as pitch, y as yaw and z as roll, and FromEuler and ToEuler must agree on that order.
 * LookRotation and RotateTowards build on these functions, and colour names are looked up in a
 * palette kept per world.
 */
#include "Engine/Core/Math.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>

#include "Engine/Core/PerWorld.h"

namespace Math {

Quaternion FromEuler(Vector3 degrees) {
    const Vector3 half = glm::radians(degrees) * 0.5f;
    const Quaternion yaw(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quaternion pitch(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quaternion roll(std::cos(half.z), 0, 0, std::sin(half.z));
    // Roll acts first, then pitch, then yaw. ToEuler undoes exactly this order, so a change here
    // needs one there.
    return yaw * pitch * roll;
}

// Pitch comes out between -90 and 90, yaw and roll from 0 upwards, so a yaw of -90 returns as 270.
// The rotation is the same, though the numbers may differ from those given to FromEuler.
Vector3 ToEuler(const Quaternion& q) {
    const auto positive = [](float radians) {
        const float degrees = glm::degrees(radians);
        return degrees < 0 ? degrees + 360 : degrees;
    };
    const float sinPitch = 2 * (q.w * q.x - q.y * q.z);
    if (std::abs(sinPitch) > 0.99999f) {    // straight up or down: yaw and roll are one turn
        // The whole turn is given to yaw: the angles 90, 50, 20 come back as 90, 30, 0.
        return {std::copysign(90.0f, sinPitch), positive(2 * std::atan2(q.y, q.w)), 0};
    }
    return {glm::degrees(std::asin(sinPitch)),
            positive(std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y))),
            positive(std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z)))};
}

Quaternion LookRotation(Vector3 direction, const Quaternion& otherwise) {
    const float length = glm::length(direction);
    // Written as a negation so that a NaN length also ends up here.
    if (!(length > 1e-6f)) return otherwise;
    direction /= length;
    const float flat = std::hypot(direction.x, direction.z);
    // A direction straight up or down has no yaw of its own, so that of the fallback is kept and
    // the view does not spin.
    const float yaw = flat > 1e-5f ? glm::degrees(std::atan2(direction.x, direction.z)) : ToEuler(otherwise).y;
    // Forward is +z and a positive pitch looks down, hence the minus: the direction 0, -1, 0 gives
    // a pitch of 90.
    return FromEuler({glm::degrees(std::atan2(-direction.y, flat)), yaw, 0});
}

float Angle(const Quaternion& a, const Quaternion& b) {
    // q and -q are the same rotation, so the sign is dropped; the minimum keeps rounding from
    // pushing acos out of its range.
    const float dot = std::min(std::abs(glm::dot(a, b)), 1.0f);
    // Near 1, acos magnifies rounding errors, so less than about 0.16 degrees counts as no angle.
    return dot > 1 - 1e-6f ? 0 : glm::degrees(2 * std::acos(dot));
}

float Angle(Vector3 a, Vector3 b) {
    const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
    if (lengths < 1e-15f) return 0;
    return glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
    const float angle = Angle(from, to);
    // For a maxDegrees of zero or more, an angle of 0 takes the first branch and is never divided
    // by. With 90 degrees to go and 30 allowed, slerp covers a third of the way.
    return angle <= maxDegrees ? to : glm::slerp(from, to, maxDegrees / angle);
}

float MoveTowards(float from, float to, float maxStep) {
    return std::abs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float maxStep) {
    const float distance = glm::distance(from, to);
    // The test for 0 prevents a division by zero when maxStep is negative.
    return distance <= maxStep || distance == 0 ? to : from + (to - from) / distance * maxStep;
}

// Follows the goal like a spring damped just enough not to swing. The caller must keep speed
// between calls, as it is both read and updated here.
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& speed, float smoothTime, float deltaTime, float maxSpeed) {
    if (deltaTime <= 0) return from;
    smoothTime = std::max(smoothTime, 0.0001f);
    const float omega = 2 / smoothTime;
    const float x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);    // close to exp(-x), and cheap

    Vector3 change = from - to;
    const float maxChange = maxSpeed * smoothTime;
    const float length = glm::length(change);
    // Limiting the distance to maxSpeed * smoothTime limits the speed; the spring then pulls
    // towards a nearer, temporary target.
    if (length > maxChange) change *= maxChange / length;
    const Vector3 target = from - change;

    const Vector3 step = (speed + omega * change) * deltaTime;
    speed = (speed - omega * step) * decay;
    const Vector3 result = target + (change + step) * decay;
    // The vectors to the goal and from the goal to the result point the same way only after
    // overshooting: from 0 to 10 with a result of 10.5 gives 10 * 0.5 > 0.
    if (glm::dot(to - from, result - to) > 0) {    // past the goal: stay on it
        speed = Vector3(0);
        return to;
    }
    return result;
}

float SmoothDamp(float from, float to, float& speed, float smoothTime, float deltaTime, float maxSpeed) {
    Vector3 speeds{speed, 0, 0};
    const float result = SmoothDamp({from, 0, 0}, {to, 0, 0}, speeds, smoothTime, deltaTime, maxSpeed).x;
    speed = speeds.x;
    return result;
}

}    // namespace Math

Color Color::Mix(const Color& from, const Color& to, float t) {
    return {Math::Lerp(from.r, to.r, t), Math::Lerp(from.g, to.g, t), Math::Lerp(from.b, to.b, t),
            Math::Lerp(from.a, to.a, t)};
}

namespace {
// std::less<> allows a search by string_view without building a string.
PerWorld<std::map<std::string, Color, std::less<>>> palette;
}

void Color::Define(std::string name, const Color& color) { (*palette)[std::move(name)] = color; }

std::optional<Color> Color::FromText(std::string_view text) {
    // The palette comes first, so a defined name wins even if it looks like a hex colour.
    if (const auto known = palette->find(text); known != palette->end()) return known->second;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
    std::uint32_t bits = 0;
    const char* end = text.data() + text.size();
    // Parsing must reach the end of the text: "#12G456" stops at the G and yields nothing.
    if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end) return {};
    // Without alpha the colour is opaque: "#FF8000" becomes 0xFF8000FF, read from the top byte
    // down as r, g, b, a.
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    const auto part = [bits](int shift) { return float(bits >> shift & 0xFF) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

std::string Color::ToHex() const {
    static constexpr char Hex[] = "0123456789ABCDEF";
    std::string text = "#";
    for (const float part : {r, g, b, a}) {
        // Rounds to the nearest step, so 0.5 becomes 128 and is written as "80".
        const int value = int(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
        text += Hex[value >> 4];
        text += Hex[value & 15];
    }
    return text;
}

// A point inside or on the border is its own closest point, so the border counts as contained.
bool Bounds::Contains(Vector3 point) const { return ClosestPoint(point) == point; }
bool Bounds::Touches(const Bounds& other) const {
    return min.x <= other.max.x && max.x >= other.min.x && min.y <= other.max.y && max.y >= other.min.y &&
           min.z <= other.max.z && max.z >= other.min.z;
}
Vector3 Bounds::ClosestPoint(Vector3 point) const { return glm::min(glm::max(point, min), max); }

void Bounds::Include(Vector3 point) {
    min = glm::min(min, point);
    max = glm::max(max, point);
}

void Bounds::Include(const Bounds& other) {
    min = glm::min(min, other.min);
    max = glm::max(max, other.max);
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
    if (IsEmpty()) return *this;
    const Vector3 center = matrix * Vector4(Center(), 1);
    const Vector3 half = Size() * 0.5f;
    // The absolute matrix columns add up how far a corner can reach along each axis. A box with
    // half sides of 0.5, turned 45 degrees about y, reaches about 0.707 along x and z. The result
    // encloses the turned box and is often larger than it.
    const Vector3 reach = glm::abs(Vector3(matrix[0])) * half.x + glm::abs(Vector3(matrix[1])) * half.y +
                          glm::abs(Vector3(matrix[2])) * half.z;
    return {center - reach, center + reach};
}
