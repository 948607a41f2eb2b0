#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"

class Font;

/// Tagged words, broken into lines and measured. Lengths are in units, heights go down from the top.
class TextLayout {
public:
    struct Letter {
        char32_t character;    // written line breaks are letters, too
        float size;
        float x = 0, end = 0;    // from the start of its line
        std::optional<Color> color{};
        bool isBold = false, isShaking = false;
    };
    struct Line {
        std::size_t first, end;
        float width;
        float base;    // where the letters stand
    };
    struct Format {
        float size, lineSpacing;
        float scale = 1;                 // also of the sizes in tags
        float width = Math::Infinity;    // longer lines are broken
        bool operator==(const Format&) const = default;
    };
    /// What <b> adds to every side of a stroke, in ems.
    static constexpr float Boldness = 0.018f;

    TextLayout(std::string_view text, Font& font, const Format& format);

    /// What it was made for.
    const Format& Made() const { return _format; }
    const std::vector<Letter>& Letters() const { return _letters; }
    const std::vector<Line>& Lines() const { return _lines; }
    Vector2 Size() const { return _size; }
    /// A word was longer than a line.
    bool CutsWords() const { return _cutsWords; }

private:
    void Break(Font& font);
    void EndLine(std::size_t first, std::size_t end);

    Format _format;
    std::vector<Letter> _letters;
    std::vector<Line> _lines;
    Vector2 _size{0};
    bool _cutsWords = false;
};
