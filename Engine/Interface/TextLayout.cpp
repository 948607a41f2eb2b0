/*
 * Turns tagged words into letters with sizes and styles, then sets these into lines. Reading keeps
 * a stack or a counter for each kind of tag, so that tags may overlap; the scale is applied
 * afterwards, to sizes from tags as well. Breaking walks along the letters, goes back to the last
 * allowed break when a line is full, and adds each finished line to the total size.
 */
#include "Engine/Interface/TextLayout.h"

#include <algorithm>

#include "Engine/Core/Numbers.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Interface/Font.h"

namespace {

constexpr float Tolerance = 0.01f;    // a text fits the width that it was measured to need
constexpr std::u32string_view NeverFirst = U".,!?;:)%…’”、。，！？；：）》";
constexpr std::u32string_view NeverLast = U"(“‘（《";

/// The open tags.
struct Style {
    // The lowest entry is the text's own look and is never closed, so back() has a value;
    // ReadLetters puts in the lowest size.
    std::vector<std::optional<Color>> colors{{}};
    std::vector<float> sizes;
    int bold = 0, shaking = 0;
};

/// "64" units, "80%" of the text's own size or "1.5em"; the size stays as it is if the value makes no sense.
float ReadSize(std::string_view value, const Style& style) {
    const auto relative = [&](std::string_view unit, float factor) -> std::optional<float> {
        if (!value.ends_with(unit)) return {};
        const auto number = Numbers::ToNumber(value.substr(0, value.size() - unit.size()));
        return number ? std::optional(float(*number) * factor) : std::nullopt;
    };
    const float own = style.sizes.front();
    // Shares are of the text's own size, not of the enclosing tag's: at 46, "80%" is 36.8 and
    // "1.5em" is 69.
    for (const auto& size : {relative("%", own / 100), relative("em", own), relative("", 1)}) {
        if (size && *size > 0 && *size < 10'000) return *size;
    }
    return style.sizes.back();
}

template <class T>
void Close(std::vector<T>& open) {
    if (open.size() > 1) open.pop_back();
}

/// False if this is no tag.
bool Apply(std::string_view tag, Style& style) {
    const bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    const std::size_t equals = std::min(tag.find('='), tag.size());
    const std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
    if (name == "color" || name.starts_with('#')) {
        if (closes) {
            Close(style.colors);
        } else {
            const auto color = Color::FromText(name == "color" ? value : name);
            // An unreadable colour repeats the current one, so that its closing tag still takes
            // off its own entry.
            style.colors.push_back(color ? color : style.colors.back());
        }
    } else if (name == "size") {
        if (closes) {
            Close(style.sizes);
        } else {
            style.sizes.push_back(ReadSize(value, style));
        }
    } else if (name == "b" || name == "shake") {
        int& open = name == "b" ? style.bold : style.shaking;
        open = std::max(0, open + (closes ? -1 : 1));
    } else {
        return false;
    }
    return true;
}

bool IsBlank(char32_t character) { return character == ' '; }

/// Chinese breaks between any two characters, other writing only at spaces.
bool MayBreakBetween(char32_t last, char32_t next) {
    constexpr char32_t FirstChinese = 0x2E80;
    // A break after a blank waits for the next character that is not one, so the blanks stay on
    // the line above.
    if (IsBlank(last)) return !IsBlank(next);
    return (last >= FirstChinese || next >= FirstChinese) && !IsBlank(next) &&
           NeverFirst.find(next) == NeverFirst.npos && NeverLast.find(last) == NeverLast.npos;
}

std::vector<TextLayout::Letter> ReadLetters(std::string_view text, float size) {
    std::vector<TextLayout::Letter> letters;
    letters.reserve(text.size());
    Style style;
    style.sizes.push_back(size);
    const auto add = [&](char32_t character) {
        letters.push_back({.character = character, .size = style.sizes.back(), .color = style.colors.back(),
                           .isBold = style.bold > 0, .isShaking = style.shaking > 0});
    };
    while (!text.empty()) {
        if (text[0] == '<') {
            const std::size_t end = text.find('>');
            const std::string_view tag = end == text.npos ? "" : text.substr(1, end - 1);
            const bool isBreak = tag == "br";
            if (isBreak) add('\n');
            // If Apply refuses, only the '<' becomes a letter, and a tag further on is still
            // found.
            if (isBreak || Apply(tag, style)) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        const char32_t character = Utf8::Take(text);
        if (character != '\r') add(character);
    }
    return letters;
}

}    // namespace

TextLayout::TextLayout(std::string_view text, Font& font, const Format& format)
    : _format(format), _letters(ReadLetters(text, format.size)) {
    for (Letter& letter : _letters) letter.size *= format.scale;
    Break(font);
}

void TextLayout::Break(Font& font) {
    const float width = _format.width + Tolerance;
    // mayBreak is the latest index at which a new line may start; while it is not beyond first,
    // there is none.
    std::size_t first = 0, mayBreak = 0;
    float x = 0;
    for (std::size_t i = 0; i < _letters.size(); ++i) {
        Letter& letter = _letters[i];
        if (letter.character == '\n') {
            letter.x = x;
            EndLine(first, i);
            first = mayBreak = i + 1;
            x = 0;
            continue;
        }
        if (i > first) {
            const Letter& last = _letters[i - 1];
            if (MayBreakBetween(last.character, letter.character)) mayBreak = i;
            if (last.size == letter.size) x += font.Kerning(last.character, letter.character) * letter.size;
        }
        const bool isLeadingBlank = x == 0 && IsBlank(letter.character);
        const float advance =
            isLeadingBlank ? 0 : (font.Advance(letter.character) + (letter.isBold ? 2 * Boldness : 0)) * letter.size;
        // A blank may hang over the edge, and the first letter of a line stays even if it is too
        // wide, so each line takes at least one and the loop gets on.
        if (x + advance > width && i > first && !IsBlank(letter.character)) {
            const bool cutsWord = mayBreak <= first;
            _cutsWords |= cutsWord;
            const std::size_t next = cutsWord ? i : mayBreak;
            EndLine(first, next);
            first = mayBreak = next;
            x = 0;
            // The letters from next on are measured again for the new line. If d overflows in "ab
            // cd", next is 3, and c starts at 0.
            i = next - 1;
            continue;
        }
        letter.x = x;
        x += advance;
        letter.end = x;
    }
    // This also runs for empty text and after a final line break, so there is at least one line.
    EndLine(first, _letters.size());
}

void TextLayout::EndLine(std::size_t first, std::size_t end) {
    std::size_t last = end;
    while (last > first && IsBlank(_letters[last - 1].character)) --last;
    // An empty line takes its height from the line break that ends it, or else from the last
    // letter.
    float size = first < _letters.size() ? _letters[first].size
                 : _letters.empty()      ? _format.size * _format.scale
                                         : _letters.back().size;
    for (std::size_t i = first; i < last; ++i) size = std::max(size, _letters[i].size);

    const float height = size * _format.lineSpacing;
    const float spare = height - size * (Font::Ascent + Font::Descent);
    const float width = last > first ? _letters[last - 1].end : 0;
    // The spare height is shared equally above and below the letters; at size 50 with a spacing of
    // 1.2 the line is 60 high. _size.y is still the top of this line here, so it may grow only
    // afterwards.
    _lines.push_back({first, end, width, _size.y + spare / 2 + size * Font::Ascent});
    _size = {std::max(_size.x, width), _size.y + height};
}
