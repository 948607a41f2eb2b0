#include "Engine/Graphics/Land.h"

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/LandForm.h"
#include "Engine/Physics/Colliders.h"

COMPONENT(Land)

namespace {

PerWorld<std::vector<Land*>> shown;

/// All ground as one surface, with the sea's floor around it.
void FillCollider(MeshCollider& collider, const LandShape& shape) {
    std::vector<Vector3> corners;
    std::vector<std::uint32_t> indices;
    Bounds box;
    for (const LandChunk& chunk : shape.chunks) {
        const auto first = std::uint32_t(corners.size());
        for (const LandVertex& vertex : chunk.ground.vertices) corners.push_back(vertex.position);
        for (const std::uint32_t index : chunk.ground.indices) indices.push_back(first + index);
        box.Include(chunk.water.bounds);
    }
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
    if (!_form) _form = std::make_shared<const LandForm>(*map);
    return *_form;
}

const LandShape& Land::Shape() const {
    if (!_shape) _shape = std::make_shared<const LandShape>(BuildLand(*map, Form()));
    return *_shape;
}

float Land::HeightAt(Vector3 place) const { return Form().Height({place.x, place.z}); }

void Land::OnCreated() {
    const Ref<MeshCollider> own = Get<MeshCollider>();
    FillCollider(own ? *own : sceneObject().Add<MeshCollider>(), Shape());
}

void Land::OnActivated() { shown->push_back(this); }
void Land::OnDeactivated() { std::erase(*shown, this); }
