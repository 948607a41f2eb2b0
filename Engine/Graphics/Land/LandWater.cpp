/*
 * Builds the sea as two flat nets: a fine one over the island's grid, and a coarse one from there
 * to the horizon with a hole in the middle. What matters in the fine net is each vertex's shore
 * value, positive on land and negative on water. It starts as the distance to the land and is then
 * bent by inlets, beaches, sandbanks and rocks, in that order.
 */
#include <algorithm>
#include <glm/glm.hpp>

#include "Engine/Graphics/Land/LandBuild.h"
#include "Engine/Graphics/Noise.h"

/// Sandbanks at sea, as a distance to the land that is as deep.
static float BankAt(Vector2 place, const LandGrid& grid) {
    constexpr float Top = 2.2f, Foot = 8, Margin = 7;
    // Bent, so that the squares under the hills do not show.
    const Vector2 bent = place + Vector2(2.5f, 1.8f) * glm::sin(Vector2(place.y, place.x) * Vector2(0.4f, 0.32f));
    const float high = glm::smoothstep(-0.1f, 0.5f, Noise::Hills(bent / Vector2(9, 6), 1038));
    const Vector2 in = glm::min(place - grid.corner, grid.Far() - place) / Margin;
    // At the grid's edge the factor is 0 and the result -8; from 7 inside, a full hill gives -2.2.
    // Banks thus stay water, and fade out before the far net begins.
    return -Math::Lerp(Foot, Top, high * glm::clamp(std::min(in.x, in.y), 0.0f, 1.0f));
}

Surface<WaterVertex> BuildWater(const LandForm& form, const std::vector<LandRock>& rocks) {
    constexpr float Cell = 0.75f, BeachFall = 0.4f;
    const LandGrid& grid = form.bare;
    // Rounds down: a span of 10 gives 13 cells and ends at 9.75.
    const glm::ivec2 size((grid.Far() - grid.corner) / Cell);
    Surface<WaterVertex> water;
    for (int y = 0; y <= size.y; ++y) {
        for (int x = 0; x <= size.x; ++x) {
            const Vector2 place = grid.corner + Vector2(x, y) * Cell;
            float shore = form.Shore(place);
            // In narrow inlets there is no room for broad foam.
            float widest = 0;
            for (const Vector2 way : {Vector2(2, 0), {-2, 0}, {0, 2}, {0, -2}}) {
                widest = std::min(widest, form.Shore(place + way));
            }
            // Takes off the full 0.45 if no water two units away is beyond -1.2, and nothing once
            // some reaches -2.4.
            if (shore < 0) shore -= 0.45f * glm::smoothstep(-2.4f, -1.2f, widest);
            // Beaches go on under the water: it begins where they are as low.
            const float sand = form.beach.At(place),
                        depth = LandShape::WaterHeight - form.Height(place) + BeachFall * LandBrim;
            // On full sand, a depth of 0.8 gives -0.8 / 0.4 = -2. Ground further inland keeps its
            // distance.
            if (shore < 0.5f) shore = Math::Lerp(shore, -depth / BeachFall, sand);
            // Taking the larger value lets banks and rocks only raise the shore, so they cannot
            // turn land into water.
            shore = std::max(shore, BankAt(place, grid));
            for (const LandRock& rock : rocks) shore = std::max(shore, rock.radius - glm::distance(place, rock.place));
            water.vertices.push_back({{place.x, LandShape::WaterHeight, place.y}, shore, sand});
        }
    }
    const unsigned row = unsigned(size.x + 1);
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            const unsigned a = unsigned(y) * row + unsigned(x);
            // Leaves out cells well inland. Their vertices stay, since the indices count on full
            // rows.
            if (water.vertices[a].shore > 2.5f) continue;
            water.indices.insert(water.indices.end(), {a, a + row, a + 1, a + 1, a + row, a + row + 1});
        }
    }
    return water;
}

Surface<WaterVertex> BuildFarWater(const LandGrid& grid) {
    // The near net ends at the last whole cell, so this one begins a little inside, and lies a little deeper.
    const Vector2 from = grid.corner + 1.5f, to = grid.Far() - 1.5f;
    const auto steps = [](float low, float high) {
        std::vector<float> at{low, high};
        // Stops 4 short of the end, so that no sliver is left: from 0 to 27 gives 8 and 16, but
        // not 24.
        for (float place = low + 8; place < high - 4; place += 8) at.push_back(place);
        for (float out = 6; out < 500; out *= 1.35f) at.insert(at.end(), {low - out, high + out});
        std::sort(at.begin(), at.end());
        return at;
    };
    const std::vector<float> xs = steps(from.x, to.x), zs = steps(from.y, to.y);
    Surface<WaterVertex> water;
    for (const float z : zs) {
        for (const float x : xs) water.vertices.push_back({{x, LandShape::WaterHeight - 0.03f, z}, -20, 0});
    }
    const unsigned row = unsigned(xs.size());
    for (unsigned j = 0; j + 1 < zs.size(); ++j) {
        for (unsigned i = 0; i + 1 < row; ++i) {
            // Both ends of the inner span are among the steps, so no cell straddles the hole's
            // edge.
            const bool isNear = xs[i] >= from.x && xs[i + 1] <= to.x && zs[j] >= from.y && zs[j + 1] <= to.y;
            const unsigned a = j * row + i;
            if (!isNear) water.indices.insert(water.indices.end(), {a, a + row, a + 1, a + 1, a + row, a + row + 1});
        }
    }
    for (const WaterVertex& vertex : water.vertices) water.bounds.Include(vertex.position);
    return water;
}
