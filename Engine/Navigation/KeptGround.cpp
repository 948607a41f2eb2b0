/*
 * Splits the triangles of the sources among the tiles of a grid and returns the ground layers of
 * each tile, measuring just those tiles whose input has changed. MeasureGround sorts the
 * triangles, hashes what falls into each tile and compares that stamp with the one read from disk.
 * Tiles with an equal stamp keep their stored layers, the others go through MeasureTile. Index i
 * is the same tile in the pieces, the stored tiles and the result.
 */
#include "Engine/Navigation/KeptGround.h"

#include "Engine/Graphics/BakedFile.h"

using namespace GroundGrid;

// Reading and writing both run through here, so the order of these calls is the layout of a layer
// in the file.
static void Pack(Packer& packer, GroundLayer& layer) {
    packer(layer.bounds);
    packer(layer.width);
    packer(layer.depth);
    packer(layer.heights);
    packer(layer.areas);
    packer(layer.connections);
}

namespace {

struct KeptTile {
    std::uint64_t stamp = 0;    // of all that lies there
    std::vector<GroundLayer> layers;
};

using Pieces = std::vector<GroundPiece>;

std::vector<Pieces> SortIntoTiles(std::span<const NavigationSource> sources, std::span<const Bounds> sourceBounds,
                                  const Bounds& box, Vector2 first, int columns, int rows, float margin) {
    std::vector<Pieces> tiles(std::size_t(columns * rows));
    // Clamps before the cast, since a float far outside the range of int can't be converted. -1
    // and `count` stand for off the grid: with 4 columns, a triangle left of them gives x0 = 0 and
    // x1 = -1, one to the right x0 = 4 and x1 = 3, and neither loop runs.
    const auto tile = [](float place, float first, int count) {
        return int(std::clamp(std::floor(place / TileSize - first), -1.0f, float(count)));
    };
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const Bounds& bounds = sourceBounds[i];
        if (bounds.IsEmpty() || bounds.min.y > box.max.y || bounds.max.y < box.min.y) continue;
        const auto& [vertices, indices, isConvex] = sources[i].geometry;
        for (std::size_t j = 0; j < indices.size(); j += 3) {
            const Vector3 &a = vertices[indices[j]], &b = vertices[indices[j + 1]], &c = vertices[indices[j + 2]];
            // The margin puts a triangle near the edge of a tile into the neighbour's list as
            // well, because the border around that tile reaches over it.
            const Vector3 low = glm::min(a, glm::min(b, c)) - margin, high = glm::max(a, glm::max(b, c)) + margin;
            const int x0 = std::max(0, tile(low.x, first.x, columns)),
                      x1 = std::min(columns - 1, tile(high.x, first.x, columns));
            const int z0 = std::max(0, tile(low.z, first.y, rows)),
                      z1 = std::min(rows - 1, tile(high.z, first.y, rows));
            for (int z = z0; z <= z1; ++z) {
                for (int x = x0; x <= x1; ++x) {
                    Pieces& pieces = tiles[std::size_t(x + z * columns)];
                    // The triangles of one source come in a row, so looking at the last piece is
                    // enough to get one piece for each source in a tile. Pieces point into the
                    // caller's spans, which have to outlive them.
                    if (pieces.empty() || pieces.back().source != &sources[i]) {
                        pieces.push_back({&sources[i], &bounds, {}});
                    }
                    std::vector<int>& corners = pieces.back().corners;
                    corners.insert(corners.end(), {int(indices[j]), int(indices[j + 1]), int(indices[j + 2])});
                }
            }
        }
    }
    return tiles;
}

template <class T>
void Append(std::string& text, const T& value) {
    text.append(reinterpret_cast<const char*>(&value), sizeof(value));
}

// Hashes the positions of the corners rather than their indices, so renumbered vertices leave the
// stamp as it was. The number of corners goes in ahead of them to keep neighbouring pieces apart.
std::uint64_t StampOf(const Pieces& pieces) {
    std::string text;
    for (const GroundPiece& piece : pieces) {
        const ColliderGeometry& geometry = piece.source->geometry;
        Append(text, piece.source->area);
        Append(text, geometry.isConvex);
        Append(text, *piece.bounds);
        Append(text, piece.corners.size());
        for (const int corner : piece.corners) Append(text, geometry.vertices[std::size_t(corner)]);
    }
    return BakedFile::Hash(text);
}

void Pack(Packer& packer, KeptTile& tile) {
    packer(tile.stamp);
    packer(tile.layers);
}

}    // namespace

std::vector<std::vector<GroundLayer>> MeasureGround(const NavigationAgent& agent,
                                                    std::span<const NavigationSource> sources,
                                                    std::span<const Bounds> sourceBounds, const Bounds& box,
                                                    Vector2 first, int columns, int rows) {
    const float margin = float(BorderCells(agent)) * CellSize;
    const std::vector<Pieces> pieces = SortIntoTiles(sources, sourceBounds, box, first, columns, rows, margin);

    // The id of the agent is left out: two agents with the same measures and box share a file.
    std::string frame;    // what all tiles share
    for (const float value : {agent.radius, agent.height, agent.maxSlope, agent.climb}) Append(frame, value);
    Append(frame, box);
    const std::string name = "Ground/" + std::to_string(BakedFile::Hash(frame)), source = GROUND_MAKERS + frame;
    std::vector<KeptTile> tiles;
    if (const auto stored = BakedFile::Read(name, source)) {
        Packer packer(*stored);
        packer(tiles);
    }

    tiles.resize(pieces.size());
    bool isKept = true;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        const std::uint64_t stamp = StampOf(pieces[i]);
        if (tiles[i].stamp == stamp) continue;
        // With 4 columns, tile 6 lies in column 2 of row 1.
        const Vector2 corner = (first + Vector2(int(i) % columns, int(i) / columns)) * TileSize;
        tiles[i] = {stamp, MeasureTile(agent, pieces[i], corner, box)};
        isKept = false;
    }
    if (!isKept) {
        Packer packer;
        packer(tiles);
        BakedFile::Write(name, source, packer.Packed());
    }
    std::vector<std::vector<GroundLayer>> ground;
    // Moves the layers out, so this has to come after the tiles are packed.
    for (KeptTile& tile : tiles) ground.push_back(std::move(tile.layers));
    return ground;
}
