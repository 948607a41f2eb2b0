/*
 * Evaluates a curve through timed keys and reads one from content data. At first folds the time
 * into the range of the keys if the curve repeats, then finds the two keys around it and blends
 * them with the slopes from Slope. All of this relies on rising times, which Read enforces.
 */
#include "Engine/Core/Curve.h"

#include <algorithm>
#include <cmath>

ENUM(Curve::Wrap, Clamp, Loop, PingPong)

float Curve::Slope(std::size_t key) const {
    // The first and last key are level, as they have a neighbour on one side only.
    if (key == 0 || key + 1 == _keys.size()) return 0;
    const Key &before = _keys[key - 1], &here = _keys[key], &after = _keys[key + 1];
    const float left = (here.value - before.value) / (here.time - before.time);
    const float right = (after.value - here.value) / (after.time - here.time);
    return SmoothSlope(left, right);
}

float Curve::At(float time) const {
    if (_keys.empty()) return 0;
    const float first = _keys.front().time, length = _keys.back().time - first;
    if (_wrap != Wrap::Clamp && length > 0) {
        const float cycles = (time - first) / length, whole = std::floor(cycles);
        float part = cycles - whole;
        // Every odd cycle runs backwards. With keys from 0 to 2, time 2.5 is cycle 1, part 0.25,
        // which becomes 0.75 and so time 1.5.
        if (_wrap == Wrap::PingPong && std::fmod(whole, 2.0f) != 0) part = 1 - part;
        time = first + part * length;
    }
    const auto next =
        std::upper_bound(_keys.begin(), _keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    // The search finds the first key after the time, so past these two checks there is a key on
    // either side.
    if (next == _keys.begin()) return _keys.front().value;
    if (next == _keys.end()) return _keys.back().value;

    const std::size_t index = std::size_t(next - _keys.begin());
    const Key &from = _keys[index - 1], &to = _keys[index];
    const float step = to.time - from.time, t = (time - from.time) / step;
    // Two keys make a straight line; with both ends level, the smooth form would bend it.
    if (_keys.size() == 2) return from.value + (to.value - from.value) * t;
    return SmoothBetween(from.value, Slope(index - 1), to.value, Slope(index), step, t);
}

void FieldOf<Curve>::Read(Curve& field, const Data& data, References& references) {
    if (data.AsWhole() || data.AsFraction()) {
        field = Curve(float(data.Number()));
        return;
    }
    const Data* list = data.AsMembers() ? data.Find("keys") : &data;
    if (!list) throw DataError::Expected("a number or keys", data);
    std::vector<Curve::Key> keys;
    for (const Data& item : list->Items()) {
        Vector2 key;
        FieldOf<Vector2>::Read(key, item, references);
        // Equal times would make Slope divide by zero.
        if (!keys.empty() && key.x <= keys.back().time) {
            throw DataError::Expected("a later time than the key before", item);
        }
        keys.push_back({key.x, key.y});
    }
    Curve::Wrap wrap = Curve::Wrap::Clamp;
    if (const Data* name = data.Find("wrap")) FieldOf<Curve::Wrap>::Read(wrap, *name, references);
    // Set last, so a failed read leaves the old curve.
    field = Curve(std::move(keys), wrap);
}
