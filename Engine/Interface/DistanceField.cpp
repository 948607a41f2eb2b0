#include "Engine/Interface/DistanceField.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/Math.h"

namespace {

constexpr float HalfEdge = 0.6f;    // half the length of the edge in one pixel, with some overlap

/// From the middle of a pixel to the edge through it, if the shape covers this part of it and grows in this direction.
/// Negative if the middle is inside.
float ToEdge(Vector2 growth, float covered) {
    const float wide = std::max(std::abs(growth.x), std::abs(growth.y));
    const float narrow = std::min(std::abs(growth.x), std::abs(growth.y));
    const float corner = 0.5f * narrow / wide;    // covered when the edge has passed the first corner
    if (covered < corner) return 0.5f * (wide + narrow) - std::sqrt(2 * wide * narrow * covered);
    if (covered > 1 - corner) return -0.5f * (wide + narrow) + std::sqrt(2 * wide * narrow * (1 - covered));
    return (0.5f - covered) * wide;
}

}    // namespace

Stencil DistanceField(const Stencil& shape, int reach) {
    const int margin = reach + 1;    // room for the neighbours of the outermost pixels
    const int width = shape.width + 2 * margin, height = shape.height + 2 * margin;
    std::vector<float> covered(std::size_t(width * height));
    for (int y = 0; y < shape.height; ++y) {
        for (int x = 0; x < shape.width; ++x) {
            covered[std::size_t((y + margin) * width + x + margin)] =
                float(shape.pixels[std::size_t(y * shape.width + x)]) / 255;
        }
    }

    // Every piece of edge tells the pixels around it how near it is.
    std::vector<float> squares(covered.size(), float(reach * reach));
    for (int y = margin; y < height - margin; ++y) {
        for (int x = margin; x < width - margin; ++x) {
            const float* at = &covered[std::size_t(y * width + x)];
            const float fewest = std::min({at[-1], at[1], at[-width], at[width]});
            if (*at == 0 || (*at == 1 && fewest == 1)) continue;
            const float left = at[-width - 1] + at[width - 1], right = at[1 - width] + at[width + 1];
            const float upper = at[-width - 1] + at[1 - width], lower = at[width - 1] + at[width + 1];
            Vector2 growth((right - left) + 1.4142f * (at[1] - at[-1]),
                           (lower - upper) + 1.4142f * (at[width] - at[-width]));
            const float steepness = glm::length(growth);
            if (steepness < 1e-4f) continue;    // a hair thinner than a pixel has no side
            growth /= steepness;
            const Vector2 edge = Vector2(x, y) + growth * ToEdge(growth, *at);
            for (int v = y - reach; v <= y + reach; ++v) {
                float* row = &squares[std::size_t(v * width)];
                const float down = float(v) - edge.y;
                for (int u = x - reach; u <= x + reach; ++u) {
                    const float across = float(u) - edge.x;
                    const float away = across * growth.x + down * growth.y;
                    const float along = std::max(std::abs(across * growth.y - down * growth.x) - HalfEdge, 0.0f);
                    row[u] = std::min(row[u], away * away + along * along);
                }
            }
        }
    }

    Stencil field{shape.width + 2 * reach, shape.height + 2 * reach, {}};
    field.pixels.reserve(std::size_t(field.width * field.height));
    for (int y = 1; y < height - 1; ++y) {
        for (int x = 1; x < width - 1; ++x) {
            const auto at = std::size_t(y * width + x);
            const float distance = std::sqrt(squares[at]) * (covered[at] < 0.5f ? -1.0f : 1.0f);
            field.pixels.push_back(std::uint8_t(std::clamp(128.5f + distance * 128 / float(reach), 0.0f, 255.0f)));
        }
    }
    return field;
}
