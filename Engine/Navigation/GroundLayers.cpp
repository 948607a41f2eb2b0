/*
 * Measures the ground of one tile for the navigation mesh with Recast. The pieces go into one
 * heightfield that reaches beyond the tile by a border, convex ones as filled columns and others
 * as bare triangles. Filters then take away what an agent cannot stand on, and the rest is
 * narrowed by its radius and split into layers, which are copied out. The steps share one context
 * and must keep their order, as each works on what the last one left.
 */
#include "Engine/Navigation/GroundLayers.h"

#include <Recast.h>

#include <algorithm>
#include <cmath>

#include "Engine/Core/Log.h"
#include "Engine/Navigation/Freed.h"

using namespace GroundGrid;

namespace {

using Heightfield = Freed<rcHeightfield, rcFreeHeightField>;
constexpr int AnyHeight = 1;    // spans of one solid are joined again anyway

class Context : public rcContext {
    void doLog(rcLogCategory category, const char* message, int) override {
        if (category == RC_LOG_ERROR) Log::Error(std::string("Navigation mesh: ") + message);
    }
};

Heightfield MakeHeightfield(Context& context, int width, int depth, Vector3 low, Vector3 high) {
    Heightfield field(rcAllocHeightfield());
    rcCreateHeightfield(&context, *field, width, depth, &low.x, &high.x, CellSize, CellHeight);
    return field;
}

// The field has to be set before AddSolid, which reads its corner and size. Making it takes the
// context, so it is filled in after construction.
struct Measuring {
    const NavigationAgent& agent;
    int climb;
    Context context;
    Heightfield field;

    void AddTriangles(const GroundPiece& piece, rcHeightfield& to, int mergedHeight) {
        const NavigationSource& source = *piece.source;
        const std::vector<Vector3>& vertices = source.geometry.vertices;
        const int count = int(piece.corners.size() / 3);
        const int* corners = piece.corners.data();
        std::vector<unsigned char> areas(std::size_t(count), RC_NULL_AREA);
        // Triangles of what is not walkable keep the null area but are still rasterized, so that
        // they block.
        if (source.area != NavigationSource::NotWalkable) {
            rcMarkWalkableTriangles(&context, agent.maxSlope, &vertices[0].x, int(vertices.size()), corners, count,
                                    areas.data());
            for (unsigned char& area : areas) {
                // Shifted by one, because 0 is the null area: source area 0 becomes 1.
                if (area != RC_NULL_AREA) area = static_cast<unsigned char>(source.area + 1);
            }
        }
        rcRasterizeTriangles(&context, &vertices[0].x, int(vertices.size()), corners, areas.data(), count, to,
                             mergedHeight);
    }

