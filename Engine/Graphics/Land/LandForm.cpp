/*
 * Works out from the tiles of a map where the ground lies and how high, as grids that can be read
 * between their points. The brim of a level is made in steps: a grid gets 1 inside and 0 outside,
 * is blurred, roughened with noise and lowered until the edge lies at 0, and MeasureEdge then
 * turns it into distances. The constructor makes the levels first, then the beaches, then the
 * paths, because MakePaths reads both. Height puts the results together, and needs at least the
 * level at 0.
 */
#include "Engine/Graphics/Land/LandForm.h"

#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <map>
#include <set>

#include "Engine/Graphics/Land/LandPaths.h"
#include "Engine/Graphics/Land/LandShape.h"
#include "Engine/Graphics/Noise.h"

namespace {

constexpr float Tile = LandMap::Tile;
constexpr float FarAway = 20;
constexpr float SquareRadius = 2.6f;    // besides half a path's width

// Tiles have their middles at multiples of Tile, hence the half. Floor, not a mere cast, so that
// places below 0 land in the right tile too.
glm::ivec2 TileAt(Vector2 place) { return glm::ivec2(glm::floor(place / Tile + 0.5f)); }

/// Turns a grid that is above 0 inside into exact distances to its edge.
void MeasureEdge(LandGrid& grid) {
    // Lines are sorted into squares of 4 by their start, and each point looks through rings of
    // these squares from its own outwards. Ring n begins at least (n - 1) * 4 away, so with a line
    // found at 5 ring 2 is still searched and ring 3 is not. With no line near, the distance stays
    // at 20.
    constexpr float Bucket = 4;
    std::map<std::pair<int, int>, std::vector<Line>> buckets;
    const auto bucketOf = [](Vector2 place) { return glm::ivec2(glm::floor(place / Bucket)); };
    for (const Line& line : grid.Contour(0)) {
        const glm::ivec2 bucket = bucketOf(line.from);
        buckets[{bucket.x, bucket.y}].push_back(line);
    }
    grid.Each([&](Vector2 place, float& value) {
        float nearest = FarAway;
        const glm::ivec2 center = bucketOf(place);
        for (int ring = 0; float(ring - 1) * Bucket < nearest; ++ring) {
            for (int y = -ring; y <= ring; ++y) {
                for (int x = -ring; x <= ring; x += std::abs(y) == ring ? 1 : std::max(2 * ring, 1)) {
                    const auto found = buckets.find({center.x + x, center.y + y});
                    if (found == buckets.end()) continue;
                    for (const Line& line : found->second) nearest = std::min(nearest, line.Distance(place));
                }
            }
        }
        value = value > 0 ? nearest : -nearest;
    });
}

/// The squares, widened here more and there less, and looked up a little beside the point.
template <class Belongs>
float Coast(Vector2 place, const Belongs& belongs) {
    // Any of nine lookups around the shifted point may find land, so the land grows by about wide,
    // which is at least 0.5.
    const Vector2 warped = place + 2.1f * Vector2(Noise::Hills(place / 8.5f, 7), Noise::Hills(place / 8.5f, 8));
    const float wide = std::max(0.5f, 1 + 1.3f * Noise::Hills(place / 7.0f, 28));
    const glm::ivec2 tile = TileAt(place);
    for (int z = -1; z <= 1; ++z) {
        for (int x = -1; x <= 1; ++x) {
            const glm::ivec2 near = tile + glm::ivec2(x, z);
            if (belongs(TileAt(warped + Vector2(x, z) * wide))) return 1;
            if (belongs(near) && glm::distance(place, Vector2(near) * Tile) < 2.7f) return 1;
        }
    }
    return 0;
}

// Lowers a coast grid where water has to be. It works on the rough values before MeasureEdge,
// where 0 is the edge already but the slope is gentle; that is why distances are multiplied by
// 0.3. The soft minimum rounds the seams between old shore and new.
template <class Belongs>
void CutSea(const LandMap& map, LandGrid& shore, const Belongs& belongs) {
    // Where the sea runs between two shores it stays open.
    std::vector<Line> channels;
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (belongs(tile) || mark.kind == LandKind::Berth) return;
        for (const glm::ivec2 way : {glm::ivec2(1, 0), {0, 1}}) {
            if (!belongs(tile + way) || !belongs(tile - way)) continue;
            const Vector2 along = Vector2(way.y, way.x) * Tile * 0.5f;
            channels.push_back({Vector2(tile) * Tile - along, Vector2(tile) * Tile + along});
        }
    });
    shore.Each([&](Vector2 place, float& value) {
        const Vector2 winding = place + 0.7f * Vector2(Noise::Hills(place / 4.0f, 15), Noise::Hills(place / 4.0f, 16));
        for (const Line& channel : channels) {
            const float away = channel.Distance(winding);
            if (away < 4) value = Math::SoftMin(value, (away - 1.1f) * 0.3f, 0.15f);
        }
    });
    // A ship lies along the beach, in water, and has room to leave southwards.
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (mark.kind != LandKind::Berth) return;
        const Vector2 middle = Vector2(tile) * Tile - Vector2(0, 1.3f);
        const Line berth{middle - Vector2(2.4f, 0), middle + Vector2(2.4f, 0)};
        const Line way{middle - Vector2(0, 3), middle - Vector2(0, 8)};
        shore.Each([&](Vector2 place, float& value) {
            value = Math::SoftMin(value, (berth.Distance(place) - 1.9f) * 0.3f, 0.15f);
            value = Math::SoftMin(value, (way.Distance(place) - 4.4f) * 0.3f, 0.15f);
        });
    });
    // A closed tile reaches from shore to shore: the sea bites in at its corners, or one could slip round it.
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (mark.kind != LandKind::Gate) return;
        for (const glm::ivec2 side : {glm::ivec2(-1, -1), {1, -1}, {-1, 1}, {1, 1}}) {
            // These directions never cancel out, so the sum is 0 only where all three neighbours
            // are land, and normalize gets a length to work with.
            Vector2 out(0);
            for (const glm::ivec2 way : {glm::ivec2(side.x, 0), {0, side.y}, side}) {
                if (!belongs(tile + way)) out += Vector2(way);
            }
            if (out == Vector2(0)) continue;
            // The bay lies 0.75 off the corner with a radius of 1.25, so it bites about 0.5 beyond
            // the corner.
            const Vector2 bay = (Vector2(tile) + Vector2(side) * 0.5f) * Tile + glm::normalize(out) * 0.75f;
            shore.Each([&](Vector2 place, float& value) {
                const float away = glm::distance(place, bay);
                if (away < 6) value = Math::SoftMin(value, (away - 1.25f) * 0.3f, 0.08f);
            });
        }
    });
}

