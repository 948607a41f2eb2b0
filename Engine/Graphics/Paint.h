#pragma once
#include <memory>
#include <vector>

#include "Engine/Graphics/Mesh.h"
#include "Engine/Graphics/Texture.h"

class Material;

/// How a piece of the interface is painted.
enum class PaintKind : std::uint8_t {
    Image,    // the texture times the colour; uv from the upper left
    Box,      // a rounded box without a texture: uv is the place from its centre, `shape` its half size, corner radius
              // and softness, all in the same units
    Glyph     // a distance field, 128 on the edge of the letter, 0 and 255 one part outside and inside: `shape` is how
              // many parts the edge moves outwards (0 is the letter itself, more an outline) and how soft it is
};

struct PaintVertex {
    Vector3 position;
    Vector2 uv;
    Color8 color;
    Vector4 shape{0};
};

/// Triangles with one texture and material inside one clip rectangle.
struct PaintBatch {
    PaintKind kind = PaintKind::Image;
    std::shared_ptr<const Texture> texture;
    Bounds clip{Vector3(-Math::Infinity), Vector3(Math::Infinity)};    // where it shows, in the same space
    std::uint32_t firstIndex = 0, indexCount = 0;
    const Material* material = nullptr;    // instead of the usual look
};

/// What one canvas shows, in the order of painting.
struct PaintList {
    std::vector<PaintVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<PaintBatch> batches;
};
