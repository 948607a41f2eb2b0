#pragma once
#include <string>
#include <string_view>

/// Texts are UTF-8: one to four bytes a character.
namespace Utf8 {

/// Takes one character off the front of a text that is not empty. Broken ones become a replacement character.
char32_t Take(std::string_view& text);
void Append(std::string& text, char32_t character);

}    // namespace Utf8
