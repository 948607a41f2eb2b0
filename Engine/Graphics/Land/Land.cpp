/*
 * Gives an island its form, its shape and its collider. Form and Shape ask LoadOrBake at first use
 * and then keep the result in memory; the function they pass makes it from the map. The Pack
 * functions list what goes to disk for each part. On creation the shape's ground, cones at solid
 * things and a sea floor are joined in one mesh collider, and active lands are listed per world.
 */
#include "Engine/Graphics/Land/Land.h"

#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/BakedFile.h"
#include "Engine/Graphics/Land/LandBuild.h"
#include "Engine/Physics/Colliders.h"

COMPONENT(Land)

template <class Vertex>
static void Pack(Packer& packer, Surface<Vertex>& surface) {
    // The same calls write and read, here and in each Pack below, so their order is the order in
    // the file. A change of order or members changes the format.
    packer(surface.vertices);
    packer(surface.indices);
    packer(surface.bounds);
}

static void Pack(Packer& packer, Scatter& scatter) {
    packer(scatter.kind);
    packer(scatter.isSolid);
    packer(scatter.places);
    // Only kind, solidity and places are stored. Mesh and bounds are found again after reading;
    // when writing, the scatter already has them.
    if (!packer.Unpacks()) return;
    scatter.FindMesh();
    scatter.FindBounds();
}

static void Pack(Packer& packer, LandChunk& chunk) {
    Pack(packer, chunk.ground);
    packer(chunk.cliffs);
    Pack(packer, chunk.water);
    packer(chunk.scatter);
}

static void Pack(Packer& packer, LandShape& shape) {
    packer(shape.chunks);
    Pack(packer, shape.farWater);
}

static void Pack(Packer& packer, LandGrid& grid) {
    packer(grid.corner);
    packer(grid.width);
    packer(grid.height);
    packer(grid.values);
}

static void Pack(Packer& packer, LandForm::Level& level) {
    packer(level.height);
    Pack(packer, level.shore);
}

static void Pack(Packer& packer, LandForm& form) {
    packer(form.levels);
    Pack(packer, form.beach);
    Pack(packer, form.bare);
}

namespace {

PerWorld<std::vector<Land*>> shown;

/// A steep cone where one cannot walk: nobody finds a place to stand on it or under it.
void AddCone(Vector3 foot, float radius, std::vector<Vector3>& corners, std::vector<std::uint32_t>& indices) {
    // Eight sides round one top. The base stays open, and lies below the foot so that no gap shows
    // on sloping ground.
    constexpr std::uint32_t Sides = 8;
    constexpr float Depth = 1, Height = 2.5f;
    const auto top = std::uint32_t(corners.size());
    corners.push_back(foot + Math::Up * Height);
    for (std::uint32_t i = 0; i < Sides; ++i) {
        // Widened so that the cone has the given radius at the height of the foot, not at its
        // base. For radius 1 the base is 3.5 / 2.5 = 1.4 wide, and one unit higher it is 1.
        const float angle = 2 * Math::Pi * float(i) / Sides, wide = radius * (Height + Depth) / Height;
        corners.push_back(foot + Vector3(wide * std::cos(angle), -Depth, wide * std::sin(angle)));
        // The base corners follow the top, hence the 1; the remainder joins the eighth to the
        // first.
        indices.insert(indices.end(), {top, top + 1 + (i + 1) % Sides, top + 1 + i});
    }
}

/// All ground as one surface, with the sea's floor around it.
void FillCollider(MeshCollider& collider, const LandShape& shape) {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    Bounds box;
    for (const LandChunk& chunk : shape.chunks) {
        const auto first = std::uint32_t(corners.size());
        for (const LandVertex& vertex : chunk.ground.vertices) corners.push_back(vertex.position);
        // Each chunk counts its vertices from 0, while the collider has one list for all. `first`
        // is taken before the chunk's corners and cones are added.
        for (const std::uint32_t index : chunk.ground.indices) indices.push_back(first + index);
        for (const Scatter& scatter : chunk.scatter) {
            if (scatter.solidRadius == 0) continue;
            for (const ScatterPlace& place : scatter.places) {
                AddCone(place.position, scatter.solidRadius * place.size, corners, indices);
            }
        }
        box.Include(chunk.water.bounds);
    }
    // Four corners round the water of all chunks, at the depth of the sea's floor. The indices
    // turn both triangles upwards, like the ground.
    const auto first = std::uint32_t(corners.size());
    for (const float z : {box.min.z, box.max.z}) {
        for (const float x : {box.min.x, box.max.x}) corners.emplace_back(x, LandShape::FloorHeight, z);
    }
    for (const std::uint32_t i : {0, 2, 1, 1, 2, 3}) indices.push_back(first + i);
    collider.SetMesh(std::move(corners), std::move(indices));
}

}    // namespace

const std::vector<Land*>& Land::Shown() { return *shown; }

const LandForm& Land::Form() const {
    if (!_form) {
        // The ending keeps the form apart from the shape, which is stored under the map's own
        // path.
        _form =
            LoadOrBake<LandForm>(map->Path() + "-form", LAND_MAKERS + map->Source(), [this] { return LandForm(*map); });
    }
    return *_form;
}

const LandShape& Land::Shape() const {
    if (!_shape) {
        _shape =
            LoadOrBake<LandShape>(map->Path(), LAND_MAKERS + map->Source(), [this] { return BuildLand(*map, Form()); });
    }
    return *_shape;
}

float Land::HeightAt(Vector3 place) const { return Form().Height({place.x, place.z}); }

// Level 0 must exist; its shore alone gives the line.
std::vector<Line> Land::ShoreLine(float inland) const { return Form().levels[0].shore.Contour(inland); }

void Land::OnCreated() {
    const Ref<MeshCollider> own = Get<MeshCollider>();
    // Asks for the whole shape, so the land is loaded or baked when its object is created, not
    // when it is first drawn.
    FillCollider(own ? *own : sceneObject().Add<MeshCollider>(), Shape());
}

void Land::OnActivated() { shown->push_back(this); }
// The list holds bare pointers, so a land has to leave it before it goes.
void Land::OnDeactivated() { std::erase(*shown, this); }
