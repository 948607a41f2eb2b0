/*
 * Converts colours to hue, saturation and value and back, and writes them as hexadecimal text. H,
 * S and V go there and back with one part replaced, and alpha passes through unchanged.
 */
#include "Plugins/TavrikTech/Extenders/ColorExtender.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/Numbers.h"

namespace ColorExtender {

HSV ToHSV(const Color& color) {
    const auto [r, g, b, a] = color;
    const float value = std::max({r, g, b}), range = value - std::min({r, g, b});
    if (range == 0) return {0, 0, value, a};
    float sector = r == value ? (g - b) / range : g == value ? 2 + (b - r) / range : 4 + (r - g) / range;
    // Red with more blue than green falls below 0: (1, 0, 0.5) gives -0.5, which becomes 5.5.
    if (sector < 0) sector += 6;
    return {sector / 6, range / value, value, a};
}

Color FromHSV(float h, float s, float v, float a) {
    // Green has h = 1/3: the sectors 1, 5 and 3 take away all, nothing and all, which leaves (0,
    // 1, 0).
    const auto part = [&](float shift) {
        const float sector = std::fmod(shift + h * 6, 6.0f);
        return v - v * s * std::clamp(std::min(sector, 4 - sector), 0.0f, 1.0f);
    };
    return {part(5), part(3), part(1), a};
}

Color H(const Color& color, float h) {
    const HSV hsv = ToHSV(color);
    return FromHSV(h, hsv.s, hsv.v, hsv.a);
}
Color S(const Color& color, float s) {
    const HSV hsv = ToHSV(color);
    return FromHSV(hsv.h, s, hsv.v, hsv.a);
}
Color V(const Color& color, float v) {
    const HSV hsv = ToHSV(color);
    return FromHSV(hsv.h, hsv.s, v, hsv.a);
}

std::string ToHEX(const Color& color, bool includeHash) {
    std::string text = includeHash ? "#" : "";
    for (const float part : {color.r, color.g, color.b, color.a}) {
        char digits[16];
        std::snprintf(digits, sizeof digits, "%02X", unsigned(Numbers::ToInt(part * 255)));
        text += digits;
    }
    return text;
}

}    // namespace ColorExtender
