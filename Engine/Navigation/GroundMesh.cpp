/*
 * Turns the measured floors of a box into a Detour mesh and keeps it in step with the holes. The
 * constructor checks its input, measures the ground once and marks all tiles as touched, but
 * builds no polygons. Touch marks the tiles around a hole; Update rebuilds the marked ones from
 * the uncut measurements and then renumbers the regions of the search. So the search finds no
 * ground before the first Update, and its region numbers fit the mesh only after LabelRegions has
 * run.
 */
#include "Engine/Navigation/GroundMesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourTileCacheBuilder.h>

#include <bit>
#include <cmath>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Core/Numbers.h"
#include "Engine/Navigation/Freed.h"
#include "Engine/Navigation/KeptGround.h"

using namespace GroundGrid;

namespace {

constexpr int MaxTiles = 1 << 12, MaxFloors = 1 << 13;
// Detour's 32-bit references also hold a salt that tells a new tile from the one before it, and
// Detour does not start with fewer than 10 bits for that. So 22 is all there is to share.
constexpr int NumberBits = 22;    // tiles and polygons share the bits of a number
constexpr float MaxHeight = 400;
constexpr float ContourError = 1.3f;      // in cells
constexpr float TouchingHeight = 0.1f;    // who stands on a roof does not block the room below it

[[noreturn]] void Refuse(const std::string& why) { throw std::invalid_argument("Navigation mesh: " + why); }

bool IsFinite(Vector3 v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }

void Check(const NavigationAgent& agent) {
    // Stated as what must hold, so that a NaN, which fails these comparisons, is refused as well.
    const bool isSound = agent.radius > 0 && agent.radius <= TileSize && agent.height > 0 && agent.height <= 20 &&
                         agent.climb >= 0 && agent.climb < agent.height && agent.maxSlope >= 0 && agent.maxSlope < 90;
    if (!isSound) Refuse("the sizes of agent " + Numbers::ToText(std::int64_t(agent.id)) + " make no sense");
}

Bounds CheckedBounds(const NavigationSource& source) {
    const auto& [vertices, indices, isConvex] = source.geometry;
    if (source.area < NavigationSource::NotWalkable || source.area >= NavigationSettings::MaxAreas) {
        Refuse("there is no area " + Numbers::ToText(std::int64_t(source.area)));
    }
    Bounds bounds;
    for (const Vector3 vertex : vertices) {
        if (!IsFinite(vertex)) Refuse("a source has corners at infinity");
        bounds.Include(vertex);
    }
    if (indices.size() % 3 != 0) Refuse("a source has an unfinished triangle");
    for (const std::uint32_t index : indices) {
        if (index >= vertices.size()) Refuse("a source has a triangle without corners");
    }
    return indices.empty() ? Bounds() : bounds;
}

void FreeContours(dtTileCacheContourSet* contours) {
    dtTileCacheAlloc allocator;
    dtFreeTileCacheContourSet(&allocator, contours);
}
void FreePolygons(dtTileCachePolyMesh* polygons) {
    dtTileCacheAlloc allocator;
    dtFreeTileCachePolyMesh(&allocator, polygons);
}

}    // namespace

void GroundMesh::FreeMesh::operator()(dtNavMesh* mesh) const { dtFreeNavMesh(mesh); }

