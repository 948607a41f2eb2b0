#pragma once
#include <span>

#include "Engine/Navigation/NavigationPath.h"
#include "Engine/Navigation/NavigationSource.h"

/// Where bodies can walk: a mesh for each size of them. Obstacles carve it and links join it, in force at once.
///
///     const auto sources = CollectNavigationSources(island, Layers::Mask({"Ground"}), 0);
///     for (const auto& agent : NavigationSettings::Get().Agents()) NavigationMesh::Build(agent, sources, box);
///     NavigationMesh::FindPath(position, goal, NavigationFilter(0, ~0u), path);
namespace NavigationMesh {

/// Replaces the mesh of this agent. Throws std::invalid_argument, and keeps the old one, if the input makes no sense.
void Build(const NavigationAgent& agent, std::span<const NavigationSource> sources, const Bounds& bounds);
/// Removes all meshes. Without one, nothing is found.
void Clear();

/// The nearest walkable point within the distance. Without one, `hit` lies at infinity.
bool Sample(Vector3 position, float maxDistance, const NavigationFilter& filter, NavigationHit& hit);
/// False if there is no way at all. A partial one ends as near to the target as it gets; one that ends where it starts
/// has a single corner. Both ends may stand a little off the mesh, as bodies in their own holes do.
bool FindPath(Vector3 from, Vector3 to, const NavigationFilter& filter, NavigationPath& path);

}    // namespace NavigationMesh
