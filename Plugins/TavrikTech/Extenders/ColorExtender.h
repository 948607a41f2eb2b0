#pragma once
#include "Engine/Core/Math.h"

/// Copies of a colour with one part changed. Hue, saturation and value are 0 to 1; brighter values are allowed.
namespace ColorExtender {

inline Color R(const Color& color, float r) { return {r, color.g, color.b, color.a}; }
inline Color G(const Color& color, float g) { return {color.r, g, color.b, color.a}; }
inline Color B(const Color& color, float b) { return {color.r, color.g, b, color.a}; }
inline Color A(const Color& color, float a) { return color.WithAlpha(a); }

struct HSV {
    float h = 0, s = 0, v = 0, a = 1;
};
/// Greys have hue 0.
HSV ToHSV(const Color& color);
Color FromHSV(float h, float s, float v, float a = 1);

Color H(const Color& color, float h);
Color S(const Color& color, float s);
Color V(const Color& color, float v);

/// "#RRGGBBAA", for the tags of texts. Never rounded up; parts outside 0 to 1 take more digits.
std::string ToHEX(const Color& color, bool includeHash = true);

}    // namespace ColorExtender
