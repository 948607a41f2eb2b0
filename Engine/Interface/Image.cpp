/*
 * Paints an image as a sprite, else as a skin, else as a plain box. Paint chooses, and cuts a
 * filled skin or box beforehand, while PaintSprite cuts the picture together with its texture
 * coordinates. PaintSkin asks a Control on the same object for the skin, the press and the sink,
 * then stacks boxes from the shadow up to the face.
 */
#include "Engine/Interface/Image.h"

#include <algorithm>

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Painter.h"
#include "Engine/Interface/Skin.h"
#include "Engine/Scene/Content.h"

COMPONENT(Image)
COMPONENT(Mask, {.needs = {&Rect::Class()}})

namespace {

constexpr float PressedShade = 0.94f, PressedDrop = 1.0f / 3;

Color Times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
Color Faded(const Color& color, float alpha) { return color.WithAlpha(color.a * alpha); }
Color Shaded(const Color& color, float shade) { return {color.r * shade, color.g * shade, color.b * shade, color.a}; }
Area Moved(const Area& area, float up) { return {area.min + Vector2(0, up), area.max + Vector2(0, up)}; }

int Axis(FillFrom from) { return from == FillFrom::Left || from == FillFrom::Right ? 0 : 1; }

/// The part that a filled image shows.
Area Filled(const Area& area, FillFrom from, float amount) {
    Area part = area;
    const int axis = Axis(from);
    // The named side stays: 200 wide at 0.25 cuts 150, so Left keeps the leftmost 50.
    const float cut = area.Size()[axis] * (1 - amount);
    if (from == FillFrom::Left || from == FillFrom::Bottom) {
        part.max[axis] -= cut;
    } else {
        part.min[axis] += cut;
    }
    return part;
}

/// The beginning of a bar with round ends, too short to be round itself. It lies inside the end.
Area InRoundEnd(Area part, int axis, float radius) {
    const int across = 1 - axis;
    const Vector2 size = part.Size();
    // With radius 10, a bar 20 high and 8 long loses 10 - 4 = 6 above and below. That leaves 8 by
    // 8, which can be a circle. From a length of 20 on, nothing is cut.
    const float cut = std::max(std::min(radius, size[across] / 2) - size[axis] / 2, 0.0f);
    part.min[across] += cut;
    part.max[across] -= cut;
    return part;
}

/// The texture's coordinates of a part of a sprite; `place` and `part` are where they are painted.
Area TexturePart(const Area& uv, const Area& place, const Area& part) {
    const Vector2 from = (part.min - place.min) / place.Size(), to = (part.max - place.min) / place.Size();
    const Vector2 size = uv.Size();    // uv goes down, places go up
    // The lower half of a place runs from 0 to 0.5 upwards, which is 0.5 to 1 of the sprite
    // downwards; hence 1 - to.y comes first.
    return {{uv.min.x + size.x * from.x, uv.min.y + size.y * (1 - to.y)},
            {uv.min.x + size.x * to.x, uv.min.y + size.y * (1 - from.y)}};
}

}    // namespace

void Image::SetSprite(const Ref<::Sprite>& value) { sprite = value; }
// The comparison is false for NaN, which therefore becomes 0 as well.
void Image::SetFillAmount(float amount) { fillAmount = amount > 0 ? std::min(amount, 1.0f) : 0; }

const std::shared_ptr<::Material>& Image::Material() {
    if (!_ownMaterial) {
        // Copied on the first call and kept, so changes made through it stay with this image.
        // Until then Paint uses the shared material.
        _ownMaterial = ::Material::Copy(material ? *material : Content::Load<::Material>("Materials/Sprite"));
    }
    return _ownMaterial;
}

Extent Image::Wish(int axis) const {
    if (!sprite) return {};
    const Vector4 area = sprite->Area();
    return {.preferred = axis == 0 ? area.z : area.w};
}

void Image::Paint(Painter& painter) {
    if (ShownColor().a <= 0) return;
    ::Area place = Area().Local();
    painter.SetMaterial(_ownMaterial ? _ownMaterial.get() : material.Get());
    if (sprite) return PaintSprite(painter, place);
    if (keepsShape) return;    // its picture is still to come
    if (kind == ImageKind::Filled) {
        // An empty area would not stop PaintSkin, whose edge and shadow can grow beyond it.
        if (fillAmount == 0) return;
        place = Filled(place, fillFrom, fillAmount);
        if (skin) place = InRoundEnd(place, Axis(fillFrom), skin->radius);
    }
    if (skin) return PaintSkin(painter, place);
    painter.Box(place, 0, ShownColor(), ShownColor());
}

bool Image::TurnsPale() const { return !sprite && skin && skin->unavailable; }

bool Image::LiesOnUnusable() const {
    if (!TurnsPale()) return false;
    const Ref<Control> control = GetInParents<Control>();
    return control && !control->IsUsable();
}

