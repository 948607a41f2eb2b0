#pragma once
#include <cmath>
#include <cstdint>
#include <span>

#include "Engine/Navigation/NavigationSettings.h"
#include "Engine/Navigation/NavigationSource.h"

/// The ground is measured in cells, and meshed in tiles.
namespace GroundGrid {
constexpr float CellSize = 0.1f, CellHeight = 0.05f;
constexpr int TileCells = 50;
constexpr float TileSize = TileCells * CellSize;

/// The highest step, in cells.
inline int ClimbCells(const NavigationAgent& agent) { return int(agent.climb / CellHeight + 0.01f); }
}    // namespace GroundGrid

/// One floor of a tile: what is walkable on it for bodies of one size, before anything is carved.
struct GroundLayer {
    Bounds bounds;
    int width = 0, depth = 0;
    std::vector<std::uint8_t> heights;        // in cells above the bottom of the bounds
    std::vector<std::uint8_t> areas;          // one more than those of the settings; 0 is not walkable
    std::vector<std::uint8_t> connections;    // to the neighbours
};

/// The part of a source that lies at a tile.
struct GroundPiece {
    const NavigationSource* source;
    const Bounds* bounds;        // of the whole source
    std::vector<int> corners;    // of its triangles
};

/// How far around a tile the ground matters to it: neighbours take part in the erosion.
inline int BorderCells(const NavigationAgent& agent) {
    return int(std::ceil(agent.radius / GroundGrid::CellSize - 0.01f)) + 3;
}

/// The floors of the tile that begins at `corner`. Cells outside of the box are not walkable.
std::vector<GroundLayer> MeasureTile(const NavigationAgent& agent, std::span<const GroundPiece> pieces, Vector2 corner,
                                     const Bounds& box);
