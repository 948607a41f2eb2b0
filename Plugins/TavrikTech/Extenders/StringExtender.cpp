/*
 * Splits names into words and changes their case, working on whole characters between Read and
 * Write. ToTitle, ToSnake and ToLabel share Title, which sets spaces between words; the latter two
 * then change its result. ToName and ToLines go their own way and split less.
 */
#include "Plugins/TavrikTech/Extenders/StringExtender.h"

#include <locale.h>
#include <wctype.h>

#include "Engine/Core/Utf8.h"

namespace {

/// The same letters in every country.
locale_t Letters() {
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}

bool IsLower(char32_t c) { return iswlower_l(c, Letters()); }
bool IsUpper(char32_t c) { return iswupper_l(c, Letters()); }
bool IsLetter(char32_t c) { return iswalpha_l(c, Letters()); }
bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsSpace(char32_t c) { return iswspace_l(c, Letters()); }
char32_t Lower(char32_t c) { return towlower_l(c, Letters()); }
char32_t Upper(char32_t c) { return towupper_l(c, Letters()); }

std::u32string Read(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += Utf8::Take(text);
    return characters;
}

// The default of -1 becomes the largest size, so substr keeps everything. The length counts
// characters, not bytes, so a cut never splits one.
std::string Write(std::u32string_view characters, int maxLength = -1) {
    std::string text;
    for (const char32_t c : characters.substr(0, std::size_t(maxLength))) Utf8::Append(text, c);
    return text;
}

// Looks one character back, so `i` must be at least 1.
bool StartsWord(std::u32string_view text, std::size_t i) {
    const char32_t before = text[i - 1], here = text[i];
    const bool endsCapitals = i > 1 && IsUpper(text[i - 2]) && IsUpper(before) && IsLower(here);
    return (IsLower(before) && IsUpper(here)) || endsCapitals || (IsLetter(before) && IsDigit(here)) ||
           (IsDigit(before) && IsLetter(here));
}

std::u32string Title(std::u32string_view text) {
    std::u32string title;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i > 0 && StartsWord(text, i)) title += ' ';
        const bool isFirst = !title.empty() && IsSpace(title.back()) && IsLetter(text[i]);
        // A tab or line break before a word becomes a plain space, which is what ToSnake looks
        // for.
        if (isFirst) title.back() = ' ';
        // An underscore becomes a space, so the letter after it counts as first: "max_health"
        // gives "max Health".
        title += text[i] == '_' ? ' ' : isFirst ? Upper(text[i]) : text[i];
    }
    return title;
}

}    // namespace

namespace StringExtender {

std::string ToName(std::string_view text) {
    std::u32string name = Read(text);
    // Nothing is split here: "maxHealth" becomes "MAXHEALTH".
    for (char32_t& c : name) c = c == ' ' ? '_' : Upper(c);
    return Write(name);
}

std::string ToTitle(std::string_view text, int maxLength) { return Write(Title(Read(text)), maxLength); }

std::string ToSnake(std::string_view text, int maxLength) {
    std::u32string snake = Title(Read(text));
    for (char32_t& c : snake) c = c == ' ' ? '_' : Lower(c);
    return Write(snake, maxLength);
}

std::string ToLabel(std::string_view text, int maxLength) {
    std::u32string label = Title(Read(text));
    for (std::size_t i = 0; i + 1 < label.size(); ++i) {
        // Only a capital before a small letter is lowered, so abbreviations stay: "PlayerHP"
        // becomes "Player HP".
        if (IsLower(label[i + 1])) label[i] = Lower(label[i]);
    }
    // The loop may have lowered the first letter too.
    if (!label.empty()) label[0] = Upper(label[0]);
    return Write(label, maxLength);
}

std::string ToLines(std::string_view text, int maxLength) {
    const auto isBetween = [](char32_t c, char first, char last) {
        return c >= char32_t(first) && c <= char32_t(last);
    };
    std::u32string lines;
    for (const char32_t c : Read(text)) {
        // Looks at the last character written: after an underscore that is already a line break,
        // so "max_Health" gets only one. Digits start no line, so "Wave3Boss" stays whole.
        if (!lines.empty() && isBetween(lines.back(), 'a', 'z') && isBetween(c, 'A', 'Z')) lines += '\n';
        lines += c == '_' ? '\n' : c;
    }
    return Write(lines, maxLength);
}

}    // namespace StringExtender
