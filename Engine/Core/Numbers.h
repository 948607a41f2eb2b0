#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Numbers as text and text as numbers, the same in every country; and conversions that never overflow.
namespace Numbers {

/// The shortest text that reads back as the same number: "0.1", "3", "Infinity", "NaN".
std::string ToText(double value);
std::string ToText(float value);
std::string ToText(std::int64_t value);
/// A fixed number of digits after the point, halves away from zero.
std::string ToText(double value, int decimals);
/// Whole, with a separator between thousands: "1,234,567" or "1 234 567".
std::string Grouped(double value, char separator = ',');
/// The same for a number that is text already, perhaps with digits after the point.
std::string Grouped(std::string number, char separator = ',');

std::optional<double> ToNumber(std::string_view text);
std::optional<std::int64_t> ToWhole(std::string_view text);

/// Cuts off the fraction. What is too large becomes the nearest possible number, NaN becomes the smallest.
std::int32_t ToInt(double value);
std::int64_t ToLong(double value);
/// Halves to the even neighbour.
std::int32_t RoundToInt(double value);

}    // namespace Numbers
