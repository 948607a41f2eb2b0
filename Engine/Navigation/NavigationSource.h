#pragma once
#include <optional>
#include <vector>

#include "Engine/Physics/Collider.h"

struct Mesh;

/// A piece of what the meshes are built from.
struct NavigationSource {
    static constexpr int NotWalkable = -1;

    ColliderGeometry geometry;
    int area = 0;          // see NavigationSettings
    unsigned layer = 0;    // the bit of its layer, if rays can find it

    static NavigationSource FromMesh(const Mesh& mesh, const Matrix4& place, int area);
};

/// What is different about one object and all that is below it.
struct NavigationMarkup {
    Ref<SceneObject> root;
    std::optional<int> area{};    // without one, it is left out of the build
};

/// The active colliders on these layers, on `root` and below, without triggers. The innermost markup counts.
std::vector<NavigationSource> CollectNavigationSources(const SceneObject& root, unsigned layers, int area,
                                                       const std::vector<NavigationMarkup>& markups = {});
