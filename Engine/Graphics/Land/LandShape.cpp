/*
 * Prepares pieces of land for drawing: finds the meshes of scattered things, the box around all
 * their places, and an order of ground triangles that splits plain ground from cliffs. FindMesh
 * has to run before FindBounds, which reads the mesh.
 */
#include "Engine/Graphics/Land/LandShape.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "Engine/Graphics/Land/GrassMeshes.h"
#include "Engine/Graphics/Models/ModelShape.h"

void Scatter::FindMesh() {
    isGrass = GrassMeshes::Has(kind);
    if (isGrass) {
        mesh = GrassMeshes::Get(kind);
        return;
    }
    const auto shape = ModelShapes::Load("Models/" + kind);
    // Points at a part of the shape but shares ownership of the whole, so the shape lives as long
    // as either mesh is held.
    mesh = {shape, &shape->mesh};
    shadow = {shape, &shape->shadow};
    if (isSolid) solidRadius = shape->FootRadius() * 0.8f;
}

void Scatter::FindBounds() {
    float reach = 0;
    // Measured from the mesh's origin in all directions, so the box holds however a place is
    // turned.
    for (const MeshVertex& vertex : mesh->vertices) reach = std::max(reach, glm::length(vertex.position));
    bounds = {};
    for (const ScatterPlace& place : places) {
        bounds.Include(place.position - reach * place.size);
        bounds.Include(place.position + reach * place.size);
    }
}

void LandChunk::PutCliffsLast() {
    const auto isCliff = [&](std::uint32_t index) {
        const LandVertex& vertex = ground.vertices[index];
        return vertex.cliff > 0.02f || vertex.position.y < -0.75f;
    };
    std::vector<std::uint32_t> first, last;
    for (std::size_t i = 0; i < ground.indices.size(); i += 3) {
        const auto triangle = ground.indices.begin() + std::ptrdiff_t(i);
        // One steep or low corner is enough to put the whole triangle last.
        std::vector<std::uint32_t>& part = std::any_of(triangle, triangle + 3, isCliff) ? last : first;
        part.insert(part.end(), triangle, triangle + 3);
    }
    // Counts indices, not triangles: 10 plain triangles give 30.
    cliffs = std::uint32_t(first.size());
    first.insert(first.end(), last.begin(), last.end());
    ground.indices = std::move(first);
}
