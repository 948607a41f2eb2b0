/*
 * Answers questions about walkable ground by passing them to the mesh that the current world holds
 * for the agent. Build puts such a mesh there, Sample and FindPath look it up by the agent's id
 * and fail if there is none.
 */
#include "Engine/Navigation/NavigationMesh.h"

#include "Engine/Navigation/GroundMesh.h"
#include "Engine/Navigation/NavigationWorld.h"
#include "Engine/Physics/Physics.h"

namespace {

/// The mesh is flat between its corners. The ground itself is not, but nothing lies over it that a ray could hit first.
Vector3 OnGround(Vector3 point, unsigned layers) {
    // The ray starts 1 above the point and goes 2 down, so it finds ground up to 1 higher or lower
    // than the mesh.
    constexpr float MaxError = 1;
    const CastHit hit = Physics::Ray(point + Math::Up * MaxError, -Math::Up, 2 * MaxError, {.layers = layers});
    return hit ? hit.point : point;
}

}    // namespace

void NavigationMesh::Build(const NavigationAgent& agent, std::span<const NavigationSource> sources,
                           const Bounds& bounds) {
    // The new mesh is complete before Add drops the old one, so an exception from its constructor
    // leaves the old one in place.
    NavigationWorld::Now().Add(std::make_unique<GroundMesh>(agent, sources, bounds));
}

void NavigationMesh::Clear() { NavigationWorld::Now().Clear(); }

bool NavigationMesh::Sample(Vector3 position, float maxDistance, const NavigationFilter& filter, NavigationHit& hit) {
    hit = {};
    const GroundMesh* mesh = NavigationWorld::Now().Find(filter.agentId);
    if (!mesh) return false;
    const auto found = mesh->Search().Nearest(position, maxDistance, filter);
    if (!found) return false;
    hit.position = OnGround(*found, mesh->GroundLayerMask());
    // Measured to the point on the ground, so it can come out a little above `maxDistance`.
    hit.distance = glm::distance(position, hit.position);
    return true;
}

bool NavigationMesh::FindPath(Vector3 from, Vector3 to, const NavigationFilter& filter, NavigationPath& path) {
    path.status = NavigationPathStatus::Invalid;
    path.corners.clear();
    NavigationWorld& world = NavigationWorld::Now();
    if (const GroundMesh* mesh = world.Find(filter.agentId)) {
        mesh->Search().FindPath(from, to, filter, world.Links(), path);
    }
    return path.status != NavigationPathStatus::Invalid;
}
