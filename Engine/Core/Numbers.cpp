/*
 * Turns numbers into text and back through to_chars and from_chars, which ignore the locale. What
 * ToText writes for a double without a count of decimals, infinities and NaN included, ToNumber
 * reads back. The conversions to integers clamp first, because C++ leaves the cast of a value that
 * does not fit undefined.
 */
#include "Engine/Core/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace Numbers {

namespace {

template <class T>
std::string Shortest(T value) {
    // to_chars would write "nan" and "inf", spellings that ToNumber turns down.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char buffer[64];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

template <class T>
T Saturated(double value) {
    using Limits = std::numeric_limits<T>;
    // The upper limit is not a double for 64 bits; the power of two above it is.
    if (!(value > double(Limits::min()))) return Limits::min();
    return value >= -double(Limits::min()) ? Limits::max() : T(value);
}

}    // namespace

std::string ToText(double value) { return Shortest(value); }
std::string ToText(float value) { return Shortest(value); }
std::string ToText(std::int64_t value) { return std::to_string(value); }

std::string ToText(double value, int decimals) {
    if (!std::isfinite(value)) return Shortest(value);
    // Through 15 digits first, so that 2.675 rounds as it reads.
    char digits[40];
    auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::scientific, 14).ptr;
    double readable = value;
    std::from_chars(digits, end, readable);
    // 2.675 with two decimals scales to about 267.5; the nudge of 1e-9 away from zero makes up for
    // a product just below the half, so it rounds to 268 and gives 2.68.
    const double scale = std::pow(10, decimals), scaled = readable * scale;
    const double rounded =
        std::abs(scaled) < 1e15 ? std::round(scaled + std::copysign(1e-9, scaled)) / scale : readable;
    char buffer[400];
    std::string text(buffer,
                     std::to_chars(buffer, buffer + sizeof buffer, rounded, std::chars_format::fixed, decimals).ptr);
    // A small negative such as -0.001 would read "-0.00", so a zero loses its sign.
    const bool isZero = text.find_first_not_of("-0.") == std::string::npos;
    return isZero && text[0] == '-' ? text.substr(1) : text;
}

std::string Grouped(double value, char separator) { return Grouped(ToText(value, 0), separator); }

std::string Grouped(std::string number, char separator) {
    const std::size_t first = number.find_first_not_of('-');
    const std::size_t end = std::min(number.find_first_not_of("0123456789", first), number.size());
    // Works from the back, so that positions still to come do not shift: "-1234567.5" gets a
    // separator at 5, then at 2, and becomes "-1,234,567.5". "NaN" has no leading digits and stays
    // as it is.
    for (std::size_t i = end; i > first + 3;) number.insert(i -= 3, 1, separator);
    return number;
}

std::optional<double> ToNumber(std::string_view text) {
    if (text == "Infinity") return std::numeric_limits<double>::infinity();
    if (text == "-Infinity") return -std::numeric_limits<double>::infinity();
    if (text == "NaN") return std::numeric_limits<double>::quiet_NaN();
    double value = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    // The number has to fill the whole text, so "12px" gives nothing; isfinite turns away "inf"
    // and "nan", which from_chars accepts.
    if (result.ec != std::errc() || result.ptr != text.data() + text.size() || !std::isfinite(value)) return {};
    return value;
}

std::optional<std::int64_t> ToWhole(std::string_view text) {
    std::int64_t value = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    if (result.ec != std::errc() || result.ptr != text.data() + text.size()) return {};
    return value;
}

std::int32_t ToInt(double value) { return Saturated<std::int32_t>(value); }
std::int64_t ToLong(double value) { return Saturated<std::int64_t>(value); }
std::int32_t RoundToInt(double value) { return ToInt(std::nearbyint(value)); }

}    // namespace Numbers
