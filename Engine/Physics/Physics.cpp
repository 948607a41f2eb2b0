/*
 * Answers rays, casts of spheres and boxes, and overlap queries against the colliders of the
 * physics world. Rays go through Bullet's own ray test, while moving and resting shapes are
 * compared with the convex parts near them. Sees decides for all of them which colliders count.
 * Rays and casts gather what they find in Hits, which writes straight into the caller's span,
 * sorted by distance, so the size of the span limits how many are kept. Overlaps are not sorted.
 */
#include "Engine/Physics/Physics.h"

#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Time/Time.h"

namespace {

bool Sees(const CastFilter& filter, const Collider& collider) {
    // Layers are bits: layer 3 is seen if bit 3 is set, as in a mask of 8.
    return (filter.triggers || !collider.IsTrigger()) && filter.layers >> collider.sceneObject().Layer() & 1;
}

/// Keeps the nearest hits, one for each collider.
class Hits {
public:
    explicit Hits(std::span<CastHit> hits) : _hits(hits) {}
    int Count() const { return int(_count); }
    bool WantsOne() const { return _hits.size() == 1; }

    // The first _count hits stay sorted, with no collider twice. A collider may be reported
    // several times, once for each part or triangle, and only its nearest hit stays.
    void Add(const CastHit& hit) {
        for (std::size_t i = 0; i < _count; ++i) {
            if (_hits[i].collider != hit.collider) continue;
            if (_hits[i].distance <= hit.distance) return;
            // Closes the gap that the farther hit leaves, so the search below sees a sorted list
            // without this collider.
            std::move(_hits.begin() + i + 1, _hits.begin() + _count--, _hits.begin() + i);
            break;
        }
        const auto place = std::upper_bound(_hits.begin(), _hits.begin() + _count, hit, IsNearer);
        // Only a full list has its end here: the hit is farther than all that are kept. An empty
        // span ends here too.
        if (place == _hits.end()) return;
        if (_count < _hits.size()) ++_count;
        // In a full list the last hit drops out. With room for two, 1 and 4 plus a new 2 become 1
        // and 2; with room for three, 1, 2 and 4.
        std::move_backward(place, _hits.begin() + _count - 1, _hits.begin() + _count);
        *place = hit;
    }

private:
    static bool IsNearer(const CastHit& a, const CastHit& b) {
        if (a.distance != b.distance) return a.distance < b.distance;
        return a.collider.InstanceId() < b.collider.InstanceId();    // so that every run is alike
    }

    std::span<CastHit> _hits;
    std::size_t _count = 0;
};

struct RayHits final : btCollisionWorld::RayResultCallback {
    RayHits(Hits& hits, const CastFilter& filter, Vector3 origin, Vector3 way)
        : hits(hits), filter(filter), origin(origin), way(way) {}

    // Replaces Bullet's own test of groups and masks, so the filter alone decides among objects
    // that have a collider.
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        const Collider* collider = PhysicsWorld::ColliderOf(*proxy);
        return collider && Sees(filter, *collider);
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isNormalInWorld) override {
        const btCollisionObject& object = *result.m_collisionObject;
        const btVector3& normal = result.m_hitNormalLocal;
        // The fraction is a share of the whole way: 0.25 of a ray 8 long is a distance of 2.
        hits.Add({static_cast<Collider*>(object.getUserPointer()), origin + way * result.m_hitFraction,
                  FromBullet(isNormalInWorld ? normal : object.getWorldTransform().getBasis() * normal),
                  glm::length(way) * result.m_hitFraction});
        // If one hit is enough, the ray is shortened to it and Bullet can skip what lies beyond.
        // Otherwise it keeps its full length, or farther colliders would be missed.
        return hits.WantsOne() ? m_closestHitFraction = result.m_hitFraction : 1;
    }

    Hits& hits;
    const CastFilter& filter;
    Vector3 origin, way;
};

/// Calls `take` for each convex part that touches the box, as seen by the filter.
template <class Take>
void ForEachPart(const Bounds& box, const CastFilter& filter, Take take) {
    // Owns the parts, so `take` must not keep pointers to them after this returns.
    Surroundings surroundings;
    PhysicsWorld::Now().ForEachNear(box, [&](Collider& collider) {
        if (Sees(filter, collider)) surroundings.Add(collider, box);
    });
    for (const ConvexPart& part : surroundings.Parts()) take(part);
}