std::vector<Vector2> PlacesOf(LandKind kind, const LandMap& map) {
    std::vector<Vector2> places;
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (mark.kind == kind) places.push_back(Vector2(tile) * Tile);
    });
    return places;
}

/// Moves the edge in, here more and there less. What is narrower than this, and every corner, becomes round.
void StepBack(LandGrid& shore, float way, int seed) {
    // Goes in too far by Roundness and comes back by it: with way 0.5 the edge moves in 1.4, then
    // out 0.9. MeasureEdge in between does the rounding, since the way back follows true distances
    // to the smaller shape.
    constexpr float Roundness = 0.9f;
    shore.Each([&](Vector2 place, float& value) {
        value -= way + 0.25f * Noise::Hills(place / 4.5f, seed) + Roundness;
    });
    MeasureEdge(shore);
    shore.Each([](Vector2, float& value) { value += Roundness; });
    shore.Blur(0.5f);
}

}    // namespace

LandForm::LandForm(const LandMap& map) {
    // Sorted and without doubles. 0 is always there and comes first unless a height is negative,
    // which makes levels[0] the coast that Shore and Height read.
    std::set<float> heights{0};
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (IsLand(mark.kind)) heights.insert(map.Height(tile));
    });
    if (map.Ledge() > 0) heights.insert(map.Levels().begin(), map.Levels().end());
    for (const float height : heights) MakeLevel(map, height);
    MakeBeaches(map);
    MakePaths(map);
}

