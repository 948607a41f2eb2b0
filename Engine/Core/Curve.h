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
    void SetWrap(Wrap wrap) { _wrap = wrap; }

private:
    float Slope(std::size_t key) const;

    std::vector<Key> _keys;
    Wrap _wrap = Wrap::Clamp;
};

/// A number, [[time, value], …], or { "keys": […], "wrap": "Loop" }.
template <>
struct FieldOf<Curve> : PlainField<Curve> {
    static void Read(Curve& field, const Data& data, References&);
    static Data Write(const Curve&) { return {}; }
};
