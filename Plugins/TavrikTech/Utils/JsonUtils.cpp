/*
 * Lays out JSON in one pass over its letters, without parsing it: all it tracks is whether it is
 * inside a string and how deep the brackets are. Strings are copied untouched, and blanks outside
 * them are dropped.
 */
#include "Plugins/TavrikTech/Utils/JsonUtils.h"

#include <stdexcept>

namespace JsonUtils {

std::string Format(std::string_view json) {
    std::string text;
    int indentation = 0;
    bool isInString = false, isEscaped = false;
    const auto breakLine = [&] { text += "\n" + std::string(std::size_t(3 * indentation), ' '); };

    for (std::size_t i = 0; i < json.size(); ++i) {
        const char c = json[i];
        if (isInString) {
            text += c;
            // This must come before isEscaped changes, as it needs to know whether the previous
            // letter escapes this one. In "a\\" the second backslash is itself escaped, so the
            // quote after it ends the string.
            isInString = c != '"' || isEscaped;
            isEscaped = c == '\\' && !isEscaped;
            continue;
        }
        switch (c) {
            case '"':
                isInString = true;
                text += c;
                break;
            case ':': text += ": "; break;
            case ',':
                text += c;
                breakLine();
                break;
            case ' ':
            case '\t':
            case '\r':
            case '\n': break;
            case '{':
            case '[':
                text += c;
                // In ASCII both closing brackets lie two places after their opening ones.
                if (i + 1 < json.size() && json[i + 1] == c + 2) {    // an empty pair stays together
                    text += json[++i];
                } else {
                    ++indentation;
                    breakLine();
                }
                break;
            case '}':
            case ']':
                // Checked before breakLine, which would turn a negative depth into a huge number
                // of blanks.
                if (--indentation < 0) throw std::out_of_range("there is a bracket too many");
                breakLine();
                text += c;
                break;
            default: text += c;
        }
    }
    return text;
}

}    // namespace JsonUtils
