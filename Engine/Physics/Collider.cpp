/*
 * Keeps a component's collision shape in step with its object, and tells the physics world when
 * the collider is switched on or off, moved or destroyed. Changed settings only mark the shape as
 * outdated; Shape() makes a new one when next asked, through the MakeShape of the derived class.
 * Bounds, closest points and world geometry go through Shape() as well, so they work without a
 * Bullet object too. The scale is built into the shape, so only rotation and position are applied
 * afterwards.
 */
#include "Engine/Physics/Collider.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

#include "Engine/Physics/PhysicsWorld.h"

COMPONENT(Collider)

namespace {

/// How much larger the object is than made; negative along mirrored axes.
Vector3 SignedScale(const SceneObject& object) {
    constexpr float Smallest = 1e-4f;    // flat shapes have no normals
    const glm::mat3 axes = glm::mat3_cast(object.Rotation());
    const glm::mat3 world(object.World());
    Vector3 scale;
    for (int i = 0; i < 3; ++i) {
        // The sign survives the projection: a world axis of length 2 that points against the
        // rotated one gives -2.
        const float along = glm::dot(axes[i], world[i]);
        scale[i] = std::copysign(std::max(std::abs(along), Smallest), along);
    }
    return scale;
}

// The tolerance is relative to b: 0.00002 for a scale of 2, and nothing at all for 0.
bool IsSame(Vector3 a, Vector3 b) {
    constexpr float Rounding = 1e-5f;    // of turning parents
    return glm::all(glm::lessThanEqual(glm::abs(a - b), glm::abs(b) * Rounding));
}

std::vector<btVector3> CornersOf(const btConvexShape& shape) {
    std::vector<btVector3> corners;
    if (shape.isPolyhedral()) {
        const auto& solid = static_cast<const btPolyhedralConvexShape&>(shape);
        corners.resize(std::size_t(solid.getNumVertices()));
        for (std::size_t i = 0; i < corners.size(); ++i) solid.getVertex(int(i), corners[i]);
    } else {
        // Round shapes have no corners to ask for, so their surface is sampled and the result is
        // an approximation.
        btShapeHull hull(&shape);
        hull.buildHull(0);
        corners.assign(hull.getVertexPointer(), hull.getVertexPointer() + hull.numVertices());
    }
    return corners;
}

ColliderGeometry GeometryOf(const btConvexShape& shape) {
    const std::vector<btVector3> corners = CornersOf(shape);
    btConvexHullComputer hull;
    // Reads the first corner, so there has to be one.
    hull.compute(corners[0].m_floats, sizeof(btVector3), int(corners.size()), 0, 0);
    ColliderGeometry geometry;
    for (int i = 0; i < hull.vertices.size(); ++i) geometry.vertices.push_back(FromBullet(hull.vertices[i]));
    for (int i = 0; i < hull.faces.size(); ++i) {
        const auto* first = &hull.edges[hull.faces[i]];
        // Cuts the face into a fan around the first edge's source. With corners 0, 1, 2, 3 the
        // walk starts at edge 1-2 and gives 0, 1, 2, then 0, 2, 3, and ends at edge 3-0, which
        // leads back.
        for (const auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != first->getSourceVertex();
             edge = edge->getNextEdgeOfFace()) {
            for (const int corner : {first->getSourceVertex(), edge->getSourceVertex(), edge->getTargetVertex()}) {
                geometry.indices.push_back(std::uint32_t(corner));
            }
        }
    }
    return geometry;
}

ColliderGeometry GeometryOf(const btConcaveShape& shape) {
    struct Callback final : btTriangleCallback {
        void processTriangle(btVector3* corners, int, int) override {
            for (int i = 0; i < 3; ++i) {
                // Triangles do not share corners here, so the indices simply count up.
                geometry.indices.push_back(std::uint32_t(geometry.vertices.size()));
                geometry.vertices.push_back(FromBullet(corners[i]));
            }
        }
        ColliderGeometry geometry{.isConvex = false};
    } callback;
    const btVector3 far(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    shape.processAllTriangles(&callback, -far, far);
    return std::move(callback.geometry);
}

}    // namespace

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnActivated() { PhysicsWorld::Now().Add(*this); }
void Collider::OnDeactivated() { PhysicsWorld::Now().Remove(*this); }
void Collider::OnDestroyed() { PhysicsWorld::Now().Destroyed(*this); }
void Collider::OnMoved() { PhysicsWorld::Now().Changed(*this); }

void Collider::SetIsTrigger(bool value) {
    if (isTrigger == value) return;
    isTrigger = value;
    Reshape();
}

void Collider::SetCenter(Vector3 value) {
    if (center == value) return;
    center = value;
    Reshape();
}

void Collider::Reshape() {
    // SignedScale keeps every axis at least 0.0001 from zero, so no scale matches this and the
    // next comparison in Shape() fails.
    _shapeScale = Vector3(0);
    if (IsActive()) PhysicsWorld::Now().Reshaped(*this);
}

btCollisionShape& Collider::Shape() const {
    // The scale is not even looked at here: with an object, a new scale or a Reshape takes effect
    // only once _isPlaced is false.
    if (_object && _isPlaced) return *_shape;
    const Vector3 scale = SignedScale(sceneObject());
    if (!IsSame(scale, _shapeScale)) {
        // The old shape lives until the end of the block, as the Bullet object points to it until
        // it gets the new one. If MakeShape throws, nothing has changed yet and the next call
        // tries again.
        const std::unique_ptr<btCollisionShape> old = std::exchange(_shape, MakeShape(scale));
        // Set before the world is told, so that asking for the shape from there does not make it
        // twice.
        _shapeScale = scale;
        if (_object) {
            _object->setCollisionShape(_shape.get());
            PhysicsWorld::Now().HasNewShape(*this);
        }
    }
    return *_shape;
}

btTransform Collider::Place() const { return PlaceAt(sceneObject().ToWorld(center), sceneObject().Rotation()); }

Bounds Collider::WorldBounds() const { return BoxAround(Shape(), Place()); }

Vector3 Collider::ClosestPoint(Vector3 point) const {
    if (!Shape().isConvex()) return WorldBounds().ClosestPoint(point);
    const ConvexPart part{static_cast<const btConvexShape*>(&Shape()), Place(), nullptr, {}};
    const auto closest = part.ClosestTo(btSphereShape(0), PlaceAt(point));
    // The point counts as a sphere without radius. A gap of 0 or less means that it touches or
    // lies inside, and it is its own answer.
    return closest && closest->gap > 0 ? closest->point : point;
}

ColliderGeometry Collider::WorldGeometry() const {
    ColliderGeometry geometry = Shape().isConvex() ? GeometryOf(static_cast<const btConvexShape&>(Shape()))
                                                   : GeometryOf(static_cast<const btConcaveShape&>(Shape()));
    const Vector3 position = sceneObject().ToWorld(center);
    const Quaternion rotation = sceneObject().Rotation();
    // The vertices have their scale from the shape already; applying the whole world matrix would
    // scale them twice.
    for (Vector3& vertex : geometry.vertices) vertex = position + rotation * vertex;
    return geometry;
}

Ref<RigidBody> Collider::FindBody() const {
    // Asked for whenever something moves: comparing classes is quicker than casting.
    for (Ref<SceneObject> object = sceneObject(); object; object = object->Parent()) {
        // The nearest body wins, beginning with the collider's own object.
        for (Component* component : object->Components()) {
            if (&component->GetClass() == &RigidBody::Class()) return static_cast<RigidBody*>(component);
        }
    }
    return {};
}
