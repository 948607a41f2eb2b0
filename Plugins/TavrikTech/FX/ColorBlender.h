#pragma once
#include <vector>

#include "Engine/Core/Curve.h"

/// Lays short flashes of colour over another one: a hit, a warning. Whoever shows the colour owns it.
class ColorBlender {
public:
    /// The curve says how strong the flash is over its time. It is stretched to `duration` seconds of game time, and
    /// keeps its own length if that is not above 0.
    void Add(Curve curve, const Color& color, float duration);
    /// The colour with all flashes of this moment on it.
    Color GetColor(const Color& colorIn);
    void Reset() { _colorStates.clear(); }

private:
    struct ColorState {
        ::Curve Curve;
        ::Color Color;
        float Duration;
        double StartTime;

        float Weight() const;
    };
    std::vector<ColorState> _colorStates;
};
