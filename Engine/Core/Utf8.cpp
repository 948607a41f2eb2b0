/*
 * Reads and writes single characters of UTF-8 text, whose first byte tells the length and whose
 * further bytes carry six bits each.
 */
#include "Engine/Core/Utf8.h"

namespace Utf8 {

char32_t Take(std::string_view& text) {
    const auto first = (unsigned char)(text[0]);
    // The leading bits give the length; 0 marks a byte that cannot start a character.
    const int length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    bool isWhole = length > 0 && std::size_t(length) <= text.size();
    for (int i = 1; isWhole && i < length; ++i) {
        const auto next = (unsigned char)(text[std::size_t(i)]);
        isWhole = next >> 6 == 2;
        character = character << 6 | (next & 0x3F);
    }
    // A broken character costs one byte only, so reading resumes at the very next one.
    text.remove_prefix(isWhole ? std::size_t(length) : 1);
    return isWhole ? character : U'\uFFFD';
}

void Append(std::string& text, char32_t character) {
    const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    static constexpr int Marks[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC needs two more bytes: 0xE0 | 2 gives E2, then 82 and AC follow.
    text += char(Marks[more] | int(character >> (6 * more)));
    for (int i = more - 1; i >= 0; --i) text += char(0x80 | (int(character >> (6 * i)) & 0x3F));
}

}    // namespace Utf8
