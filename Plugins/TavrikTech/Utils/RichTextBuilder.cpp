/*
 * Fills in the placeholders of a format and appends the outcome to the builder's text.
 * AppendFormat goes through the format letter by letter and gives what stands between braces to
 * Fill, which splits it into index, width and pattern and lets Write turn a number into text. What
 * does not fit ends in Refuse; whatever was appended before that stays in the text.
 */
#include "Plugins/TavrikTech/Utils/RichTextBuilder.h"

#include <stdexcept>

namespace {

[[noreturn]] void Refuse(std::string_view placeholder) {
    throw std::invalid_argument("a text cannot be filled in at {" + std::string(placeholder) + "}");
}

/// Takes the part before the separator off the front, and the separator.
std::string_view TakeUntil(std::string_view& text, char separator) {
    // Without a separator the whole text is the part, and nothing is left over.
    const std::string_view part = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

std::string Write(double number, std::string_view pattern) {
    const char kind = pattern[0];
    if (kind == '0') {
        // The zeros after the point give the decimals: in "0.00k" end is 4 and point is 1, which
        // leaves 2, and "k" is put behind. In "0" point falls on the only digit, which leaves
        // none.
        const std::size_t end = std::min(pattern.find_first_not_of("0."), pattern.size());
        const std::size_t point = std::min(pattern.find('.'), end - 1);
        return Numbers::ToText(number, int(end - 1 - point)) + std::string(pattern.substr(end));
    }
    const auto digits = Numbers::ToWhole(pattern.size() > 1 ? pattern.substr(1) : kind == 'N' ? "2" : "0");
    // The limit of 99 digits also keeps the output for X within the buffer below.
    if (!digits || *digits < 0 || *digits > 99 || (kind != 'N' && kind != 'X')) Refuse(pattern);
    if (kind == 'N') return Numbers::Grouped(Numbers::ToText(number, int(*digits)));
    char text[128];
    std::snprintf(text, sizeof text, "%0*X", int(*digits), unsigned(Numbers::ToInt(number)));
    return text;
}

std::string Fill(std::string_view placeholder, std::initializer_list<RichTextBuilder::Content> args) {
    // TakeUntil shortens what it reads from: of "0,-6:N2" the pattern keeps "N2", then the width
    // keeps "-6", and the index is 0.
    std::string_view pattern = placeholder, width = TakeUntil(pattern, ':');
    const auto index = Numbers::ToWhole(TakeUntil(width, ','));
    const auto letters = Numbers::ToWhole(width.empty() ? "0" : width);
    if (!index || *index < 0 || *index >= std::int64_t(args.size()) || !letters || std::abs(*letters) > 999) {
        Refuse(placeholder);
    }
    const RichTextBuilder::Content& content = args.begin()[*index];
    std::string text = content.number && !pattern.empty() ? Write(*content.number, pattern) : content.text;
    const std::size_t wanted = std::size_t(std::abs(*letters));
    // With 6 letters "Wood" gets two blanks in front, with -6 two behind. Longer texts are not
    // cut.
    if (text.size() < wanted) text.insert(*letters > 0 ? 0 : text.size(), wanted - text.size(), ' ');
    return text;
}

}    // namespace

RichTextBuilder& RichTextBuilder::AppendFormat(std::string_view format, std::initializer_list<Content> args) {
    while (!format.empty()) {
        const char c = format[0];
        // A doubled brace is written once and both are taken off. For other letters this makes no
        // difference.
        const bool isDoubled = format.size() > 1 && format[1] == c;
        format.remove_prefix(1);
        if ((c != '{' && c != '}') || isDoubled) {
            *_content += c;
            if (c == '{' || c == '}') format.remove_prefix(1);
        } else if (c == '{' && format.find('}') != format.npos) {
            *_content += Fill(TakeUntil(format, '}'), args);
        } else {
            Refuse(format);
        }
    }
    return *this;
}
