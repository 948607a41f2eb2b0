#pragma once
#include <cmath>
#include <cstdint>
#include <string>

#include "Engine/Core/Numbers.h"

/// What the extenders of Int32, Int64, Single and Double share.
namespace NumberExtender {

// NaN passes a clamp unchanged and is in no range.

template <class Number>
constexpr Number RangeMin(Number value, Number minValue) {
    return value < minValue ? minValue : value;
}
template <class Number>
constexpr Number RangeMax(Number value, Number maxValue) {
    return value > maxValue ? maxValue : value;
}
template <class Number>
constexpr Number Range(Number value, Number minValue, Number maxValue) {
    return value < minValue ? minValue : RangeMax(value, maxValue);
}
/// Both ends included.
template <class Number>
constexpr bool InRange(Number value, Number minValue, Number maxValue) {
    return minValue <= value && value <= maxValue;
}

/// The closest multiple, halves away from zero; 0 for multiples of 0.
template <class Integer>
Integer RoundToNearest(Integer value, Integer nearest) {
    if (nearest == 0) return 0;
    const std::int64_t times = Numbers::ToLong(std::round(double(value) / double(nearest)));
    return Integer(std::uint64_t(times) * std::uint64_t(nearest));
}

/// From a table, for 0 to 9999.
const std::string& Digits(int value);
/// 1 to 3999, or else nothing.
std::string Roman(std::int64_t value);
/// Up to `lastUnit` of k, m, M (10^9) and B (10^12); never rounded up.
std::string Short(std::int64_t value, bool twoDigits, char lastUnit);

}    // namespace NumberExtender

/// Gives an extender its clamps, for exactly one type: others convert to it.
#define CLAMPS_FOR(Number)                                              \
    inline constexpr auto& RangeMin = NumberExtender::RangeMin<Number>; \
    inline constexpr auto& RangeMax = NumberExtender::RangeMax<Number>; \
    inline constexpr auto& Range = NumberExtender::Range<Number>;       \
    inline constexpr auto& InRange = NumberExtender::InRange<Number>;