void LandForm::MakeLevel(const LandMap& map, float height) {
    // Higher tiles belong to the lower levels too: one of height 4 is also part of a level at 2
    // and of the coast, so ground goes on beneath a cliff.
    const auto belongs = [&](glm::ivec2 tile) { return IsLand(map.At(tile).kind) && map.Height(tile) >= height; };
    const bool isCoast = height == 0;
    // Needles rise straight from the sea.
    const auto isNeedle = [&](glm::ivec2 tile) { return map.At(tile).kind == LandKind::Needle; };
    const auto isBroad = [&](glm::ivec2 tile) { return belongs(tile) && !isNeedle(tile); };
    LandGrid shore(map);
    // Cliffs go out into the sea, or one could walk round them along the coast.
    const auto isHeadland = [&](Vector2 place) {
        const glm::ivec2 tile = TileAt(place);
        if (IsLand(map.At(tile).kind)) return false;
        for (const Vector2 way : {Vector2(3, 0), {-3, 0}, {0, 3}, {0, -3}, {2, 2}, {2, -2}, {-2, 2}, {-2, -2}}) {
            const glm::ivec2 near = TileAt(place + way);
            if (map.At(near).kind == LandKind::Cliff && belongs(near)) return true;
        }
        return false;
    };
    shore.Each([&](Vector2 place, float& value) {
        const glm::ivec2 tile = TileAt(place);
        if (isCoast) {
            value = isNeedle(tile) ? 1 : Coast(place, isBroad);
        } else {
            value = belongs(tile) || isHeadland(place);
        }
    });
    shore.Blur(1.35f);
    // Cliffs keep to their tiles, or one could slip between them and a closed one.
    const float ragged = isCoast ? 1 : 0.25f;
    shore.Each([&](Vector2 place, float& value) {
        // On a straight border the blur leaves 0.5, and 0.05 once the 0.45 is taken off, so the
        // edge lies a little outside the tiles before noise moves it.
        value += ragged * (0.10f * Noise::Hills(place / 2.8f, 18) + 0.12f * Noise::Hills(place / 5.5f, 19) +
                           0.10f * Noise::Hills(place / 13.0f, 20)) - 0.45f;
    });
    if (isCoast) CutSea(map, shore, belongs);
    MeasureEdge(shore);
    shore.Blur(0.3f);
    // The lowest step of a cliff keeps to its tiles.
    if (const auto step = int(levels.size()) - 1; step > 0 && map.Ledge() > 0) {
        StepBack(shore, map.Ledge() * float(step), 60 + step);
    }
    levels.push_back({height, std::move(shore)});
}

void LandForm::MakeBeaches(const LandMap& map) {
    std::vector<Vector2> centers;
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        const Vector2 place = Vector2(tile) * Tile;
        if (mark.kind == LandKind::Berth) centers.push_back(place + Vector2(0, 2.2f));
        if (mark.kind == LandKind::Beach) {
            for (const Vector2 way : {Vector2(0), {2.5f, 0}, {-2.5f, 0}, {0, 2.5f}, {0, -2.5f}}) {
                centers.push_back(place + way);
            }
        }
    });
    beach = LandGrid(map);
    beach.Each([&](Vector2 place, float& value) {
        const float ragged = 1.2f * Noise::Hills(place / 3.0f, 9);
        for (const Vector2 center : centers) {
            value = std::max(value, 1 - glm::smoothstep(3.2f, 7.6f, glm::distance(place, center) + ragged));
        }
    });
}

