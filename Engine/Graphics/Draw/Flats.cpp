/*
 * Builds triangles for one eye, in world space, into a single shared list. Each Add appends
 * vertices and indices and then closes its stretch, mostly through Finish, which returns as a Flat
 * what came since the previous stretch; indices must therefore not be left over between two calls.
 * Flats point at the list by address, so the Flats object has to stay in place while they are in
 * use. Canvas batches with a clip are the exception: they refer to the canvas's own list and carry
 * a matrix.
 */
#include "Engine/Graphics/Draw/Flats.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/Time/Time.h"

namespace {

const Material* MaterialOf(const Renderer& renderer) {
    return renderer.MaterialCount() ? renderer.MaterialAt(0) : nullptr;
}

/// A stretch of a sprite along one axis: where it lies, and which part of the texture it shows.
struct Span {
    float from, to, textureFrom, textureTo;
};

std::vector<Span> SpansOf(SpriteRenderer::Mode mode, float size, float plainSize, float borderBefore,
                          float borderAfter) {
    // A plain size of zero has to leave here as well: the tiling loop below would never advance
    // with it.
    if (mode == SpriteRenderer::Mode::Simple || plainSize <= 0) return {{0, size, 0, 1}};
    if (mode == SpriteRenderer::Mode::Sliced) {
        // Borders keep their size until the sprite is too small for both, then shrink together.
        // Size 3 with borders 2 and 4 gives a factor of 0.5, so they take 1 and 2 and nothing is
        // left for the middle.
        const float shrink = std::min(1.0f, size / std::max(borderBefore + borderAfter, 1e-6f));
        const float before = borderBefore * shrink, after = size - borderAfter * shrink;
        const float textureBefore = borderBefore / plainSize, textureAfter = 1 - borderAfter / plainSize;
        return {{0, before, 0, textureBefore}, {before, after, textureBefore, textureAfter}, {after, size, textureAfter, 1}};
    }
    std::vector<Span> spans;
    for (float from = 0; from < size; from += plainSize) {
        // The last tile is cut off, not squeezed: size 2.5 with tiles of 1 gives three spans, and
        // the last shows only the first half of the texture.
        const float part = std::min(1.0f, (size - from) / plainSize);
        spans.push_back({from, from + part * plainSize, 0, part});
    }
    return spans;
}

}    // namespace

void Flats::AddQuad(const PaintVertex (&corners)[4]) {
    const auto first = std::uint32_t(_list.vertices.size());
    _list.vertices.insert(_list.vertices.end(), std::begin(corners), std::end(corners));
    // Corners go round from the upper left, clockwise from the front, which matches the front face
    // that Drawing sets.
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _list.indices.push_back(first + corner);
}

Flat Flats::Finish(const Material* material) {
    Flat flat{.list = &_list, .material = material};
    // If 12 indices were finished and the list now has 18, the flat starts at 12 and has 6. If
    // nothing was added, the count is 0, which callers use for empty input.
    flat.batch.firstIndex = _finished;
    flat.batch.indexCount = std::uint32_t(_list.indices.size()) - _finished;
    _finished = std::uint32_t(_list.indices.size());
    if (material) flat.batch.texture = material->GetTexture(ShaderProperty::MainTexture);
    flat.batch.kind = flat.batch.texture ? PaintKind::Image : PaintKind::Box;
    return flat;
}

