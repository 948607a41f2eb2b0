#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "Engine/Graphics/Drawn.h"

/// A picture in memory. Whoever draws it copies it to the graphics card, and again when `version` has changed.
/// One without pixels is read when it is first drawn, or is drawn by a camera.
struct Texture {
    int width = 0, height = 0;
    int channels = 4;    // 4: red, green, blue, opacity; 1: a single value, such as a distance
    std::vector<std::uint8_t> pixels;    // from the upper left
    std::function<std::vector<std::uint8_t>()> read{};    // the pixels, for a picture that is kept in its file
    bool repeats = false;
    std::uint32_t version = 0;
    Drawn drawn{};

    bool IsDrawnByCamera() const { return pixels.empty() && !read; }
};
