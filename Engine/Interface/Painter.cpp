/*
 * Turns pictures, letters and boxes into the vertices, indices and batches of a paint list.
 * Picture, Letter and Box build a PaintQuad through QuadOf and pass it to Quad, which alone writes
 * to the list. A quad joins the last batch if kind, texture, clip and material agree, or else
 * opens a new one.
 */
#include "Engine/Interface/Painter.h"

#include <algorithm>

namespace {

PaintQuad QuadOf(const Area& place, const Area& uv, const Color& top, const Color& bottom) {
    PaintQuad quad;
    const auto corners = [](const Area& area, Vector2 (&out)[4], bool isUpward) {
        const float top = isUpward ? area.max.y : area.min.y, bottom = isUpward ? area.min.y : area.max.y;
        out[0] = {area.min.x, top};
        out[1] = {area.max.x, top};
        out[2] = {area.max.x, bottom};
        out[3] = {area.min.x, bottom};
    };
    // Places count y upwards but uv counts it downwards, so the upper corners take the largest y
    // and the smallest v.
    corners(place, quad.corners, true);
    corners(uv, quad.uv, false);
    for (int i = 0; i < 4; ++i) quad.colors[i] = i < 2 ? top : bottom;
    return quad;
}

}    // namespace

void Painter::Quad(const PaintQuad& quad) {
    auto& batches = _list.batches;
    // Only the last batch may go on: joining an earlier one would change what is painted over
    // what.
    const bool continues = !batches.empty() && batches.back().kind == quad.kind &&
                           batches.back().texture == quad.texture && batches.back().clip.min == _clip.min &&
                           batches.back().clip.max == _clip.max && batches.back().material == _material;
    if (!continues) {
        batches.push_back({quad.kind, quad.texture, _clip, std::uint32_t(_list.indices.size()), 0, _material});
    }

    // Taken before the vertices are added: the second quad of a list gets 4 and the indices 4, 5,
    // 6, 4, 6, 7.
    const auto first = std::uint32_t(_list.vertices.size());
    for (int i = 0; i < 4; ++i) {
        _list.vertices.push_back({Vector3(_place * Vector4(quad.corners[i], 0, 1)), quad.uv[i],
                                  Color8::Of(quad.colors[i].WithAlpha(quad.colors[i].a * _alpha)), quad.shape});
    }
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _list.indices.push_back(first + corner);
    batches.back().indexCount += 6;
}

void Painter::Picture(const std::shared_ptr<const Texture>& texture, const Area& place, const Area& uv,
                      const Color& color) {
    PaintQuad quad = QuadOf(place, uv, color, color);
    quad.texture = texture;
    Quad(quad);
}

void Painter::Letter(const std::shared_ptr<const Texture>& field, const Area& place, const Area& uv, const Color& color,
                     float edge, float softness) {
    PaintQuad quad = QuadOf(place, uv, color, color);
    quad.kind = PaintKind::Glyph;
    quad.texture = field;
    quad.shape = {edge, softness, 0, 0};
    Quad(quad);
}

void Painter::Box(const Area& place, float radius, const Color& top, const Color& bottom, float softness) {
    const Vector2 half = place.Size() * 0.5f;
    const Area grown = place.Grown(softness + 1);    // room for the soft edge
    PaintQuad quad = QuadOf(grown, grown, top, bottom);
    quad.kind = PaintKind::Box;
    // Here uv is the offset from the centre, not a place in a texture. The shape keeps the half
    // size without the growth, and a radius of 30 on a box of 100 by 40 is cut to 20.
    for (int i = 0; i < 4; ++i) quad.uv[i] = quad.corners[i] - place.Center();
    quad.shape = {half, std::min({radius, half.x, half.y}), softness};
    Quad(quad);
}
