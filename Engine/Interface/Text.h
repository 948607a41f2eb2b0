#pragma once
#include <memory>
#include <string>

#include "Engine/Interface/Layout.h"

class TextLayout;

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

    /// Without the tags; spaces and line breaks count.
    int LetterCount() const;
    /// What it takes inside this width, if it may wrap.
    Vector2 PreferredSize(float width = Math::Infinity) const;
    /// How much of it shows, counted in letters; the latest ones are still growing. Infinity is all.
    void SetReveal(float letters) { _revealed = letters; }

    void Paint(Painter& painter) override;
    Extent Wish(int axis) const override;

    FIELDS(Graphic, text, size, minSize, align, wraps, widest, lineSpacing, outline, outlineColor, shadow, shadowColor)
    OPERATIONS(SetText, SetSize)

protected:
    void OnFieldsSet() override;

private:
    void Changed();
    /// Broken into lines; made anew only after a change.
    const TextLayout& LaidOut(float width = Math::Infinity, float scale = 1) const;
    /// Of the lines that it would like to have.
    float NaturalWidth() const;
    /// How far it shrinks to fit its rectangle, if it may.
    float FittingScale() const;
    /// A colour of its own, which fades and tints with everything.
    ::Color Tinted(const ::Color& own) const;
    void PaintLayer(Painter& painter, const TextLayout& layout, Vector2 upperLeft, float edge, const ::Color& plain,
                    bool isFace) const;

    std::string text;
    float size = 46;
    float minSize = 0;    // shrinks down to this to fit its rectangle; 0 keeps its size
    Alignment align = Alignment::Middle;
    bool wraps = true;
    float widest = 0;     // what needs more wishes for lines of about the same length; 0: for a single one
    float lineSpacing = 1.2f;    // in sizes
    float outline = 0;           // how thick, at most an eighth of the size
    ::Color outlineColor{0x2E / 255.0f, 0x2A / 255.0f, 0x3F / 255.0f, 1};
    float shadow = 0;    // how far below the words
    ::Color shadowColor{0x2E / 255.0f, 0x2A / 255.0f, 0x3F / 255.0f, 0.55f};

    mutable std::unique_ptr<TextLayout> _layout;
    mutable float _naturalWidth = -1;    // in one line, if known
    mutable Vector2 _fittedRoom{-1};
    mutable float _fittedScale = 1;
    float _revealed = Math::Infinity;
};