GroundMesh::GroundMesh(const NavigationAgent& agent, std::span<const NavigationSource> sources, const Bounds& box)
    : _agent(agent) {
    Check(agent);
    std::vector<Bounds> bounds;
    for (const NavigationSource& source : sources) {
        bounds.push_back(CheckedBounds(source));
        if (source.area != NavigationSource::NotWalkable) _groundLayers |= source.layer;
    }

    int floors = 0;
    if (!box.IsEmpty()) {
        const Vector3 size = box.Size();
        if (!IsFinite(box.min) || !IsFinite(size) || size.y > MaxHeight) Refuse("the box to build in has no sane size");
        // Borders at multiples of the tile size: they run through the middle of the land tiles that open one by one,
        // and each of those touches four of ours instead of nine.
        const Vector2 first(std::floor(box.min.x / TileSize), std::floor(box.min.z / TileSize));
        // Both ends round down, and the + 1 counts the last tile in. A box from -3 to 12 covers
        // tiles -1 to 2: four columns, with the origin at -5.
        const Vector2 last(std::floor(box.max.x / TileSize), std::floor(box.max.z / TileSize));
        const Vector2 count = last - first + 1.0f;
        // Compared as floats, before the casts, since a huge box would overflow an int.
        if (count.x * count.y > MaxTiles) Refuse("the box to build in is too large");
        _origin = {first.x * TileSize, box.min.y, first.y * TileSize};
        _columns = int(count.x);
        _rows = int(count.y);
        _tiles.resize(std::size_t(_columns * _rows));
        auto measured = MeasureGround(agent, sources, bounds, box, first, _columns, _rows);
        for (int i = 0; i < int(_tiles.size()); ++i) {
            _tiles[std::size_t(i)].layers = std::move(measured[std::size_t(i)]);
            floors += int(_tiles[std::size_t(i)].layers.size());
            TouchTile(i);
        }
        if (floors > MaxFloors) Refuse("the ground has too many floors");
    }

    _mesh.reset(dtAllocNavMesh());
    // Each floor takes a tile of its own in the Detour mesh; the bits that are left number its
    // polygons. 300 floors need 9 bits, which makes 512 tiles of up to 8192 polygons.
    const int tileBits = std::bit_width(unsigned(std::max(floors, 2) - 1));
    dtNavMeshParams params{.tileWidth = TileSize,
                           .tileHeight = TileSize,
                           .maxTiles = 1 << tileBits,
                           .maxPolys = 1 << (NumberBits - tileBits)};
    std::copy_n(&_origin.x, 3, params.orig);
    _mesh->init(&params);
    // The search keeps a reference to the mesh. It is declared after it, and so is destroyed
    // first.
    _search = std::make_unique<GroundSearch>(*_mesh, agent);
}

GroundMesh::~GroundMesh() = default;

void GroundMesh::TouchTile(int index) {
    if (!std::exchange(_tiles[std::size_t(index)].isTouched, true)) _touched.push_back(index);
}

void GroundMesh::Touch(const Hole& hole) {
    const float reach = hole.Reach() + _agent.radius + CellSize;
    // Clamped before the cast, to one step outside of the grid on either side. With 10 columns, a
    // hole far to the right gives x0 = 10 and x1 = 9, one far to the left x0 = 0 and x1 = -1, and
    // the loops do nothing.
    const auto tile = [](float value, float origin, int count) {
        return int(std::clamp(std::floor((value - origin) / TileSize), -1.0f, float(count)));
    };
    const int x0 = std::max(0, tile(hole.center.x - reach, _origin.x, _columns));
    const int x1 = std::min(_columns - 1, tile(hole.center.x + reach, _origin.x, _columns));
    const int z0 = std::max(0, tile(hole.center.y - reach, _origin.z, _rows));
    const int z1 = std::min(_rows - 1, tile(hole.center.y + reach, _origin.z, _rows));
    for (int z = z0; z <= z1; ++z) {
        for (int x = x0; x <= x1; ++x) TouchTile(x + z * _columns);
    }
}

// Needs all holes that exist, not just the new ones: each touched floor is cut afresh from the
// measured ground, so a hole left out of the list is ground again there.
void GroundMesh::Update(std::span<const Hole> holes) {
    if (_touched.empty()) return;
    for (const int index : _touched) {
        Tile& tile = _tiles[std::size_t(index)];
        tile.isTouched = false;
        for (int floor = 0; floor < int(tile.layers.size()); ++floor) {
            Rebuild(index % _columns, index / _columns, floor, holes);
        }
    }
    _touched.clear();
    _search->LabelRegions();
}

/// Nobody's middle comes nearer to the hole than the radius.
static void Cut(const Hole& hole, const NavigationAgent& agent, const GroundLayer& layer,
                std::vector<std::uint8_t>& areas) {
    const Vector2 corner(layer.bounds.min.x, layer.bounds.min.z);
    const Vector2 place = (hole.center - corner) / CellSize;
    const float reach = (hole.Reach() + agent.radius) / CellSize;
    const auto cell = [](float value, int count) { return int(std::clamp(value, 0.0f, float(count))); };
    // The upper end is exclusive, hence the + 1. With the place at 10.4 and a reach of 3.2, cells
    // 7 to 13 are tested; the middle of cell 14 is already 4.1 away.
    const int x0 = cell(place.x - reach, layer.width), x1 = cell(place.x + reach + 1, layer.width);
    const int z0 = cell(place.y - reach, layer.depth), z1 = cell(place.y + reach + 1, layer.depth);
    for (int z = z0; z < z1; ++z) {
        for (int x = x0; x < x1; ++x) {
            const std::size_t i = std::size_t(x + z * layer.width);
            if (!areas[i] || hole.Distance(corner + (Vector2(x, z) + 0.5f) * CellSize) > agent.radius) continue;
            const float ground = layer.bounds.min.y + float(layer.heights[i]) * CellHeight;
            // The body standing here must reach into the height of the hole by more than the
            // tolerance. For a hole from 0 to 2, ground at 1.95 stays walkable, ground at 1.8 does
            // not.
            if (ground < hole.top - TouchingHeight && ground + agent.height > hole.bottom + TouchingHeight) {
                areas[i] = 0;
            }
        }
    }
}