void Image::PaintSkin(Painter& painter, const ::Area& place) const {
    const Ref<Control> control = Get<Control>();
    // A control beside the image chooses the skin itself, as toggles do by their state. Without
    // one, `unavailable` is followed only after LiesOnUnusable, which has checked through
    // TurnsPale that it is there.
    const ::Skin& look = control ? *control->ShownSkin(skin) : LiesOnUnusable() ? *skin->unavailable : *skin;
    const float pressed = control ? control->Pressed() : 0;
    // Whatever has sunk is taken off the lip: 8 with a sink of 6 leaves 2.
    const float lip = look.lip - (control ? control->Sink() : 0);
    const ::Color tint = ShownColor();
    // The image's own lip colour wins unless it is fully transparent.
    const ::Color& below = lipColor.a > 0 ? lipColor : look.lipColor;
    const auto box = [&](const ::Area& area, float grown, const ::Color& top, const ::Color& bottom,
                         float softness = 0) {
        // The radius changes with the size, which keeps outlines parallel: a radius of 12 inside a
        // rim of 2 becomes 10.
        painter.Box(area.Grown(grown), std::max(look.radius + grown, 0.0f), top, bottom, softness);
    };
    const auto plain = [&](const ::Area& area, float grown, const ::Color& color, float softness = 0) {
        // These layers take only the alpha of the tint, so colouring an image changes its face and
        // not its rim or shadow.
        const ::Color shown = Faded(color, tint.a);
        box(area, grown, shown, shown, softness);
    };

    // From here on the order is back to front; each box covers the middle of those before it.
    if (look.shadow.a > 0) {
        // A drop of 6 shrinks to 2 when fully pressed, which brings the shadow closer.
        const float drop = look.drop * (1 - pressed * (1 - PressedDrop));
        plain(Moved(place, -drop), look.edge, look.shadow, 2 * look.blur);
    }
    if (look.edge > 0) plain(Moved(place, -lip), look.edge, look.edgeColor);
    if (look.lip > 0) plain(Moved(place, -lip), 0, below);
    if (look.rim > 0) plain(place, 0, look.rimColor);
    if (look.hollow > 0) plain(place, -look.rim, below);
    ::Area face = place;
    // Lowering the top of the face uncovers a strip of the layer painted just before.
    face.max.y -= look.hollow;
    const float shade = 1 - pressed * (1 - PressedShade);
    box(face, -look.rim, Shaded(Times(look.top, tint), shade), Shaded(Times(look.bottom, tint), shade));
}

void Image::PaintSprite(Painter& painter, ::Area place) const {
    const auto& texture = sprite->GetTexture();
    const Vector4 pixels = sprite->Area();
    const Vector2 whole(texture->width, texture->height), size(pixels.z, pixels.w);
    const ::Area uv{Vector2(pixels) / whole, (Vector2(pixels) + size) / whole};
    if (keepsShape) {
        const Vector2 room = place.Size();
        // The smaller ratio fits both ways: 100 by 50 in a room of 200 by 200 grows by 2, to 200
        // by 100 in the middle.
        const Vector2 half = size * std::min(room.x / size.x, room.y / size.y) * 0.5f;
        place = {place.Center() - half, place.Center() + half};
    }
    const ::Color color = ShownColor();
    const auto paint = [&](const ::Area& part, const ::Area& partUv) {
        // Drops what has no size, such as a fill of 0 or the slices of a missing border.
        if (!part.IsEmpty()) painter.Picture(texture, part, partUv, color);
    };
    switch (kind) {
        case ImageKind::Simple: return paint(place, uv);
        case ImageKind::Filled: {
            const ::Area part = Filled(place, fillFrom, fillAmount);
            return paint(part, TexturePart(uv, place, part));
        }
        case ImageKind::Tiled:
            // Tiles start at the upper left in the sprite's own size. The last ones are cut: a
            // width of 100 with tiles of 40 gives 40, 40 and 20.
            for (float y = place.max.y; y > place.min.y; y -= size.y) {
                for (float x = place.min.x; x < place.max.x; x += size.x) {
                    const ::Area tile{{x, y - size.y}, {x + size.x, y}};
                    const ::Area part{glm::max(tile.min, place.min), glm::min(tile.max, place.max)};
                    paint(part, TexturePart(uv, tile, part));
                }
            }
            return;
        case ImageKind::Sliced: {
            // Left, bottom, right, top; squeezed if there is no room for both.
            const Vector4 border = sprite->Border();
            const Vector2 both(border.x + border.z, border.y + border.w);
            // Borders of 30 and 30 in a width of 40 shrink by 40 / 60 to 20 each. The lower limit
            // avoids dividing by zero when there are no borders.
            const Vector2 squeeze = glm::min(Vector2(1), place.Size() / glm::max(both, Vector2(0.001f)));
            const float x[]{place.min.x, place.min.x + border.x * squeeze.x, place.max.x - border.z * squeeze.x,
                            place.max.x};
            const float y[]{place.min.y, place.min.y + border.y * squeeze.y, place.max.y - border.w * squeeze.y,
                            place.max.y};
            // Not squeezed: a narrowed border still shows its whole part of the picture, only
            // smaller.
            const float u[]{uv.min.x, uv.min.x + border.x / whole.x, uv.max.x - border.z / whole.x, uv.max.x};
            // Listed from the bottom up to match y, so the values fall and v[row + 1] is the upper
            // edge of a slice.
            const float v[]{uv.max.y, uv.max.y - border.y / whole.y, uv.min.y + border.w / whole.y, uv.min.y};
            for (int row = 0; row < 3; ++row) {
                for (int column = 0; column < 3; ++column) {
                    paint({{x[column], y[row]}, {x[column + 1], y[row + 1]}},
                          {{u[column], v[row + 1]}, {u[column + 1], v[row]}});
                }
            }
        }
    }
}
