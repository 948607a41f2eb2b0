/*
 * Turns a map into the ground of an island: first the LandForm, from it the LandShape, each made
 * when first asked for and then kept. On creation the shape's ground, pillars round solid things
 * and a sea floor become one mesh collider. Heights and shore lines come from the form alone.
 * Active lands are listed per world.
 */
#include "Engine/Graphics/Land.h"

#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/LandForm.h"
#include "Engine/Physics/Colliders.h"

COMPONENT(Land)

namespace {

PerWorld<std::vector<Land*>> shown;

/// A pillar round what one cannot walk through.
void AddPillar(Vector3 foot, float radius, std::vector<Vector3>& corners, std::vector<std::uint32_t>& indices) {
    constexpr std::uint32_t Sides = 8;
    constexpr float Height = 2;
    const auto first = std::uint32_t(corners.size());
    for (std::uint32_t i = 0; i < Sides; ++i) {
        const float angle = 2 * Math::Pi * float(i) / Sides;
        const Vector3 corner = foot + radius * Vector3(std::cos(angle), 0, std::sin(angle));
        corners.insert(corners.end(), {corner - Math::Up, corner + Math::Up * Height});
        // Each side adds two corners, the lower first, so lower ones have even offsets. The
        // remainder closes the ring: side 7 joins offset 14 to offset 0.
        const std::uint32_t low = first + 2 * i, next = first + 2 * ((i + 1) % Sides);
        indices.insert(indices.end(), {low, low + 1, next, next, low + 1, next + 1});
        // Closes the top as a fan round the first upper corner; it takes 6 triangles for 8 sides,
        // so the first two rounds add none. The bottom stays open.
        if (i > 1) indices.insert(indices.end(), {first + 1, low + 1, low - 1});
    }
}

/// All ground as one surface, with the sea's floor around it.
void FillCollider(MeshCollider& collider, const LandShape& shape) {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    Bounds box;
    for (const LandChunk& chunk : shape.chunks) {
        // Indices count from 0 within each chunk, so they are shifted by the corners already
        // there.
        const auto first = std::uint32_t(corners.size());
        for (const LandVertex& vertex : chunk.ground.vertices) corners.push_back(vertex.position);
        for (const std::uint32_t index : chunk.ground.indices) indices.push_back(first + index);
        for (const Scatter& scatter : chunk.scatter) {
            // A radius of zero marks what one can walk through.
            if (scatter.solidRadius == 0) continue;
            for (const ScatterPlace& place : scatter.places) {
                AddPillar(place.position, scatter.solidRadius * place.size, corners, indices);
            }
        }
        box.Include(chunk.water.bounds);
    }
    // The floor spans the water of all chunks, so the box is complete only after the loop.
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
    // Needs a map. The result is kept, so later changes to the map do not show.
    if (!_form) _form = std::make_shared<const LandForm>(*map);
    return *_form;
}

const LandShape& Land::Shape() const {
    if (!_shape) _shape = std::make_shared<const LandShape>(BuildLand(*map, Form()));
    return *_shape;
}

float Land::HeightAt(Vector3 place) const { return Form().Height({place.x, place.z}); }

std::vector<Line> Land::ShoreLine(float inland) const { return Form().levels[0].shore.Contour(inland); }

void Land::OnCreated() {
    // A collider already on the object is refilled rather than joined by a second one.
    const Ref<MeshCollider> own = Get<MeshCollider>();
    FillCollider(own ? *own : sceneObject().Add<MeshCollider>(), Shape());
}

void Land::OnActivated() { shown->push_back(this); }
void Land::OnDeactivated() { std::erase(*shown, this); }
