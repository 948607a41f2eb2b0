/*
 * Turns a call's name and arguments into one line of text, with an overload of Of for each kind of
 * argument.
 */
#pragma once
#include <sstream>
#include <utility>

#include "Engine/Core/Numbers.h"

/// How the log shows what would go to a service: "CardUpgraded(CARD.Axe, 2)".
namespace CallText {

inline const std::string& Of(const std::string& text) { return text; }
inline std::string Of(double number) { return Numbers::ToText(number); }
inline std::string Of(float number) { return Numbers::ToText(number); }
inline std::string Of(int number) { return Numbers::ToText(std::int64_t(number)); }
inline std::string Of(bool flag) { return flag ? "True" : "False"; }

// Text must come as std::string: a bare literal would turn into a bool and print True.
template <class... Arguments>
std::string Make(const char* name, const Arguments&... arguments) {
    std::ostringstream text;
    text << name << "(";
    // Empty before the first argument, a comma from then on. Without arguments nothing reads it.
    [[maybe_unused]] const char* separator = "";
    ((text << std::exchange(separator, ", ") << Of(arguments)), ...);
    text << ")";
    return text.str();
}

}    // namespace CallText
