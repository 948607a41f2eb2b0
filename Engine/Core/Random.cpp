/*
 * Draws all its numbers from one generator, so a result depends on the seed and on how many draws
 * came before; one more draw shifts all later ones. The state is kept per world and starts at 1
 * until a seed is set.
 */
#include "Engine/Core/Random.h"

#include <cmath>

#include "Engine/Core/PerWorld.h"

namespace {

/// SplitMix64: small, fast, and any seed will do.
struct Generator {
    std::uint64_t state = 1;
    std::uint64_t Next() {
        std::uint64_t z = state += 0x9E3779B97F4A7C15ull;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
        return z ^ (z >> 31);
    }
};
PerWorld<Generator> generator;

}    // namespace

namespace Random {

void SetSeed(std::uint64_t seed) { generator->state = seed; }

// The top 24 bits, as many as a float holds exactly; dividing by the largest of them makes 1
// reachable.
float Value() { return float(generator->Next() >> 40) / float((1 << 24) - 1); }

float Range(float min, float max) { return min + (max - min) * Value(); }

int Range(int min, int max) {
    if (max <= min) return min;
    const auto span = std::uint64_t(std::int64_t(max) - min);
    // Scales 32 random bits to the span: with a span of 6, 0x80000000 gives 3. The product fits 64
    // bits, as the span is below 2^32.
    return int(min + std::int64_t((generator->Next() >> 32) * span >> 32));
}

Vector3 OnUnitSphere() {
    const float y = Range(-1.0f, 1.0f), angle = Range(0.0f, 2 * Math::Pi), flat = std::sqrt(1 - y * y);
    return {flat * std::cos(angle), y, flat * std::sin(angle)};
}

Vector3 InsideUnitSphere() { return OnUnitSphere() * std::cbrt(Value()); }

Vector2 InsideUnitCircle() {
    // The area grows with the square of the distance; without the root, points would crowd at the
    // centre.
    const float angle = Range(0.0f, 2 * Math::Pi), distance = std::sqrt(Value());
    return {distance * std::cos(angle), distance * std::sin(angle)};
}

Quaternion Rotation() {
    const float u = Value(), a = Range(0.0f, 2 * Math::Pi), b = Range(0.0f, 2 * Math::Pi);
    return {std::sqrt(u) * std::cos(b), std::sqrt(1 - u) * std::sin(a), std::sqrt(1 - u) * std::cos(a),
            std::sqrt(u) * std::sin(b)};
}

}    // namespace Random
