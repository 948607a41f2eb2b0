/*
 * Gathers the geometry that meshes are built from, either out of a render mesh or out of the
 * colliders below an object. The collecting walks the tree from the root down and hands each child
 * the area that holds for its parent, unless a markup changes it.
 */
#include "Engine/Navigation/NavigationSource.h"

#include "Engine/Graphics/Mesh.h"
#include "Engine/Navigation/NavigationSettings.h"

NavigationSource NavigationSource::FromMesh(const Mesh& mesh, const Matrix4& place, int area) {
    NavigationSource source{.area = area};
    source.geometry = {.vertices = {}, .indices = mesh.indices, .isConvex = false};
    for (const MeshVertex& vertex : mesh.vertices) {
        // The 1 as fourth coordinate lets the matrix move the point as well as turn and scale it.
        source.geometry.vertices.push_back(place * Vector4(vertex.position, 1));
    }
    return source;
}

std::vector<NavigationSource> CollectNavigationSources(const SceneObject& root, unsigned layers, int area,
                                                       const std::vector<NavigationMarkup>& markups) {
    const unsigned obstacleLayers = NavigationSettings::Get().ObstacleLayers();
    std::vector<NavigationSource> sources;
    // A lambda can't name itself, so it gets itself as an argument. `area` is a copy: what a
    // markup changes holds for this object and those below, not for its siblings.
    const auto collect = [&](auto& self, const SceneObject& object, int area) -> void {
        for (const NavigationMarkup& markup : markups) {
            if (markup.root.Get() != &object) continue;
            // Returns before the children are visited, so everything below is left out, too, even
            // an object with a markup of its own.
            if (!markup.area) return;
            area = *markup.area;
        }
        const unsigned layer = 1u << object.Layer();
        for (Component* component : object.Components()) {
            const auto* collider = dynamic_cast<const Collider*>(component);
            if (!collider || !collider->IsActive() || collider->IsTrigger() || !(layer & layers)) continue;
            const bool isObstacle = layer & obstacleLayers;
            sources.push_back({collider->WorldGeometry(), isObstacle ? NavigationSource::NotWalkable : area, layer});
        }
        for (const SceneObject* child : object.Children()) self(self, *child, area);
    };
    collect(collect, root, area);
    return sources;
}
