#include "Plugins/TavrikTech/Extenders/StringExtender.h"

#include <algorithm>

namespace {

bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool IsLetter(char c) { return IsLower(c) || IsUpper(c); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
char Lower(char c) { return IsUpper(c) ? char(c + 'a' - 'A') : c; }
char Upper(char c) { return IsLower(c) ? char(c - 'a' + 'A') : c; }

std::string Cut(std::string text, int maxLength) {
    if (maxLength >= 0 && text.size() > std::size_t(maxLength)) text.resize(std::size_t(maxLength));
    return text;
}

bool StartsWord(std::string_view text, std::size_t i) {
    const char before = text[i - 1], here = text[i];
    const bool endsCapitals = i > 1 && IsUpper(text[i - 2]) && IsUpper(before) && IsLower(here);
    return (IsLower(before) && IsUpper(here)) || endsCapitals || (IsLetter(before) && IsDigit(here)) ||
           (IsDigit(before) && IsLetter(here));
}

}    // namespace

namespace StringExtender {

std::string ToName(std::string_view text) {
    std::string name(text);
    for (char& c : name) c = c == ' ' ? '_' : Upper(c);
    return name;
}

std::string ToTitle(std::string_view text, int maxLength) {
    std::string title;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i > 0 && StartsWord(text, i)) title += ' ';
        const bool isFirst = !title.empty() && IsSpace(title.back()) && IsLetter(text[i]);
        if (isFirst) title.back() = ' ';
        title += text[i] == '_' ? ' ' : isFirst ? Upper(text[i]) : text[i];
    }
    return Cut(title, maxLength);
}

std::string ToSnake(std::string_view text, int maxLength) {
    std::string snake = ToTitle(text);
    for (char& c : snake) c = c == ' ' ? '_' : Lower(c);
    return Cut(snake, maxLength);
}

std::string ToLabel(std::string_view text, int maxLength) {
    std::string label = ToTitle(text);
    for (std::size_t i = 0; i + 1 < label.size(); ++i) {
        if (IsLower(label[i + 1])) label[i] = Lower(label[i]);
    }
    if (!label.empty()) label[0] = Upper(label[0]);
    return Cut(label, maxLength);
}

std::string ToLines(std::string_view text, int maxLength) {
    std::string lines;
    for (const char c : text) {
        if (!lines.empty() && IsLower(lines.back()) && IsUpper(c)) lines += '\n';
        lines += c == '_' ? '\n' : c;
    }
    return Cut(lines, maxLength);
}

}    // namespace StringExtender
