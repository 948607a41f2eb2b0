/*
 * Finds the mesh of a scattered kind and the box around its places.
 */
#include "Engine/Graphics/LandShape.h"

#include <glm/geometric.hpp>

#include "Engine/Graphics/GrassMeshes.h"
#include "Engine/Graphics/ModelShape.h"

void Scatter::FindMesh() {
    isGrass = GrassMeshes::Has(kind);
    if (isGrass) {
        mesh = GrassMeshes::Get(kind);
        return;
    }
    const auto shape = ModelShapes::Load("Models/" + kind);
    mesh = {shape, &shape->mesh};
    if (kind == "Boulder" || kind == "Hummock") solidRadius = shape->FootRadius() * 0.8f;
}

// Takes the farthest vertex from the origin as a radius, so the box holds however things are
// turned: a reach of 0.5 at size 2 adds 1 each way.
void Scatter::FindBounds() {
    float reach = 0;
    for (const MeshVertex& vertex : mesh->vertices) reach = std::max(reach, glm::length(vertex.position));
    bounds = {};
    for (const ScatterPlace& place : places) {
        bounds.Include(place.position - reach * place.size);
        bounds.Include(place.position + reach * place.size);
    }
}