void GroundMesh::Rebuild(int column, int row, int floor, std::span<const Hole> holes) {
    // Detour refuses a tile where one already stands, so the old one goes first. If there is none,
    // the reference is 0 and nothing is removed.
    _mesh->removeTile(_mesh->getTileRefAt(column, row, floor), nullptr, nullptr);

    const GroundLayer& ground = _tiles[std::size_t(column + row * _columns)].layers[std::size_t(floor)];
    // The holes are cut into a copy, as the measured areas must survive for the next rebuild.
    std::vector<std::uint8_t> areas = ground.areas, regions(areas.size(), 0xff);
    for (const Hole& hole : holes) Cut(hole, _agent, ground, areas);
    if (std::all_of(areas.begin(), areas.end(), [](std::uint8_t area) { return area == 0; })) return;

    dtTileCacheLayerHeader header{};
    header.width = static_cast<unsigned char>(ground.width);
    header.height = static_cast<unsigned char>(ground.depth);
    // Detour wants writable pointers, but only reads the heights and connections. The regions are
    // the output of the first step and the input of the second.
    dtTileCacheLayer layer{.header = &header,
                           .heights = const_cast<std::uint8_t*>(ground.heights.data()),
                           .areas = areas.data(),
                           .cons = const_cast<std::uint8_t*>(ground.connections.data()),
                           .regs = regions.data()};
    dtTileCacheAlloc allocator;
    const int climb = ClimbCells(_agent);
    const Freed<dtTileCacheContourSet, FreeContours> contours(dtAllocTileCacheContourSet(&allocator));
    const Freed<dtTileCachePolyMesh, FreePolygons> mesh(dtAllocTileCachePolyMesh(&allocator));
    const bool isBuilt = dtStatusSucceed(dtBuildTileCacheRegions(&allocator, layer, climb)) &&
                         dtStatusSucceed(dtBuildTileCacheContours(&allocator, layer, climb, ContourError, *contours)) &&
                         dtStatusSucceed(dtBuildTileCachePolyMesh(&allocator, *contours, *mesh));
    if (isBuilt && mesh->npolys == 0) return;
    // Areas in the layer are one more than those of the settings, and the flags undo that: area 3
    // is stored as 4 and gets bit 3, which is what the mask of a filter is compared with.
    for (int i = 0; i < mesh->npolys; ++i) mesh->flags[i] = static_cast<unsigned short>(1u << (mesh->areas[i] - 1));

    dtNavMeshCreateParams params{};
    params.verts = mesh->verts;
    params.vertCount = mesh->nverts;
    params.polys = mesh->polys;
    params.polyAreas = mesh->areas;
    params.polyFlags = mesh->flags;
    params.polyCount = mesh->npolys;
    params.nvp = DT_VERTS_PER_POLYGON;
    params.walkableHeight = _agent.height;
    params.walkableRadius = _agent.radius;
    params.walkableClimb = _agent.climb;
    params.tileX = column;
    params.tileY = row;
    params.tileLayer = floor;
    params.cs = CellSize;
    params.ch = CellHeight;
    std::copy_n(&ground.bounds.min.x, 3, params.bmin);
    std::copy_n(&ground.bounds.max.x, 3, params.bmax);
    unsigned char* data = nullptr;
    int size = 0;
    if (isBuilt && dtCreateNavMeshData(&params, &data, &size) &&
        dtStatusSucceed(_mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr))) {
        return;
    }
    // Once addTile succeeds, the mesh owns the data and frees it with the tile. Otherwise it is
    // still ours, or null if nothing was created, which dtFree accepts.
    dtFree(data);
    Log::Error("A piece of the navigation mesh could not be built around " + Numbers::ToText(ground.bounds.Center().x) +
               ", " + Numbers::ToText(ground.bounds.Center().z));
}