Flat Flats::Add(const SpriteRenderer& renderer) {
    const Material* material = MaterialOf(renderer);
    if (!renderer.GetSprite()) return Finish(material);
    const Sprite& sprite = *renderer.GetSprite();
    const Texture& texture = *sprite.GetTexture();
    // Shifts the sprite so that its pivot lies at the object's origin: width 2 with pivot 0.5 runs
    // from -1 to 1.
    const Vector2 size = renderer.Size(), plain = sprite.SizeInUnits(), lower = -size * sprite.Pivot();
    const Vector4 border = sprite.Border() / sprite.PixelsPerUnit(), area = sprite.Area();
    const Matrix4& world = renderer.sceneObject().World();
    const Color8 color = Color8::Of(renderer.Color());

    const auto corner = [&](float x, float y, float u, float v) {
        // Mirrors the place and leaves the texture coordinates alone, so borders and cut tiles
        // change sides too.
        if (renderer.FlipX()) x = size.x - x;
        if (renderer.FlipY()) y = size.y - y;
        // The area is in pixels and its y runs against v. An area at (64, 0) of 32 by 32 in a
        // texture of 128 by 128 puts the lower left corner at (0.5, 0.25).
        const Vector2 uv =
            (Vector2(area) + Vector2(area.z, area.w) * Vector2(u, 1 - v)) / Vector2(texture.width, texture.height);
        return PaintVertex{Vector3(world * Vector4(lower + Vector2(x, y), 0, 1)), uv, color, {}};
    };
    // Columns times rows: a sliced sprite makes nine quads. Borders are ordered left, lower,
    // right, upper.
    for (const Span& y : SpansOf(renderer.DrawMode(), size.y, plain.y, border.y, border.w)) {
        for (const Span& x : SpansOf(renderer.DrawMode(), size.x, plain.x, border.x, border.z)) {
            AddQuad({corner(x.from, y.to, x.textureFrom, y.textureTo), corner(x.to, y.to, x.textureTo, y.textureTo),
                     corner(x.to, y.from, x.textureTo, y.textureFrom),
                     corner(x.from, y.from, x.textureFrom, y.textureFrom)});
        }
    }
    Flat flat = Finish(material);
    // The sprite's own texture replaces the one that Finish took from the material.
    flat.batch.texture = sprite.GetTexture();
    flat.batch.kind = PaintKind::Image;
    return flat;
}

void Flats::AddBand(const std::vector<BandPoint>& points, bool isClosed, const Vector3* flatNormal) {
    const std::size_t count = points.size();
    if (count < 2) return;
    // In the middle of the band the distance to its edge is 1, so that a box of that size has soft edges everywhere.
    const auto first = std::uint32_t(_list.vertices.size());
    for (std::size_t i = 0; i < count; ++i) {
        const BandPoint& point = points[i];
        // The direction at a point runs from its neighbour before to the one after. An open end
        // uses itself for the missing neighbour; a closed band wraps around.
        const Vector3 before = points[i > 0 ? i - 1 : isClosed ? count - 1 : 0].position;
        const Vector3 after = points[i + 1 < count ? i + 1 : isClosed ? 0 : i].position;
        // Being at right angles to both the direction and the line of sight, the width turns
        // towards the eye. With a normal given, the band lies flat across that instead.
        const Vector3 side = glm::cross(flatNormal ? *flatNormal : _eye - point.position, after - before);
        const float length = glm::length(side);
        // Coinciding neighbours, or a band that points straight at the eye, give no side. The
        // width becomes zero there, as dividing would spread NaN into the vertices.
        const Vector3 half = length > 1e-6f ? side / length * (point.width * 0.5f) : Vector3(0);
        for (const float edge : {-1.0f, 1.0f}) {
            _list.vertices.push_back({point.position + half * edge, {edge, 0}, Color8::Of(point.color), {1, 1, 0, 0}});
        }
    }
    // Four points make three pieces when open and four when closed; the remainder then joins the
    // last point to the first.
    for (std::uint32_t i = 0; i + (isClosed ? 0 : 1) < count; ++i) {
        const std::uint32_t a = first + i * 2, b = first + std::uint32_t((i + 1) % count) * 2;
        for (const std::uint32_t corner : {a, a + 1, b, b, a + 1, b + 1}) _list.indices.push_back(corner);
    }
}

Flat Flats::Add(const LineRenderer& line) {
    std::vector<BandPoint> points;
    const std::size_t count = line.Points().size();
    for (std::size_t i = 0; i < count; ++i) {
        const Vector3 point = line.Points()[i];
        Color color =
            Color::Mix(line.StartColor(), line.EndColor(), float(i) / float(std::max<std::size_t>(count - 1, 1)));
        color.a *= line.Alpha();
        points.push_back({line.IsLocal() ? line.sceneObject().ToWorld(point) : point, line.Width(), color});
    }
    const Vector3 normal = line.sceneObject().Forward();
    AddBand(points, line.IsClosed(), line.IsFlat() ? &normal : nullptr);
    return Finish(MaterialOf(line));
}

Flat Flats::Add(const TrailRenderer& trail) {
    std::vector<BandPoint> points;
    for (auto point = trail.Points().rbegin(); point != trail.Points().rend(); ++point) {
        // Age is the share of the duration that has passed: 0.5 seconds in a trail of 2 is 0.25.
        // Points past their time count as 1.
        const float age = std::min(float(Time::Now() - point->time) / trail.Duration(), 1.0f);
        points.push_back({point->position, trail.WidthAt(age), trail.ColorAt(age)});
    }
    AddBand(points, false, nullptr);
    return Finish(MaterialOf(trail));
}

