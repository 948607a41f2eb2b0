#pragma once
#include <cstdint>
#include <vector>

/// A picture of one colour, from the upper left.
struct Stencil {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

/// How far each pixel is from the edge of a shape: 128 on the edge, more inside, 255 and 0 at `reach` pixels from it.
/// The result is larger than the shape by the reach on every side. Edges count as straight within a pixel.
Stencil DistanceField(const Stencil& shape, int reach);
