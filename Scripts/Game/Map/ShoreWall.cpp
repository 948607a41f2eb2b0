/*
 * Builds one mesh collider along the shore when it is created. Each piece of shore line becomes an
 * upright rectangle, unless it starts north of the limit or at a bridge or pier.
 */
#include "Scripts/Game/Map/ShoreWall.h"

#include "Engine/Graphics/Land/Land.h"
#include "Engine/Graphics/Land/LandForm.h"
#include "Engine/Physics/Colliders.h"

COMPONENT(ShoreWall)

namespace {

constexpr float Inland = 0, Height = 3;    // further out, it would miss the mouths of narrow coves
constexpr float BridgeWidth = 2;

/// Bridges and piers lead from south to north.
bool IsBridge(const LandMap& map, Vector2 place) {
    const glm::ivec2 tile(glm::round(place / LandMap::Tile));
    // Tile centres lie at multiples of the tile size. With a width of 2, a place more than 1 to
    // the side of the centre line is no bridge.
    if (std::abs(place.x - float(tile.x) * LandMap::Tile) > BridgeWidth / 2) return false;
    const auto isBridge = [&](int z) {
        const LandKind kind = map.At({tile.x, z}).kind;
        return kind == LandKind::Bridge || kind == LandKind::Pier;
    };
    // The nearest tile may be the land that the bridge starts from, so its neighbours to the north
    // and south count too.
    return isBridge(tile.y) || isBridge(tile.y + 1) || isBridge(tile.y - 1);
}

}    // namespace

void ShoreWall::OnCreated() {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    for (const Line& line : _land->ShoreLine(Inland)) {
        if (line.from.y > _northEnd || IsBridge(_land->Map(), line.from)) continue;
        const auto first = std::uint32_t(corners.size());
        for (const Vector2 end : {line.from, line.to}) {
            corners.insert(corners.end(), {{end.x, -Height, end.y}, {end.x, Height, end.y}});
        }
        // Each line adds low and high corners at its start, then at its end. The second line has
        // first = 4 and gives 4, 5, 6 and 6, 5, 7.
        for (const std::uint32_t i : {0, 1, 2, 2, 1, 3}) indices.push_back(first + i);
    }
    sceneObject().Add<MeshCollider>().SetMesh(std::move(corners), std::move(indices));
}