void LandForm::MakePaths(const LandMap& map) {
    const std::vector<Line> paths = FindLandPaths(map);
    const std::vector<Vector2> squares = PlacesOf(LandKind::Square, map), roots = PlacesOf(LandKind::Plant, map);
    // Above 0 in the meadows between open sands.
    const auto meadow = [&](Vector2 place) {
        float turf = (Noise::Hills(place / 6.5f, 61) + 0.35f * Noise::Hills(place / 2.8f, 62) - map.Sands()) * 3.5f;
        // A soft maximum written with SoftMin: each plant stands in turf that reaches about 2.3
        // around it, even amid sand.
        for (const Vector2 root : roots) turf = -Math::SoftMin(-turf, glm::distance(place, root) - 2.3f, 1.2f);
        return turf;
    };
    const auto raised = [&](Vector2 place) { return levels.size() > 1 ? levels[1].shore.At(place) + 0.8f : -FarAway; };

    const auto warp = [](Vector2 place) {
        const auto wind = [&](float size, int seed) {
            return Vector2(Noise::Hills(place / size, seed), Noise::Hills(place / size, seed + 1));
        };
        return place + 1.5f * wind(7, 11) + 0.5f * wind(2.4f, 13);
    };
    const auto toPath = [&](Vector2 place, Vector2 warped) {
        float distance = 9;
        for (const Line& path : paths) distance = Math::SoftMin(distance, path.Distance(warped), 1.6f);
        for (const Vector2 square : squares) {
            distance =
                Math::SoftMin(distance, glm::distance(place + 0.2f * (warped - place), square) - SquareRadius, 1.6f);
        }
        return distance;
    };

    bare = LandGrid(map);
    bare.Each([&](Vector2 place, float& value) {
        const Vector2 warped = warp(place);
        const float distance = toPath(place, warped);
        const float inland = glm::smoothstep(1.2f, 4.2f, Shore(place));
        const float sand = raised(place) > 0 ? 0 : beach.At(place);    // beaches end at the foot of cliffs
        // Below 0 is bare: within 0.74 of a path, or where sand wins. At the shore sand of 0.34 is
        // enough, as 0.42 / 1.25; far inland it would take 1.37 / 1.25, more than sand can be, so
        // beaches end there.
        value = Math::SoftMin(distance - 0.74f, (0.42f - sand * 1.25f + inland * 0.95f) * 2.6f, 0.5f);
        // Among sands all raised ground is green, so that its brim stands out against them.
        if (map.Sands() > 0) value = std::max(Math::SoftMin(value, meadow(warped), 0.5f), raised(place));
    });
    bare.Blur(0.35f);
    // Leaves trodden an empty grid, which At cannot read: ask for it only where the map has sands.
    if (map.Sands() == 0) return;
    trodden = LandGrid(map);
    trodden.Each([&](Vector2 place, float& value) { value = toPath(place, warp(place)); });
}

float LandForm::Height(const Level& level, Vector2 place) const {
    const float shore = level.shore.At(place);
    const float hills = 0.09f * Noise::Hills(place * 0.23f, 3) + 0.05f * Noise::Hills(place * 0.6f, 4);
    // No hills at the brim: they start 0.3 inside and are full at 2, so the edge of a level is
    // even.
    float height = level.height + hills * glm::smoothstep(0.3f, 2.0f, shore);
    if (level.height == 0) {
        // A beach sinks towards the water, from 3.4 inland on: in full sand by 0.39 at 1.7 and by
        // 0.78 at the shore.
        const float t = glm::clamp((3.4f - shore) / 3.4f, 0.0f, 1.0f);
        height -= beach.At(place) * 0.78f * t * t * (3 - 2 * t);
    }
    return height;
}

float LandForm::Height(Vector2 place) const {
    for (auto level = levels.rbegin(); level != levels.rend(); ++level) {
        if (level->shore.At(place) > 0) return Height(*level, place);
    }
    const float out = -Shore(place), sand = beach.At(place);
    constexpr float SeaFloor = LandShape::FloorHeight;
    // Off a beach the ground falls along a curve, by 0.76 at 2 out, and without sand it is at the
    // sea floor at once. GroundBuilder::Column uses the same curve, so change both together.
    return Math::Lerp(SeaFloor, std::max(SeaFloor, Height(levels[0], place) - out * (0.32f + 0.03f * out)),
                      sand * sand * (3 - 2 * sand));
}