int Cast(std::span<CastHit> found, const btConvexShape& shape, btTransform place, Vector3 direction, float length,
         const CastFilter& filter) {
    // Distances are measured along it, so it needs length 1. A zero direction stays as it is,
    // since normalizing would divide by zero.
    if (glm::dot(direction, direction) > 0) direction = glm::normalize(direction);
    const Vector3 start = FromBullet(place.getOrigin());
    // Moves the one local transform and returns it, so a result holds only until the next call.
    const auto placeAfter = [&](float distance) -> const btTransform& {
        place.setOrigin(ToBullet(start + direction * distance));
        return place;
    };
    Bounds way = BoxAround(shape, place);
    // The shape does not turn on its way, so the box around both ends covers everything between
    // them.
    way.Include(BoxAround(shape, placeAfter(length)));
    Hits hits(found);
    ForEachPart(way, filter, [&](const ConvexPart& part) {
        const auto closestAfter = [&](float distance) { return part.ClosestTo(shape, placeAfter(distance)); };
        std::optional<Closest> touch = closestAfter(0);
        // Stays 0 if the shape touches or overlaps the part at the start; only a real gap is worth
        // advancing through. An empty result means no hit.
        std::optional<float> distance = 0;
        if (!touch) return;
        if (touch->gap > 0) distance = Advance(closestAfter, direction, length, 0, *touch);
        if (distance) hits.Add({part.collider, touch->point, touch->normal, *distance});
    });
    return hits.Count();
}

int Overlap(std::span<Ref<Collider>> found, const btConvexShape& shape, const btTransform& place,
            const CastFilter& filter) {
    std::size_t count = 0;
    ForEachPart(BoxAround(shape, place), filter, [&](const ConvexPart& part) {
        // Compares with the last one found only, which relies on the parts of a collider following
        // one another. Once the span is full, the rest is skipped without testing.
        if (count == found.size() || (count > 0 && found[count - 1] == Ref(part.collider))) return;
        if (part.Touches(shape, place)) found[count++] = part.collider;
    });
    return int(count);
}

btBoxShape BoxShape(Vector3 halfSize) {
    // Without a margin there is no telling the normal where two boxes touch.
    btBoxShape box(ToBullet(halfSize));
    // The margin must not exceed the box itself: a half size of 0.004 lowers it from 0.01 to
    // 0.004.
    box.setMargin(std::min({0.01f, halfSize.x, halfSize.y, halfSize.z}));
    return box;
}

}    // namespace

namespace Physics {

Vector3 Gravity() { return PhysicsWorld::Now().gravity; }
void SetGravity(Vector3 gravity) { PhysicsWorld::Now().gravity = gravity; }

int RayAll(std::span<CastHit> found, Vector3 origin, Vector3 direction, float length, const CastFilter& filter) {
    // Written as a negation so that a length that is not a number is turned away as well.
    if (!(length > 0) || glm::dot(direction, direction) == 0) return 0;
    const Vector3 way = glm::normalize(direction) * length;
    Hits hits(found);
    RayHits callback(hits, filter, origin, way);
    PhysicsWorld::Now().Bullet().rayTest(ToBullet(origin), ToBullet(origin + way), callback);
    return hits.Count();
}

int SphereAll(std::span<CastHit> hits, Vector3 center, float radius, Vector3 direction, float length,
              const CastFilter& filter) {
    return Cast(hits, btSphereShape(radius), PlaceAt(center), direction, length, filter);
}

int BoxAll(std::span<CastHit> hits, Vector3 center, Vector3 halfSize, const Quaternion& rotation, Vector3 direction,
           float length, const CastFilter& filter) {
    return Cast(hits, BoxShape(halfSize), PlaceAt(center, rotation), direction, length, filter);
}

CastHit Ray(Vector3 origin, Vector3 direction, float length, const CastFilter& filter) {
    CastHit hit;
    // A span of one lets the ray stop early. Without a hit the default CastHit is returned.
    RayAll({&hit, 1}, origin, direction, length, filter);
    return hit;
}

CastHit Sphere(Vector3 center, float radius, Vector3 direction, float length, const CastFilter& filter) {
    CastHit hit;
    SphereAll({&hit, 1}, center, radius, direction, length, filter);
    return hit;
}

CastHit Box(Vector3 center, Vector3 halfSize, const Quaternion& rotation, Vector3 direction, float length,
            const CastFilter& filter) {
    CastHit hit;
    BoxAll({&hit, 1}, center, halfSize, rotation, direction, length, filter);
    return hit;
}

int OverlapSphere(std::span<Ref<Collider>> found, Vector3 center, float radius, const CastFilter& filter) {
    return Overlap(found, btSphereShape(radius), PlaceAt(center), filter);
}

int OverlapBox(std::span<Ref<Collider>> found, Vector3 center, Vector3 halfSize, const Quaternion& rotation,
               const CastFilter& filter) {
    return Overlap(found, BoxShape(halfSize), PlaceAt(center, rotation), filter);
}

void Step() { PhysicsWorld::Now().Step(Time::Delta()); }

}    // namespace Physics
