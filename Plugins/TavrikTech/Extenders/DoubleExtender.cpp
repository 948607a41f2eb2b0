/*
 * Writes doubles as table digits, Roman numerals, grouped digits or short text with a unit.
 * ToShortString tries the units upwards and leaves what is too big for them to Exponential.
 */
#include "Plugins/TavrikTech/Extenders/DoubleExtender.h"

namespace {

// Cuts before the text is made, so that nothing is left to round up: 1.29 with one decimal becomes
// 12.9, 12 and then 1.2.
std::string Truncated(double value, int decimals) {
    const double scale = std::pow(10, decimals);
    return Numbers::Grouped(Numbers::ToText(std::trunc(value * scale) / scale, decimals));
}

/// "1.00E+093"
std::string Exponential(double value, int decimals) {
    if (!std::isfinite(value)) return Numbers::ToText(value);
    int exponent = int(std::floor(std::log10(value)));
    std::string mantissa = Numbers::ToText(value / std::pow(10, exponent), decimals);
    // The text may round up to ten: 9.999 with two decimals reads "10.00", so it becomes "1.00"
    // and the exponent grows by one.
    if (mantissa.starts_with("10")) mantissa = Numbers::ToText(1.0, decimals), ++exponent;
    return mantissa + "E+" + (exponent < 100 ? "0" : "") + std::to_string(exponent);
}

}    // namespace

namespace DoubleExtender {

const std::string& ToStringNoAlloc(double value) {
    return NumberExtender::Digits(Numbers::ToInt(std::isnan(value) ? 0 : Range(value, 0, 9999)));
}

std::string ToRomanString(double value) { return NumberExtender::Roman(Numbers::ToLong(value)); }

std::string ToSpacedString(double value) { return Numbers::Grouped(value, ' '); }

std::string ToShortString(double value, int decimals, bool hasAlwaysDecimals) {
    if (value < 1000) return Numbers::Grouped(Numbers::ToText(value, hasAlwaysDecimals ? decimals : 0));

    static constexpr std::string_view Letters = "KMBT";
    static constexpr int LastUnit = 30;    // "az"
    for (int unit = 1; unit <= LastUnit; ++unit) {
        // Written as a negation so that NaN fits no unit and ends in Exponential, which returns it
        // as plain text.
        if (!(value < std::pow(10, 3 * unit + 3))) continue;
        const int pair = unit - int(Letters.size()) - 1;
        const std::string name =
            pair < 0 ? std::string(1, Letters[std::size_t(unit - 1)]) : std::string{'a', char('a' + pair)};
        return Truncated(value / std::pow(10, 3 * unit), decimals) + name;
    }
    return Exponential(value, decimals);
}

}    // namespace DoubleExtender
