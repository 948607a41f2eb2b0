#pragma once
#include <vector>

#include "Engine/Core/Fields.h"

/// A value over time, through keys [time, value]: smooth, and never beyond its keys.
class Curve {
public:
    enum class Wrap { Clamp, Loop, PingPong };
    struct Key {
        float time = 0, value = 0;
    };

    Curve() = default;
    explicit Curve(float constant) : _keys{{0, constant}} {}
    /// Times must rise.
    explicit Curve(std::vector<Key> keys, Wrap wrap = Wrap::Clamp) : _keys(std::move(keys)), _wrap(wrap) {}

    /// 0 without keys.
    float At(float time) const;
    float LastTime() const { return _keys.empty() ? 0 : _keys.back().time; }
    const std::vector<Key>& Keys() const { return _keys; }

private:
    float Slope(std::size_t key) const;

    std::vector<Key> _keys;
    Wrap _wrap = Wrap::Clamp;
};

/// The slope at a key between these two: the harmonic mean keeps a curve between its keys; at a peak it is level.
inline float SmoothSlope(float before, float after) {
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}
/// Part `t` of the way between two keys with these slopes, `step` apart.
inline float SmoothBetween(float from, float slopeFrom, float to, float slopeTo, float step, float t) {
    const float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * step * slopeFrom + (3 * t2 - 2 * t3) * to +
           (t3 - t2) * step * slopeTo;
}

/// A number, [[time, value], …], or { "keys": […], "wrap": "Loop" }.
template <>
struct FieldOf<Curve> : PlainField<Curve> {
    static void Read(Curve& field, const Data& data, References&);
    static Data Write(const Curve&) { return {}; }
};
