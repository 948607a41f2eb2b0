/*
 * Turns the settings of box, sphere, capsule and mesh colliders into Bullet shapes of the right
 * size. Setters that find a new value store it and call Reshape, and MakeShape later builds the
 * shape for the scale it is given. That scale is negative along mirrored axes: the simple shapes
 * drop the sign, while meshes keep it. Meshes are checked when they are set and again when their
 * shape is made.
 */
#include "Engine/Physics/Colliders.h"

#include <BulletCollision/CollisionShapes/btEmptyShape.h>
#include <LinearMath/btConvexHullComputer.h>

#include "Engine/Graphics/Mesh.h"
#include "Engine/Physics/PhysicsWorld.h"

namespace {

struct Triangles {
    // In one place for good: it points into itself.
    std::unique_ptr<btTriangleMesh> triangles = std::make_unique<btTriangleMesh>();
};
// The order of the bases matters: the triangles have to exist before the Bullet shape is built on
// them, and they are destroyed after it.
struct TriangleShape final : Triangles, btBvhTriangleMeshShape {
    explicit TriangleShape(Triangles mesh) : Triangles(std::move(mesh)), btBvhTriangleMeshShape(triangles.get(), true) {
        setMargin(0);
    }
};

}    // namespace

COMPONENT(BoxCollider)
COMPONENT(SphereCollider)
COMPONENT(CapsuleCollider)
COMPONENT(MeshCollider)

// Bullet rounds the edges of shapes by a margin, and characters would dip into every seam: static ones do without.

void BoxCollider::SetSize(Vector3 value) {
    if (size == value) return;
    size = value;
    Reshape();
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vector3 scale) const {
    // Bullet wants half sizes: a size of (2, 1, 1) scaled by (1, -3, 1) gives (1, 1.5, 0.5).
    auto shape = std::make_unique<btBoxShape>(ToBullet(glm::abs(size * scale) * 0.5f));
    shape->setMargin(0);
    return shape;
}

void SphereCollider::SetRadius(float value) {
    if (radius == value) return;
    radius = value;
    Reshape();
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vector3 scale) const {
    scale = glm::abs(scale);
    // A sphere cannot be stretched, so the largest axis decides: radius 0.5 scaled by (1, 2, -3)
    // becomes 1.5.
    return std::make_unique<btSphereShape>(radius * std::max({scale.x, scale.y, scale.z}));
}

void CapsuleCollider::SetRadius(float value) {
    if (radius == value) return;
    radius = value;
    Reshape();
}

void CapsuleCollider::SetHeight(float value) {
    if (height == value) return;
    height = value;
    Reshape();
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vector3 scale) const {
    return UprightCapsule(radius, height, scale);
}

void MeshCollider::OnStarted() {
    // Having no mesh is an error only from here on; until then MakeShape makes do with an empty
    // shape.
    if (vertices.empty()) throw std::logic_error(sceneObject().Path() + ": the mesh collider has no mesh");
}

void MeshCollider::SetConvex(bool value) {
    if (convex == value) return;
    convex = value;
    Reshape();
}

void MeshCollider::Check(const std::vector<Vector3>& corners, const std::vector<std::uint32_t>& indices) const {
    const auto fail = [&](const char* what) { throw std::invalid_argument(sceneObject().Path() + ": " + what); };
    if (corners.empty()) fail("the mesh of its collider has no corners");
    // A convex collider needs only corners, since its hull is computed from them.
    if (indices.empty() && !convex) fail("the mesh of its collider has no triangles");
    if (indices.size() % 3 != 0) fail("the mesh of its collider has a triangle without three corners");
    for (const std::uint32_t index : indices) {
        if (index >= corners.size()) fail("a triangle of its collider has a corner that the mesh does not have");
    }
}

void MeshCollider::SetMesh(std::vector<Vector3> corners, std::vector<std::uint32_t> indices) {
    // Comes before the members change, so a bad mesh throws and leaves the old one in place.
    Check(corners, indices);
    vertices = std::move(corners);
    triangles = std::move(indices);
    Reshape();
}

void MeshCollider::SetMesh(const Mesh& mesh) {
    std::vector<Vector3> corners;
    corners.reserve(mesh.vertices.size());
    for (const MeshVertex& vertex : mesh.vertices) corners.push_back(vertex.position);
    SetMesh(std::move(corners), mesh.indices);
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vector3 scale) const {
    if (vertices.empty()) return std::make_unique<btEmptyShape>();    // it may get its mesh from code
    // SetConvex does not check: corners without triangles pass while convex, and throw here once
    // it is switched off.
    Check(vertices, triangles);
    if (!convex) {
        Triangles mesh;
        // Mirroring an odd number of axes turns triangles inside out, so two corners trade places.
        // A scale of (-1, 1, 1) swaps them; (-1, -1, 1) does not.
        const bool isMirrored = scale.x * scale.y * scale.z < 0;
        const auto corner = [&](std::size_t i) { return ToBullet(vertices[triangles[i]] * scale); };
        // One vertex for each index, as addTriangle stores three corners of its own for every
        // triangle.
        mesh.triangles->preallocateVertices(int(triangles.size()));
        mesh.triangles->preallocateIndices(int(triangles.size()));
        for (std::size_t i = 0; i < triangles.size(); i += 3) {
            mesh.triangles->addTriangle(corner(i), corner(i + (isMirrored ? 2 : 1)), corner(i + (isMirrored ? 1 : 2)));
        }
        return std::make_unique<TriangleShape>(std::move(mesh));
    }
    btConvexHullComputer hull;    // leaves out what lies inside
    hull.compute(&vertices[0].x, sizeof(Vector3), int(vertices.size()), 0, 0);
    auto shape = std::make_unique<btConvexHullShape>();
    // A hull has no winding, so mirroring needs no care here. Passing false puts off the bounding
    // box until all points are in.
    for (int i = 0; i < hull.vertices.size(); ++i) shape->addPoint(hull.vertices[i] * ToBullet(scale), false);
    shape->setMargin(0);
    // Has to follow setMargin, because the box includes the margin.
    shape->recalcLocalAabb();
    return shape;
}

std::unique_ptr<btCapsuleShape> UprightCapsule(float radius, float height, Vector3 scale) {
    scale = glm::abs(scale);
    radius *= std::max(scale.x, scale.z);
    // Bullet counts only the stretch between the centers of the round ends. Radius 0.5 and height
    // 2 leave 1; scaled by (3, 1, 1) the radius is 1.5, the rest would be -1, and the capsule
    // becomes a sphere 3 high.
    return std::make_unique<btCapsuleShape>(radius, std::max(height * scale.y - 2 * radius, 0.0f));
}
