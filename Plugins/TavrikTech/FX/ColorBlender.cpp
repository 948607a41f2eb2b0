/*
 * Keeps a list of running flashes and mixes them into a colour on demand. Add stamps each with the
 * game time, and GetColor first drops those that have run out, then weighs the rest by their
 * curves.
 */
#include "Plugins/TavrikTech/FX/ColorBlender.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Time/Time.h"

void ColorBlender::Add(Curve curve, const Color& color, float duration) {
    if (curve.Keys().empty()) throw std::invalid_argument("a flash of colour needs a curve");
    if (!(duration > 0)) duration = curve.LastTime();
    _colorStates.push_back({std::move(curve), color, duration, Time::Now()});
}

float ColorBlender::ColorState::Weight() const {
    // A curve 2 seconds long with a Duration of 4 is read at 0.5 after 1 second.
    const float progress = Duration > 0 ? std::min(float(Time::Now() - StartTime) / Duration, 1.0f) : 1;
    return Curve.At(progress * Curve.LastTime());
}

Color ColorBlender::GetColor(const Color& colorIn) {
    std::erase_if(_colorStates,
                  [](const ColorState& state) { return float(Time::Now() - state.StartTime) > state.Duration; });
    Color result = colorIn;
    float total = 0;
    for (const ColorState& state : _colorStates) {
        total += state.Weight();
        result.a = std::max(result.a, state.Weight());
    }
    // Keeps the division below away from a total of nearly 0.
    if (total < 0.001f) return result;
    for (const ColorState& state : _colorStates) {
        // Weights of 0.6 and 0.2 give parts of 0.75 and 0.25. Strength itself shows only in the
        // alpha.
        const float part = state.Weight() / total;
        result.r += state.Color.r * part;
        result.g += state.Color.g * part;
        result.b += state.Color.b * part;
    }
    return result;
}
