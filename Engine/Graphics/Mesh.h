#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Graphics/Drawn.h"

/// 0 to 1 as one byte.
inline std::uint8_t ToByte(float part) { return std::uint8_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

struct Color8 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    static Color8 Of(const Color& color) {
        return {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
    }
};

struct MeshVertex {
    Vector3 position, normal;
    Color8 color;    // opacity is the baked shade: 255 is open sky
    std::uint8_t sway = 0, glow = 0, gloss = 0, joint = 0;
};

/// Triangles as plain data; clockwise ones face the viewer.
struct Mesh {
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
    Bounds bounds;
    Drawn drawn{};
};
