/*
 * Paints tagged words into their rectangle and tells layouts how much room they wish for.
 * Measuring and painting share one cached TextLayout, which is replaced when another width or
 * scale is asked for, so a reference to it holds only until then. The cache compares the format
 * but not the words, so whatever changes them has to call Changed(). Painting first finds the
 * scale that fits, then draws shadow, outline and face from the same layout.
 */
#include "Engine/Interface/Text.h"

#include <algorithm>
#include <cmath>

#include "Engine/Interface/Font.h"
#include "Engine/Interface/Painter.h"
#include "Engine/Interface/TextLayout.h"
#include "Engine/Time/Time.h"

COMPONENT(Text)

namespace {

constexpr float GrowingLetters = 4;    // how many of the latest ones have not reached their full size
constexpr float SmallestGrowth = 0.5f;
constexpr float ShakeReach = 0.035f;     // in sizes
constexpr float FarthestEdge = 0.11f;    // in sizes: a field ends a little further out
constexpr float ShrinkStep = 0.95f;

Vector2 ShakeAt(std::size_t letter, double time) {
    const double own = double(letter) * 2.1;
    return {std::sin(time * 41 + own), std::sin(time * 53 + own * 1.7)};
}

}    // namespace

// Both stand here because the header only declares TextLayout, and the unique_ptr needs the whole
// type to delete it.
Text::Text() = default;
Text::~Text() = default;

void Text::OnFieldsSet() {
    Graphic::OnFieldsSet();
    Changed();
}

void Text::SetText(std::string value) {
    if (value == text) return;
    text = std::move(value);
    Changed();
}

void Text::SetSize(float value) {
    size = value;
    Changed();
}

void Text::Changed() {
    _layout = nullptr;
    _naturalWidth = -1;
    _fittedRoom = Vector2(-1);
}

const TextLayout& Text::LaidOut(float width, float scale) const {
    const TextLayout::Format format{size, lineSpacing, scale, wraps ? width : Math::Infinity};
    if (!_layout || _layout->Made() != format) _layout = std::make_unique<TextLayout>(text, Font::Main(), format);
    return *_layout;
}

float Text::FittingScale() const {
    const Vector2 room = Area().Size();
    if (minSize <= 0 || room == _fittedRoom) return _fittedScale;
    _fittedRoom = room;
    const float least = std::min(minSize / size, 1.0f);
    // Each try is 5% smaller, and the least scale is taken untested. With size 46 and minSize 40
    // the scales are 1, 0.95, 0.9025 and at last 0.87.
    for (_fittedScale = 1; _fittedScale > least; _fittedScale = std::max(_fittedScale * ShrinkStep, least)) {
        const TextLayout& layout = LaidOut(room.x, _fittedScale);
        const Vector2 taken = layout.Size();
        if (!layout.CutsWords() && taken.x <= room.x + 1 && taken.y <= room.y + 1) break;
    }
    return _fittedScale;
}

// Width and scale do not change the number of letters, so whatever layout is at hand will do.
int Text::LetterCount() const { return int((_layout ? *_layout : LaidOut()).Letters().size()); }

Vector2 Text::PreferredSize(float width) const { return LaidOut(width).Size(); }

float Text::NaturalWidth() const {
    const float whole = PreferredSize().x;
    if (widest <= 0 || whole <= widest) return whole;
    // As narrow as it can be without another line.
    const auto lines = [&](float width) { return LaidOut(width).Lines().size(); };
    const std::size_t least = lines(widest);
    float tooNarrow = 0, enough = widest;
    // The width in enough never needs more than the least lines. From a widest of 400 at size 46,
    // six halvings bring the gap to 6.25, below the limit of 11.5.
    while (enough - tooNarrow > size / 4) {
        const float width = (tooNarrow + enough) / 2;
        (lines(width) > least ? tooNarrow : enough) = width;
    }
    return enough;
}

Extent Text::Wish(int axis) const {
    // The height depends on the width that the rectangle has now, so that must be settled first.
    if (axis == 1) return {.preferred = PreferredSize(Area().Width()).y};
    if (_naturalWidth < 0) _naturalWidth = NaturalWidth();    // layouts ask for it in every frame
    return {.preferred = _naturalWidth};
}

void Text::Paint(Painter& painter) {
    const ::Area room = Area().Local();
    const TextLayout& layout = LaidOut(room.Size().x, FittingScale());
    const Vector2 spare = room.Size() - layout.Size();
    // A row of 1 moves the words down by half of the spare height, a row of 2 by all of it.
    const Vector2 upperLeft(room.min.x, room.max.y - spare.y * float(int(align) / 3) / 2);

    // All of a lower layer comes before the next one, so that no letter covers its neighbour.
    const ::Color shown = ShownColor();
    if (shadow != 0) PaintLayer(painter, layout, upperLeft - Vector2(0, shadow), outline, Tinted(shadowColor), false);
    if (outline > 0) PaintLayer(painter, layout, upperLeft, outline, Tinted(outlineColor), false);
    PaintLayer(painter, layout, upperLeft, 0, shown, true);
}

void Text::PaintLayer(Painter& painter, const TextLayout& layout, Vector2 upperLeft, float edge, const ::Color& plain,
                      bool isFace) const {
    Font& font = Font::Main();
    const double now = Time::Now();
    for (const TextLayout::Line& line : layout.Lines()) {
        const Vector2 start =
            upperLeft + Vector2((Area().Width() - line.width) * float(int(align) % 3) / 2, -line.base);
        for (std::size_t i = line.first; i < line.end; ++i) {
            const TextLayout::Letter& letter = layout.Letters()[i];
            // With 10 letters revealed, letter 6 has grown wholly, letter 9 by 0.25 and letter 10
            // not at all. The last letter is therefore full only at three more than the letter
            // count.
            const float grown = std::clamp((_revealed - float(i)) / GrowingLetters, 0.0f, 1.0f);
            if (grown == 0 || letter.character == '\n') continue;
            const Font::Shape& shape = font.ShapeOf(letter.character);
            if (!shape.field) continue;

            const float thicker = letter.isBold ? TextLayout::Boldness * letter.size : 0;
            // The layout leaves room for the bolder stroke on both sides; this is the left one.
            Vector2 pen = start + Vector2(letter.x + thicker, 0);
            if (letter.isShaking) pen += ShakeAt(i, now) * ShakeReach * letter.size;
            const float scale = letter.size * Math::Lerp(SmallestGrowth, 1, grown);
            pen += shape.place.Center() * (letter.size - scale);    // grows from its middle

            ::Color color = plain;
            if (isFace && letter.color) color = Tinted(*letter.color);
            color.a *= grown;
            // The edge is in units and does not shrink with the letter, hence the cap: at size 23
            // an outline of 5 becomes 2.53.
            const float outwards = std::min(edge + thicker, FarthestEdge * letter.size);
            painter.Letter(shape.field, {pen + shape.place.min * scale, pen + shape.place.max * scale}, shape.uv, color,
                           outwards / (Font::Reach * letter.size));
        }
    }
}

::Color Text::Tinted(const ::Color& own) const {
    return {own.r * Tint().r, own.g * Tint().g, own.b * Tint().b, own.a * ShownColor().a};
}
