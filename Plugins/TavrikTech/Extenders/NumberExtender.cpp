/*
 * Turns whole numbers into text for the extenders: plain digits from a table, Roman numerals and
 * short forms with a unit letter.
 */
#include "Plugins/TavrikTech/Extenders/NumberExtender.h"

#include <array>

namespace NumberExtender {

// The table is built at the first call and stays, so the reference remains valid. The value is
// used as an index unchecked, so callers clamp it first.
const std::string& Digits(int value) {
    static const auto String9999 = [] {
        std::array<std::string, 10'000> texts;
        for (std::size_t i = 0; i < texts.size(); ++i) texts[i] = std::to_string(i);
        return texts;
    }();
    return String9999[std::size_t(value)];
}

std::string Roman(std::int64_t value) {
    static constexpr const char* Numerals[4][10] = {
        {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"},
        {"", "X", "XX", "XXX", "XL", "L", "LX", "LXX", "LXXX", "XC"},
        {"", "C", "CC", "CCC", "CD", "D", "DC", "DCC", "DCCC", "CM"},
        {"", "M", "MM", "MMM"},
    };
    std::string text;
    if (!InRange<std::int64_t>(value, 1, 3999)) return text;
    // Goes from the last digit to the first and puts each in front: 1994 gives IV, XCIV, CMXCIV,
    // MCMXCIV.
    for (const auto& row : Numerals) {
        text.insert(0, row[value % 10]);
        value /= 10;
    }
    return text;
}

std::string Short(std::int64_t value, bool twoDigits, char lastUnit) {
    struct Unit {
        std::int64_t from;
        char letter;
        float tenth, hundredth;
    };
    static constexpr Unit Units[] = {
        {1'000'000'000'000, 'B', 1e11f, 1e10f},
        {1'000'000'000, 'M', 1e8f, 1e7f},
        {1'000'000, 'm', 1e5f, 1e4f},
        {1'000, 'k', 1e2f, 1e1f},
    };
    bool isKnown = false;
    for (const Unit& unit : Units) {
        // Units above the last one allowed are passed over: up to 'm', 5,000,000,000 is "5000.0m".
        // Negative numbers reach no unit and stay plain.
        isKnown |= unit.letter == lastUnit;
        if (!isKnown || value < unit.from) continue;
        // Prices have always been shown through 32-bit numbers: 19,999,999 is "20.0m".
        const double parts = std::trunc(float(value) / (twoDigits ? unit.hundredth : unit.tenth));
        return Numbers::ToText(parts / (twoDigits ? 100 : 10), twoDigits ? 2 : 1) + unit.letter;
    }
    return std::to_string(value);
}

}    // namespace NumberExtender
