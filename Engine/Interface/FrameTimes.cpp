/*
 * Paints lines of text on a dark box in the upper left corner of the screen. Each Show lays the
 * text out anew and builds a fresh PaintList for _layer, while empty text takes the list away.
 */
#include "Engine/Interface/FrameTimes.h"

#include "Engine/Interface/Font.h"
#include "Engine/Interface/Painter.h"
#include "Engine/Interface/TextLayout.h"
#include "Engine/System/Screen.h"

FrameTimes::FrameTimes() {
    _layer.layer = -1;
    _layer.order = 1'000'000;
}

void FrameTimes::Show(std::string_view text) {
    if (text.empty()) {
        _layer.list = nullptr;
        return;
    }
    // Follows the screen: 21.6 pixels at a height of 1080.
    const float size = float(Screen::Height()) / 50;
    const TextLayout layout(text, Font::Main(), {size, 1.2f});
    const Vector2 corner(size / 2, float(Screen::Height()) - size / 2);

    auto list = std::make_shared<PaintList>();
    Painter painter(*list, Matrix4(1));
    const Color ink{0.18f, 0.16f, 0.25f, 0.75f};
    // Half a letter size of padding on each side.
    const Vector2 room = layout.Size() + size;
    painter.Box({corner - Vector2(0, room.y), corner + Vector2(room.x, 0)}, size / 2, ink, ink);
    for (const TextLayout::Line& line : layout.Lines()) {
        const Vector2 start = corner + Vector2(size / 2, -size / 2 - line.base);
        for (std::size_t i = line.first; i < line.end; ++i) {
            const TextLayout::Letter& letter = layout.Letters()[i];
            const Font::Shape& shape = Font::Main().ShapeOf(letter.character);
            const Vector2 pen = start + Vector2(letter.x, 0);
            // Spaces have no field. Skipping them shifts nothing, as each pen position comes from
            // the layout.
            if (shape.field) {
                painter.Letter(shape.field, {pen + shape.place.min * size, pen + shape.place.max * size}, shape.uv,
                               Color());
            }
        }
    }
    _layer.list = std::move(list);
}
