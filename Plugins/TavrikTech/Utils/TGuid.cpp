/*
 * Turns the text of a GUID into two numbers of 64 bits, so that different spellings of one
 * identity compare equal as keys.
 */
#include "Plugins/TavrikTech/Utils/TGuid.h"

COMPONENT(TGuidComponent)

TGuid::Value TGuid::Guid() const {
    std::string_view text = _value;
    if (text.size() > 2 &&
        ((text.front() == '{' && text.back() == '}') || (text.front() == '(' && text.back() == ')'))) {
        text = text.substr(1, text.size() - 2);
    }
    // There are 32 digits, and 36 letters with the four hyphens.
    const bool isHyphenated = text.size() == 36;
    if (!isHyphenated && text.size() != 32) return {};

    Value value{};
    int digits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (isHyphenated && (i == 8 || i == 13 || i == 18 || i == 23)) {
            if (text[i] != '-') return {};
            continue;
        }
        static constexpr std::string_view Digits = "0123456789abcdef";
        const std::size_t digit = Digits.find(char(std::tolower(static_cast<unsigned char>(text[i]))));
        if (digit == Digits.npos) return {};
        // Digits 0 to 15 fill the first half, the others the second. Each moves the earlier ones
        // up: "1a" gives 1 * 16 + 10 = 26.
        std::uint64_t& half = value[std::size_t(digits++ / 16)];
        half = half * 16 + digit;
    }
    return value;
}
