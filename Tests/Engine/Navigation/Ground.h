/*
 * Makes the simple worlds that navigation is tried out on, with floors and walls as triangle
 * sources and obstacles as scene objects. Floor and Wall are both Blocks, set so that the floor's
 * top and the wall's foot meet at height 0.
 */
#pragma once
#include "Engine/Core/Random.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Scene/SceneObject.h"

/// A box as colliders give it.
inline NavigationSource Block(Vector3 center, Vector3 size, int area = 0) {
    NavigationSource source{.area = area};
    for (int i = 0; i < 8; ++i) {
        // The bits of i choose the sides, 1 for x, 2 for y and 4 for z: corner 5 is at +x, -y, +z.
        const Vector3 side(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f);
        source.geometry.vertices.push_back(center + side * size);
    }
    // Two triangles a side, wound so that (b - a) x (c - a) points outwards; 2, 6, 7 on top gives
    // +y.
    source.geometry.indices = {0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5, 0, 1, 5, 0, 5, 4,
                               2, 6, 7, 2, 7, 3, 0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6};
    return source;
}
/// Its top is at height 0.
inline NavigationSource Floor(float x, float z, float width, float depth, int area = 0) {
    return Block({x, -0.5f, z}, {width, 1, depth}, area);
}
inline NavigationSource Wall(float x, float z, float width, float depth) {
    return Block({x, 1.5f, z}, {width, 3, depth}, NavigationSource::NotWalkable);
}

inline Bounds BoxAround(const std::vector<NavigationSource>& sources) {
    Bounds bounds;
    for (const NavigationSource& source : sources) {
        for (const Vector3 vertex : source.geometry.vertices) bounds.Include(vertex);
    }
    bounds.max.y += 15;
    return bounds;
}

/// Somebody who stands and is in the way.
inline NavigationObstacle& Stander(Vector3 feet, float radius = 0.4f) {
    auto& obstacle = SceneObject::Create("Stander").Add<NavigationObstacle>();
    obstacle.SetShape(NavigationObstacle::Shape::Capsule);
    obstacle.SetCenter({0, 1, 0});
    obstacle.SetRadius(radius);
    obstacle.sceneObject().SetPosition(feet);
    return obstacle;
}
inline NavigationObstacle& Barrier(Vector3 center, Vector3 size) {
    // Placed by its middle, unlike a Stander, which is placed by its feet.
    auto& obstacle = SceneObject::Create("Barrier").Add<NavigationObstacle>();
    obstacle.SetSize(size);
    obstacle.sceneObject().SetPosition(center);
    return obstacle;
}
