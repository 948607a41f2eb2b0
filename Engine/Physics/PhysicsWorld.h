#pragma once
#include <btBulletDynamicsCommon.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

#include <optional>

#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"

// What the files of this folder share; nobody else includes it.

inline btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

inline btTransform PlaceAt(Vector3 position, const Quaternion& rotation = Math::Unturned) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Bounds BoxAround(const btCollisionShape& shape, const btTransform& place) {
    btVector3 min, max;
    shape.getAabb(place, min, max);
    return {FromBullet(min), FromBullet(max)};
}

/// Where a shape comes closest to a part of the surroundings.
struct Closest {
    float gap;                // negative while they overlap
    Vector3 point, normal;    // on the part, pointing away from it
};

/// A convex collider, or one triangle of a mesh.
struct ConvexPart {
    const btConvexShape* shape;
    btTransform place;
    Collider* collider;
    Bounds box;

    /// Without the depth, which is slow to find, there is no answer for things deep inside each other.
    std::optional<Closest> ClosestTo(const btConvexShape& other, const btTransform& otherPlace,
                                     bool measuresDepth = true) const;
    bool Touches(const btConvexShape& other, const btTransform& otherPlace) const;
};

std::unique_ptr<btCapsuleShape> UprightCapsule(float radius, float height, Vector3 scale);

/// Moves something until it touches. `closestAt` gives the gap after a distance; overlaps up to `slack` are allowed.
/// Returns the distance, or nothing if it doesn't touch on its way.
template <class ClosestAt>
std::optional<float> Advance(ClosestAt closestAt, Vector3 direction, float length, float slack, Closest& touch) {
    constexpr int MostSteps = 20;
    constexpr float Near = 1e-5f, Parallel = 1e-3f;
    float distance = 0;
    for (int step = 1; distance <= length; ++step) {
        const std::optional<Closest> closest = closestAt(distance);
        if (!closest) return {};
        const float closing = -glm::dot(direction, closest->normal);
        if (closing <= Parallel) return {};
        const float gap = closest->gap + slack;
        if (gap <= Near || step == MostSteps) {
            touch = *closest;
            return distance;
        }
        distance += gap / closing;
    }
    return {};
}

/// The convex parts near a place, gathered once for many questions.
class Surroundings {
public:
    Surroundings();
    void Clear();
    /// Adds what touches the box.
    void Add(Collider& collider, const Bounds& box);
    /// Call it after the last Add.
    const std::vector<ConvexPart>& Parts();

private:
    std::vector<ConvexPart> _parts;
    std::vector<btTriangleShape> _triangles;    // of the parts that have no shape yet
};

/// All active colliders, and the bodies that move by themselves.
///
/// Every collider has its own object here, which questions, characters and triggers look at. A dynamic body has one
/// more that only the simulation sees: its colliders follow it.
class PhysicsWorld : btOverlapFilterCallback {
public:
    static PhysicsWorld& Now();
    PhysicsWorld();
    ~PhysicsWorld() override;

    void Add(Collider& collider);
    void Remove(Collider& collider);
    /// It has another place, shape or kind.
    void Changed(Collider& collider);
    /// Its size or kind has changed.
    void Reshaped(Collider& collider);
    /// It has just got another shape: bodies touch it anew, and its own one is built anew.
    void HasNewShape(const Collider& collider);
    /// Tells at once who was left: later its parts are gone.
    void Destroyed(Collider& collider);
    void Add(RigidBody& body);
    void Remove(RigidBody& body);

    /// Calls `visit` for each collider that may touch the box, as things stand now.
    template <class Visit>
    void ForEachNear(const Bounds& box, Visit visit) {
        struct Callback final : btBroadphaseAabbCallback {
            explicit Callback(Visit& visit) : visit(visit) {}
            bool process(const btBroadphaseProxy* proxy) override {
                if (Collider* collider = ColliderOf(*proxy)) visit(*collider);
                return true;
            }
            Visit& visit;
        } callback(visit);
        PlaceColliders();
        _broadphase.aabbTest(ToBullet(box.min), ToBullet(box.max), callback);
    }
    /// Null for the simulated part of a body.
    static Collider* ColliderOf(const btBroadphaseProxy& proxy);
    const btCollisionWorld& Bullet() {
        PlaceColliders();
        return _world;
    }
    static const btCollisionShape& ShapeOf(const Collider& collider) { return *collider._object->getCollisionShape(); }
    static const btTransform& PlaceOf(const Collider& collider) { return collider._object->getWorldTransform(); }
    static std::unique_ptr<btCollisionShape> CopyShape(const Collider& collider) {
        return collider.MakeShape(collider._shapeScale);
    }
    void UpdateBox(btRigidBody& body) { _world.updateSingleAabb(&body); }
    /// For one question after the other.
    Surroundings& Cleared() {
        _surroundings.Clear();
        return _surroundings;
    }
    /// Can characters and bodies push it away?
    static bool IsLoose(const Collider& collider);
    /// False for those of bodies that go through everything.
    static bool Detects(const Collider& collider) { return !collider._body || collider._body->DetectsCollisions(); }

    void Step(float seconds);

    Vector3 gravity{0, -9.81f, 0};

private:
    struct Farewell {
        Ref<Collider> listener, leaver;
    };
    struct Greeting {
        Ref<Collider> a, b;
    };

    /// Room for thousands of contacts would cost megabytes at every start.
    static btDefaultCollisionConstructionInfo ForFewBodies();
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    static void CollidePair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info);
    static bool Collide(const btCollisionObject& a, const btCollisionObject& b);

    void PlaceColliders();
    void Place(Collider& collider);
    static void SetBody(Collider& collider, const Ref<RigidBody>& body);
    void MoveBodies(float seconds);
    static void LimitPush(btBroadphasePair& pair, float seconds);

    void CheckContacts(Collider& collider);
    bool Touch(const Collider& a, const Collider& b);
    static bool Report(const Collider& a, const Collider& b);
    void Forget(Collider& collider, Collider& other);
    void TellContacts();
    void TellLeft(Farewell farewell);
    void TellEntered(Collider& listener, Collider& other);

    btDefaultCollisionConfiguration _configuration{ForFewBodies()};
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};

    std::vector<Collider*> _toPlace, _toCheck, _checked;
    std::vector<Collider*> _touching;
    std::vector<RigidBody*> _bodies;
    std::vector<Farewell> _farewells;
    std::vector<Greeting> _greetings;
    Surroundings _surroundings;
};
