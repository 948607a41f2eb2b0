#pragma once
#include <string>
#include <string_view>

/// Turns the names of code and files into words for people. Letters are those of all languages, digits 0 to 9.
namespace StringExtender {

/// "max health" to "MAX_HEALTH"
std::string ToName(std::string_view text);

// A `maxLength` of 0 or more cuts off the rest.

/// "UnlockAllCards" to "Unlock All Cards"; a small first letter stays small.
std::string ToTitle(std::string_view text, int maxLength = -1);
/// "Wave3Boss" to "wave_3_boss"
std::string ToSnake(std::string_view text, int maxLength = -1);
/// "UnlockAllCards" to "Unlock all cards"
std::string ToLabel(std::string_view text, int maxLength = -1);
/// One word a line.
std::string ToLines(std::string_view text, int maxLength = -1);

}    // namespace StringExtender
