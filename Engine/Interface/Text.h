#pragma once
#include <memory>
#include <string>

#include "Engine/Interface/Graphic.h"

class TextLayout;

enum class TextAlign { Left, Center, Right };
ENUM(TextAlign, Left, Center, Right)
enum class TextStand { Top, Middle, Bottom };
ENUM(TextStand, Top, Middle, Bottom)

/// Words on the interface, in the game's one typeface. Tags change how some of them look:
///
///     <color=#RRGGBBAA> <color=red> <size=64> <size=80%> <b> <shake> <br>
///
/// They may overlap, and stay open to the end. What is no tag shows as it is written.
class Text : public Graphic {
public:
    Text();
    ~Text() override;

    /// As written, tags included.
    const std::string& Written() const { return text; }
    void SetText(std::string value);
    /// The height of a line before line spacing, in units.
    float Size() const { return size; }
    void SetSize(float value);

    /// Without the tags; spaces count, line breaks don't.
    int LetterCount() const;
    /// What it takes inside this width, if it may wrap.
    Vector2 PreferredSize(float width = Math::Infinity) const;
    /// How much of it shows, counted in letters; the latest ones are still growing. Infinity is all.
    void SetReveal(float letters) { _revealed = letters; }

    void Paint(Painter& painter) override;
    Extent Wish(int axis) const override;

    FIELDS(Graphic, text, size, minSize, align, stand, wraps, lineSpacing, outline, outlineColor, shadow, shadowColor)
    OPERATIONS(SetText, SetSize)

protected:
    void OnFieldsSet() override;

private:
    /// Broken into lines for this width; made anew only after a change.
    const TextLayout& LaidOut(float width) const;
    /// Shrunk to fit its rectangle, if it may shrink.
    const TextLayout& Fitted() const;

    std::string text;
    float size = 46;
    float minSize = 0;    // shrinks down to this to fit its rectangle; 0 keeps its size
    TextAlign align = TextAlign::Center;
    TextStand stand = TextStand::Middle;
    bool wraps = true;
    float lineSpacing = 1.2f;    // in sizes
    float outline = 0;           // how thick, at most an eighth of the size
    ::Color outlineColor{0x2E / 255.0f, 0x2A / 255.0f, 0x3F / 255.0f, 1};
    float shadow = 0;            // how far below the words
    ::Color shadowColor{0x2E / 255.0f, 0x2A / 255.0f, 0x3F / 255.0f, 0.55f};

    mutable std::unique_ptr<TextLayout> _layout;
    float _revealed = Math::Infinity;
};