    /// Triangles are only a skin: without a filling, the inside of a rock would be ground.
    void AddSolid(const GroundPiece& piece) {
        const Bounds& bounds = *piece.bounds;
        const auto cell = [](float from, float to, float size) { return int(std::floor((to - from) / size)); };
        // Columns outside the field are cut off; a piece wholly beside it ends with x0 > x1 or z0
        // > z1.
        const int x0 = std::max(0, cell(field->bmin[0], bounds.min.x, CellSize));
        const int z0 = std::max(0, cell(field->bmin[2], bounds.min.z, CellSize));
        const int x1 = std::min(field->width - 1, cell(field->bmin[0], bounds.max.x, CellSize));
        const int z1 = std::min(field->height - 1, cell(field->bmin[2], bounds.max.z, CellSize));
        if (x0 > x1 || z0 > z1) return;
        // The solid may reach out of the box above and below.
        const int lift = cell(field->bmin[1], bounds.min.y, CellHeight);
        // The small field starts on a cell corner of the large one, so that their cells differ
        // only by x0, z0 and lift.
        const Vector3 low(field->bmin[0] + float(x0) * CellSize, field->bmin[1] + float(lift) * CellHeight,
                          field->bmin[2] + float(z0) * CellSize);
        const Vector3 high(field->bmin[0] + float(x1 + 1) * CellSize, bounds.max.y + CellHeight,
                           field->bmin[2] + float(z1 + 1) * CellSize);
        const Heightfield solid = MakeHeightfield(context, x1 - x0 + 1, z1 - z0 + 1, low, high);
        AddTriangles(piece, *solid, AnyHeight);
        for (int z = 0; z < solid->height; ++z) {
            for (int x = 0; x < solid->width; ++x) {
                const rcSpan* span = solid->spans[x + z * solid->width];
                if (!span) continue;
                // A convex solid fills a column from its lowest span to its highest, and the top
                // one gives the area. With a lift of -5, spans reaching from 0 to 12 become one
                // from 0 to 7.
                const int bottom = std::max(0, int(span->smin) + lift);
                while (span->next) span = span->next;
                const int top = std::min(int(span->smax) + lift, RC_SPAN_MAX_HEIGHT);
                if (top <= bottom) continue;
                rcAddSpan(&context, *field, x0 + x, z0 + z, static_cast<unsigned short>(bottom),
                          static_cast<unsigned short>(top), static_cast<unsigned char>(span->area), climb);
            }
        }
    }
};

GroundLayer Take(const rcHeightfieldLayer& from, const Bounds& box) {
    GroundLayer layer{.width = from.width, .depth = from.height};
    layer.bounds.min = {from.bmin[0], from.bmin[1], from.bmin[2]};
    layer.bounds.max = {from.bmax[0], from.bmax[1], from.bmax[2]};
    const std::size_t count = std::size_t(from.width * from.height);
    layer.heights.assign(from.heights, from.heights + count);
    layer.areas.assign(from.areas, from.areas + count);
    layer.connections.assign(from.cons, from.cons + count);
    for (std::size_t i = 0; i < count; ++i) {
        // Cell 23 of a layer 10 wide is column 3 of row 2, so its middle lies 3.5 and 2.5 cells
        // from the corner. A cell whose middle is outside the box stops being ground.
        const float x = layer.bounds.min.x + (float(i % std::size_t(layer.width)) + 0.5f) * CellSize;
        const float z = layer.bounds.min.z + (float(i / std::size_t(layer.width)) + 0.5f) * CellSize;
        if (x < box.min.x || x > box.max.x || z < box.min.z || z > box.max.z) layer.areas[i] = 0;
    }
    return layer;
}

}    // namespace

std::vector<GroundLayer> MeasureTile(const NavigationAgent& agent, std::span<const GroundPiece> pieces, Vector2 corner,
                                     const Bounds& box) {
    if (pieces.empty()) return {};
    // The 0.01 absorbs rounding: a quotient of 2.001 gives 2 cells, not 3, while 2.1 still gives
    // 3.
    const int radius = int(std::ceil(agent.radius / CellSize - 0.01f));
    const int height = int(std::ceil(agent.height / CellHeight - 0.01f));
    const int climb = ClimbCells(agent);
    // The border lets erosion and the ledge filter see the ground next door; without it a tile
    // would lose a strip along its edges.
    const int border = BorderCells(agent);
    const int width = TileCells + 2 * border;
    const float margin = float(border) * CellSize;
    const Vector3 low(corner.x - margin, box.min.y, corner.y - margin);
    const Vector3 high(corner.x + TileSize + margin, box.max.y, corner.y + TileSize + margin);

    Measuring measuring{agent, climb, {}, nullptr};
    Context& context = measuring.context;
    measuring.field = MakeHeightfield(context, width, width, low, high);
    rcHeightfield& field = *measuring.field;
    for (const GroundPiece& piece : pieces) {
        if (piece.source->geometry.isConvex) {
            measuring.AddSolid(piece);
        } else {
            measuring.AddTriangles(piece, field, climb);
        }
    }

    // This filter gives ground back and the next two take it away, so it comes first, or it would
    // undo their work.
    rcFilterLowHangingWalkableObstacles(&context, climb, field);
    rcFilterLedgeSpans(&context, height, climb, field);
    rcFilterWalkableLowHeightSpans(&context, height, field);
    const Freed<rcCompactHeightfield, rcFreeCompactHeightfield> compact(rcAllocCompactHeightfield());
    rcBuildCompactHeightfield(&context, height, climb, field, *compact);
    rcErodeWalkableArea(&context, radius, *compact);
    const Freed<rcHeightfieldLayerSet, rcFreeHeightfieldLayerSet> found(rcAllocHeightfieldLayerSet());
    rcBuildHeightfieldLayers(&context, *compact, border, height, *found);

    std::vector<GroundLayer> layers;
    // The layers are copied because the set is freed on return; Recast has already cut off the
    // border.
    for (int i = 0; i < found->nlayers; ++i) layers.push_back(Take(found->layers[i], box));
    return layers;
}
