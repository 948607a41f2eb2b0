/*
 * Keeps numbers at evenly spaced points over an island, and reads, outlines and smooths them. The
 * points lie row by row with x running fastest, and the methods find neighbours by that order. At
 * needs a grid made from a map, since an empty one has nothing to read.
 */
#include "Engine/Graphics/Land/LandGrid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/glm.hpp>

float Line::Distance(Vector2 place) const {
    const Vector2 along = to - from, way = place - from;
    // Held between the ends of the line. The tiny floor keeps a line without length from dividing
    // by 0; it then counts as a point.
    const float part = glm::clamp(glm::dot(way, along) / std::max(glm::dot(along, along), 1e-9f), 0.0f, 1.0f);
    return glm::length(way - along * part);
}

LandGrid::LandGrid(const LandMap& map, float value) {
    const Vector2 first(float(map.Left()), float(map.Top() - map.Rows() + 1));
    corner = (first - 0.5f) * LandMap::Tile - Margin;
    width = int((float(map.Columns()) * LandMap::Tile + 2 * Margin) / Step) + 1;
    height = int((float(map.Rows()) * LandMap::Tile + 2 * Margin) / Step) + 1;
    values.assign(std::size_t(width * height), value);
}

float LandGrid::At(Vector2 place) const {
    // Places outside read the edge. Ending 1.01 before the far side leaves a next point to mix
    // with: of 289 points the last cell starts at 287, and 288 exists.
    const Vector2 at = glm::clamp((place - corner) / Step, Vector2(0), Vector2(width, height) - 1.01f);
    const glm::ivec2 cell(at);
    const Vector2 part = at - Vector2(cell);
    const float* first = &values[std::size_t(cell.y * width + cell.x)];
    return Math::Lerp(Math::Lerp(first[0], first[1], part.x), Math::Lerp(first[width], first[width + 1], part.x),
                      part.y);
}

Vector2 LandGrid::Uphill(Vector2 place) const {
    constexpr float Reach = 0.3f;
    const Vector2 x(Reach, 0), z(0, Reach);
    const Vector2 slope(At(place + x) - At(place - x), At(place + z) - At(place - z));
    // Where distances grow by 0.6 over this reach the length is 1; below 0.05, as on a ridge, the
    // result shrinks towards 0.
    return slope / std::max(glm::length(slope), 0.05f);
}

std::vector<Line> LandGrid::Contour(float value) const {
    std::vector<Line> lines;
    for (int y = 0; y + 1 < height; ++y) {
        for (int x = 0; x + 1 < width; ++x) {
            const std::size_t first = std::size_t(y * width + x);
            const std::array<std::size_t, 4> corners{first, first + 1, first + std::size_t(width) + 1,
                                                     first + std::size_t(width)};
            std::vector<Vector2> cuts;
            for (std::size_t i = 0; i < 4; ++i) {
                const std::size_t a = corners[i], b = corners[(i + 1) % 4];
                const float from = values[a] - value, to = values[b] - value;
                // Past this the signs differ, so from - to is not 0. A cell has 0, 2 or 4 cuts;
                // four make two lines.
                if ((from > 0) == (to > 0)) continue;
                cuts.push_back(glm::mix(PlaceOf(a), PlaceOf(b), from / (from - to)));
            }
            for (std::size_t i = 0; i + 1 < cuts.size(); i += 2) lines.push_back({cuts[i], cuts[i + 1]});
        }
    }
    return lines;
}

void LandGrid::Blur(float blurWidth) {
    // A bell curve cut off at 2.5 widths: a width of 0.5 reaches 5 points each way. The width has
    // to be above 0.
    const int reach = int(std::ceil(blurWidth * 2.5f / Step));
    std::vector<float> weights;
    float sum = 0;
    for (int i = -reach; i <= reach; ++i) {
        const float way = float(i) * Step / blurWidth;
        weights.push_back(std::exp(-0.5f * way * way));
        sum += weights.back();
    }
    const auto pass = [&](int dx, int dy) {
        // Reads from a copy, or points already smoothed would flow into the next. Rows, then
        // columns, give the same as a full square of weights for far less work.
        const std::vector<float> before = values;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                float value = 0;
                for (int i = -reach; i <= reach; ++i) {
                    const int fromX = std::clamp(x + i * dx, 0, width - 1),
                              fromY = std::clamp(y + i * dy, 0, height - 1);
                    value += weights[std::size_t(i + reach)] * before[std::size_t(fromY * width + fromX)];
                }
                values[std::size_t(y * width + x)] = value / sum;
            }
        }
    };
    pass(1, 0);
    pass(0, 1);
}
