/*
 * Builds a picture of 256 by 256 texels with a noise of its own in each channel. Three channels
 * get 60 random sine waves each, the fourth the gaps between the two nearest of 81 scattered
 * points. Whole-number frequencies and wrapped cells make opposite edges meet. One seeded
 * generator runs through the steps in order, so one draw more or less changes the channels that
 * follow.
 */
#include "Engine/Graphics/Draw/NoisePicture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "Engine/Core/Math.h"

namespace {

constexpr int Size = 256, Waves = 60, Cells = 9;

using Generator = std::minstd_rand;    // the same on every machine
float Chance(Generator& random) { return float(random() % 65536) / 65536; }

/// A sum of waves that run in all directions, spread evenly over 0 to 1. Grids of random values would show.
void PaintWaves(Texture& texture, int channel, int slowest, int fastest, Generator& random) {
    std::array<float, Size> sine;
    for (int i = 0; i < Size; ++i) sine[std::size_t(i)] = std::sin(2 * Math::Pi * float(i) / Size);

    std::vector<float> sum(std::size_t(Size) * Size);
    for (int count = 0; count < Waves;) {
        // With fastest at 5 this gives whole numbers from -5 to 4. Pairs outside the ring of
        // speeds are thrown away uncounted, so 60 waves always remain.
        const int x = int(Chance(random) * float(fastest) * 2) - fastest,
                  y = int(Chance(random) * float(fastest) * 2) - fastest;
        const int shift = int(Chance(random) * Size);
        const float speed = std::hypot(float(x), float(y));
        if (speed < float(slowest) || speed > float(fastest)) continue;
        ++count;
        for (int row = 0; row < Size; ++row) {
            // Unsigned wrapping is harmless, as 2^32 is a multiple of 256: phase 1 with x = -3
            // becomes 2^32 - 2, and % 256 gives 254.
            unsigned phase = unsigned(y * row + shift);
            for (int column = 0; column < Size; ++column, phase += unsigned(x)) {
                sum[std::size_t(row * Size + column)] += sine[phase % Size];
            }
        }
    }
    for (std::size_t i = 0; i < sum.size(); ++i) {
        // The sum of 60 sines is close to a normal distribution with variance 30, and this is its
        // cumulative share. A sum of 7.75 gives erf(1) = 0.84, so 0.92, stored as 234.
        const float even = 0.5f + 0.5f * std::erf(sum[i] / std::sqrt(float(Waves)));
        texture.pixels[i * 4 + std::size_t(channel)] = std::uint8_t(even * 255);
    }
}

void PaintCells(Texture& texture, Generator& random) {
    std::array<Vector2, Cells * Cells> centers;
    // Keeps each point between 0.1 and 0.9 of its cell, so that points of neighboring cells do not
    // meet.
    for (Vector2& center : centers) center = 0.5f + 0.8f * (Vector2(Chance(random), Chance(random)) - 0.5f);
    const auto wrapped = [](int cell) { return (cell + Cells) % Cells; };

    for (int i = 0; i < Size * Size; ++i) {
        const Vector2 place = (Vector2(i % Size, i / Size) + 0.5f) * (float(Cells) / Size);
        float nearest = 9, second = 9;
        for (int y = int(place.y) - 2; y <= int(place.y) + 2; ++y) {
            for (int x = int(place.x) - 2; x <= int(place.x) + 2; ++x) {
                const Vector2 center = Vector2(x, y) + centers[std::size_t(wrapped(y) * Cells + wrapped(x))];
                const float distance = glm::distance(place, center);
                // The second goes first, as it needs the old nearest: with 1.0 and 2.0 known, a
                // distance of 0.5 moves 1.0 to second and then becomes nearest.
                second = std::min(second, std::max(distance, nearest));
                nearest = std::min(nearest, distance);
            }
        }
        texture.pixels[std::size_t(i) * 4 + 3] = std::uint8_t(std::min(second - nearest, 1.0f) * 255);
    }
}

}    // namespace

Texture MakeNoise() {
    Texture texture{
        .width = Size, .height = Size, .pixels = std::vector<std::uint8_t>(Size * Size * 4), .repeats = true};
    Generator random(4711);
    PaintWaves(texture, 0, 2, 5, random);
    PaintWaves(texture, 1, 4, 8, random);
    PaintWaves(texture, 2, 7, 12, random);
    PaintCells(texture, random);
    return texture;
}