Flat Flats::Add(const ParticleSystem& system) {
    const Material* material = MaterialOf(system);
    const bool hasPicture = material && material->GetTexture(ShaderProperty::MainTexture);
    static const int MainTextureArea =
        ShaderProperty::Id("_MainTexArea");    // left, top, width and height, from 0 to 1
    const Vector4 area = hasPicture ? material->GetVector(MainTextureArea, {0, 0, 1, 1}) : Vector4(0);
    constexpr float Spot = 0.7f;    // a soft spot fades out at the rim of its square
    // Half size plus half the softness is 0.7 + 0.6 / 2 = 1, exactly the rim.
    const Vector4 shape(Spot, Spot, Spot, 2 * (1 - Spot));
    for (const ParticleSystem::Particle& particle : system.Particles()) {
        // Halved because the corners run from -1 to 1.
        const float size = system.SizeOf(particle) * 0.5f;
        const Vector3 center = system.IsLocal() ? system.sceneObject().ToWorld(particle.position) : particle.position;
        const Color8 color = Color8::Of(system.ColorOf(particle));
        const float turn = particle.turn;
        // Turns the eye's own axes, so the square rotates in the plane of the picture and keeps
        // facing the eye.
        const Vector3 right = (_right * std::cos(turn) + _up * std::sin(turn)) * size;
        const Vector3 up = (_up * std::cos(turn) - _right * std::sin(turn)) * size;
        const auto corner = [&](float x, float y) {
            const Vector2 uv = Vector2(area) + Vector2(area.z, area.w) * (Vector2(x, -y) * 0.5f + 0.5f);
            // Without a picture the coordinates run from -1 to 1 around the center, as the shape
            // of the spot needs them.
            return PaintVertex{center + right * x + up * y, hasPicture ? uv : Vector2(x, y), color, shape};
        };
        AddQuad({corner(-1, 1), corner(1, 1), corner(1, -1), corner(-1, -1)});
    }
    return Finish(material);
}

Flat Flats::AddFootShade(Vector3 feet, float strength) {
    constexpr float Radius = 0.62f, Height = 0.04f;
    const Color8 color = Color8::Of({0.05f, 0.09f, 0.2f, strength});
    const auto corner = [&](float x, float z) {
        // Lies level, slightly above the feet so as not to share its depth with flat ground. 0.4 +
        // 1.2 / 2 is 1 again, so this wider fade also ends at the rim.
        return PaintVertex{feet + Vector3(x * Radius, Height, z * Radius), {x, z}, color, {0.4f, 0.4f, 0.4f, 1.2f}};
    };
    AddQuad({corner(-1, 1), corner(1, 1), corner(1, -1), corner(-1, -1)});
    return Finish(nullptr);
}

std::vector<Flat> Flats::Add(const PaintLayer& canvas) {
    const auto first = std::uint32_t(_list.vertices.size());
    Matrix4 place = canvas.place;
    // Bends only the origin, so the canvas moves with the world but stays even.
    place[3] = Vector4(Environment::Now().Bent(Vector3(place[3])), 1);
    // Copies the vertices of clipped batches too, although unused here, so that one offset fits
    // the indices of the others.
    for (PaintVertex vertex : canvas.list->vertices) {
        vertex.position = Vector3(place * Vector4(vertex.position, 1));
        _list.vertices.push_back(vertex);
    }
    std::vector<Flat> flats;
    for (const PaintBatch& batch : canvas.list->batches) {
        // A finite clip marks a batch that is really cut. It keeps its own vertices and the
        // matrix, since its clip would not fit points moved into the world.
        if (std::isfinite(batch.clip.min.x)) {    // it is measured in the canvas's own space
            flats.push_back({.list = canvas.list.get(), .place = place, .batch = batch, .isBoard = true});
            continue;
        }
        for (std::uint32_t i = 0; i < batch.indexCount; ++i) {
            _list.indices.push_back(first + canvas.list->indices[batch.firstIndex + i]);
        }
        Flat flat{.list = &_list, .batch = batch, .isBoard = true};
        // Does the work of Finish in one step, but keeps the texture and kind that the batch
        // brought along.
        flat.batch.firstIndex = std::exchange(_finished, std::uint32_t(_list.indices.size()));
        flats.push_back(flat);
    }
    return flats;
}
