/*
 * Keeps a Bullet world in step with the scene's colliders and dynamic bodies, and works out who
 * touches which trigger. A changed collider is first put on the lists _toPlace and _toCheck; the
 * next question or step takes it from there. Step places the colliders, lets Bullet move the
 * bodies, places again what has changed meanwhile, compares contacts and last of all tells the
 * listeners. A contact stands on the lists of both its colliders, and news of it waits in
 * _farewells and _greetings. Shape tests go through Surroundings, which cuts colliders into convex
 * parts.
 */
#include "Engine/Physics/PhysicsWorld.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>

#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneLife.h"
#include "Engine/System/Application.h"

PhysicsWorld& PhysicsWorld::Now() {
    static PerWorld<PhysicsWorld> world;
    return *world;
}

btDefaultCollisionConstructionInfo PhysicsWorld::ForFewBodies() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 64;
    return info;
}

PhysicsWorld::PhysicsWorld() {
    _broadphase.getOverlappingPairCache()->setOverlapFilterCallback(this);
    _dispatcher.setNearCallback(CollidePair);
    // Bullet then refreshes the boxes of active objects alone. Colliders are kept asleep, so
    // PlaceColliders has to update theirs one by one.
    _world.setForceUpdateAllAabbs(false);
}

PhysicsWorld::~PhysicsWorld() = default;

// Colliders

Collider* PhysicsWorld::ColliderOf(const btBroadphaseProxy& proxy) {
    // The user pointer is a RigidBody for simulated bodies and a Collider for the rest, so the
    // kind of object has to be known before the cast.
    const auto* object = static_cast<const btCollisionObject*>(proxy.m_clientObject);
    return btRigidBody::upcast(object) ? nullptr : static_cast<Collider*>(object->getUserPointer());
}

bool PhysicsWorld::IsLoose(const Collider& collider) {
    if (&collider.GetClass() == &CharacterController::Class()) return true;
    return collider._body && !collider._body->IsKinematic();
}

void PhysicsWorld::Add(Collider& collider) {
    collider.Shape();    // may throw, and then nothing has been added
    collider._object = std::make_unique<btCollisionObject>();
    collider._object->setUserPointer(&collider);
    collider._object->forceActivationState(ISLAND_SLEEPING);
    collider._object->setCollisionShape(&collider.Shape());
    // Placed before it joins the world, so that its first box in the broadphase is already the
    // right one.
    Place(collider);
    _world.addCollisionObject(collider._object.get());
    collider._isChecked = false;
    _toCheck.push_back(&collider);
}

void PhysicsWorld::Remove(Collider& collider) {
    if (!collider._object) return;
    // _isPlaced and _isChecked are false just while the collider waits in the matching list. The
    // lists hold plain pointers, so it must leave both here.
    if (!std::exchange(collider._isPlaced, true)) std::erase(_toPlace, &collider);
    if (!std::exchange(collider._isChecked, true)) std::erase(_toCheck, &collider);
    // It forgets at once whom it touched. The others hear of it at the next step, unless it is back by then.
    for (Farewell& farewell : _farewells) {
        // Blanked, not erased: TellContacts may be counting through this list when a listener
        // switches something off.
        if (farewell.listener == Ref(collider)) farewell = {};
    }
    for (const Collider::Contact& contact : std::exchange(collider._contacts, {})) Forget(*contact.other, collider);
    SetBody(collider, {});
    _world.removeCollisionObject(collider._object.get());
    collider._object.reset();
}

void PhysicsWorld::Changed(Collider& collider) {
    if (!collider._object) return;
    if (std::exchange(collider._isPlaced, false)) _toPlace.push_back(&collider);
    if (std::exchange(collider._isChecked, false)) _toCheck.push_back(&collider);
}

void PhysicsWorld::Reshaped(Collider& collider) {
    if (!collider._object) return Add(collider);    // its shape was at fault until now
    Changed(collider);
}

void PhysicsWorld::HasNewShape(const Collider& collider) {
    if (collider._body) collider._body->_isOutdated = true;
    // The pairs stay, but lose the algorithm and contacts they had cached for the old shape.
    _world.getPairCache()->cleanProxyFromPairs(collider._object->getBroadphaseHandle(), &_dispatcher);
}

void PhysicsWorld::PlaceColliders() {
    if (_toPlace.empty()) return;
    for (Collider* collider : _toPlace) {
        Place(*collider);
        // Raised after Place, so that a Changed for this collider from within can't lengthen the
        // list under the loop.
        collider->_isPlaced = true;
        _world.updateSingleAabb(collider->_object.get());
    }
    _toPlace.clear();
}

void PhysicsWorld::Place(Collider& collider) {
    collider.Shape();
    SetBody(collider, collider.FindBody());
    collider._object->setWorldTransform(collider.Place());
}

// Bodies

void PhysicsWorld::SetBody(Collider& collider, const Ref<RigidBody>& body) {
    // Both the body it leaves and the one it joins have to be built anew, as each is made of its
    // colliders' shapes. A collider that merely moves under the same body marks neither.
    if (collider._body == body) return;
    for (const Ref<RigidBody>& changed : {std::exchange(collider._body, body), body}) {
        if (changed) changed->_isOutdated = true;
    }
}

void PhysicsWorld::Add(RigidBody& body) { _bodies.push_back(&body); }

void PhysicsWorld::Remove(RigidBody& body) {
    // Does nothing for a kinematic body, which was never listed. The caller frees the simulation
    // afterwards, not before: Bullet still points to it until the next line is done.
    std::erase(_bodies, &body);
    if (body._simulation) _world.removeRigidBody(&body.Simulated());
}

bool PhysicsWorld::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    // At least one of the two must be a simulated body. Colliders among themselves make no pairs;
    // CheckContacts finds their trigger contacts.
    return !ColliderOf(*a) || !ColliderOf(*b);
}

bool PhysicsWorld::Collide(const btCollisionObject& a, const btCollisionObject& b) {
    // `a` has to be a simulated body; CollidePair sees to that.
    const auto& body = *static_cast<const RigidBody*>(a.getUserPointer());
    if (!body.DetectsCollisions()) return false;
    if (btRigidBody::upcast(&b)) {
        const auto& other = *static_cast<const RigidBody*>(b.getUserPointer());
        return other.DetectsCollisions() && Layers::Collide(body.sceneObject().Layer(), other.sceneObject().Layer());
    }
    const auto& other = *static_cast<const Collider*>(b.getUserPointer());
    if (other.IsTrigger() || !Layers::Collide(body.sceneObject().Layer(), other.sceneObject().Layer())) return false;
    // The colliders of a dynamic body are left out because its simulated part already stands for
    // them: it would hit its own colliders, and others would hit it twice. Those of a kinematic
    // body have no such part and count themselves.
    return Detects(other) && (!other._body || other._body->IsKinematic());
}

void PhysicsWorld::CollidePair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher,
                               const btDispatcherInfo& info) {
    const auto* a = static_cast<const btCollisionObject*>(pair.m_pProxy0->m_clientObject);
    const auto* b = static_cast<const btCollisionObject*>(pair.m_pProxy1->m_clientObject);
    if (!btRigidBody::upcast(a)) std::swap(a, b);
    if (Collide(*a, *b)) {
        btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
        // After the callback, which has just filled in the contacts and their depths.
        LimitPush(pair, info.m_timeStep);
    } else {
        // Otherwise the contacts of earlier steps would stay with the dispatcher and go on
        // pushing, say after a layer has changed.
        Now()._world.getPairCache()->cleanOverlappingPair(pair, &dispatcher);
    }
}

void PhysicsWorld::LimitPush(btBroadphasePair& pair, float seconds) {
    if (!pair.m_algorithm) return;
    // With two bodies the lower limit wins; colliders have none.
    float speed = Math::Infinity;
    for (const btBroadphaseProxy* proxy : {pair.m_pProxy0, pair.m_pProxy1}) {
        if (ColliderOf(*proxy)) continue;
        const auto* object = static_cast<const btCollisionObject*>(proxy->m_clientObject);
        speed = std::min(speed, static_cast<const RigidBody*>(object->getUserPointer())->MaxDepenetrationSpeed());
    }
    // The solver removes this share of an overlap in one step.
    const float deepest = speed * seconds / Now()._world.getSolverInfo().m_erp2;
    btManifoldArray manifolds;
    pair.m_algorithm->getAllContactManifolds(manifolds);
    for (int i = 0; i < manifolds.size(); ++i) {
        for (int j = 0; j < manifolds[i]->getNumContacts(); ++j) {
            btManifoldPoint& point = manifolds[i]->getContactPoint(j);
            point.setDistance(std::max(point.getDistance(), -deepest));
        }
    }
}

void PhysicsWorld::MoveBodies(float seconds) {
    if (_bodies.empty()) return;
    for (RigidBody* body : _bodies) {
        if (!body->_simulation || body->_isOutdated) {
            // Has to come before Build, which replaces the simulation and so frees the body that
            // the world still holds.
            if (body->_simulation) _world.removeRigidBody(&body->Simulated());
            body->Build();
            _world.addRigidBody(&body->Simulated());
        }
        body->BeforeStep(gravity);
    }
    // With no substeps allowed, Bullet takes the whole time as a single step, so places need no
    // interpolation afterwards.
    _world.stepSimulation(seconds, 0);
    for (RigidBody* body : _bodies) body->AfterStep();
}

void PhysicsWorld::Step(float seconds) {
    // Needed before the bodies move: it also finds out which collider belongs to which body, and
    // so which ones MoveBodies must rebuild.
    PlaceColliders();
    MoveBodies(seconds);
    PlaceColliders();
    // Whatever changes during the checks lands in the other list and waits for the next step.
    // Swapping also keeps the memory of both.
    std::swap(_toCheck, _checked);
    for (Collider* collider : _checked) {
        collider->_isChecked = true;
        CheckContacts(*collider);
    }
    _checked.clear();
    TellContacts();
}

// Triggers

bool PhysicsWorld::Report(const Collider& a, const Collider& b) {
    // Since contacts are kept on both sides, it is enough to check the one of a pair that has
    // changed. The answer must not depend on the order of the two.
    if (&a == &b || !(a.isTrigger || b.isTrigger)) return false;
    if (!Layers::Collide(a.sceneObject().Layer(), b.sceneObject().Layer())) return false;
    if ((a._body && a._body == b._body) || !Detects(a) || !Detects(b)) return false;
    // A plain collider without a body, such as a wall, is not reported to a trigger. Two triggers
    // are, even when neither has a body.
    const auto isSeen = [](const Collider& collider) {
        return collider.isTrigger || collider._body || &collider.GetClass() == &CharacterController::Class();
    };
    return isSeen(a) && isSeen(b);
}

bool PhysicsWorld::Touch(const Collider& a, const Collider& b) {
    const bool isFirstConvex = a.Shape().isConvex();
    const Collider& convex = isFirstConvex ? a : b;
    if (!convex.Shape().isConvex()) return false;    // two bare surfaces
    Collider& other = const_cast<Collider&>(isFirstConvex ? b : a);
    // The one shared store: nobody may still be walking through its parts when this is called. The
    // other collider is cut up within the convex one's box, so a large mesh yields just the
    // triangles nearby.
    Surroundings& touched = Cleared();
    touched.Add(other, convex.WorldBounds());
    for (const ConvexPart& part : touched.Parts()) {
        if (part.Touches(static_cast<const btConvexShape&>(convex.Shape()), PlaceOf(convex))) return true;
    }
    return false;
}

void PhysicsWorld::CheckContacts(Collider& collider) {
    _touching.clear();
    ForEachNear(collider.WorldBounds(), [&](Collider& other) {
        if (Report(collider, other) && Touch(collider, other)) _touching.push_back(&other);
    });
    // Eldest first, so that every run is alike.
    std::sort(_touching.begin(), _touching.end(),
              [](const Collider* a, const Collider* b) { return a->InstanceId() < b->InstanceId(); });
    const auto isIn = [](const auto& list, const Collider* other, auto member) {
        return std::any_of(list.begin(), list.end(), [&](const auto& item) { return member(item) == other; });
    };
    const auto itself = [](const Collider* item) { return item; };
    const auto otherOf = [](const Collider::Contact& item) { return item.other; };

    // Backwards, because the second Forget erases entry i from this very list.
    for (std::size_t i = collider._contacts.size(); i-- > 0;) {
        Collider& other = *collider._contacts[i].other;
        if (isIn(_touching, &other, itself)) continue;
        Forget(other, collider);
        Forget(collider, other);
    }
    for (Collider* other : _touching) {
        if (isIn(collider._contacts, other, otherOf)) continue;
        // Entered on both sides at once: Forget looks the contact up in either list and counts on
        // finding it.
        collider._contacts.push_back({other});
        other->_contacts.push_back({&collider});
        _greetings.push_back({collider, *other});
    }
}

void PhysicsWorld::Forget(Collider& collider, Collider& other) {
    const auto contact = std::find_if(collider._contacts.begin(), collider._contacts.end(),
                                      [&](const Collider::Contact& each) { return each.other == &other; });
    // Whoever never heard of the entering doesn't hear of the leaving either.
    if (contact->isTold) _farewells.push_back({collider, other});
    collider._contacts.erase(contact);
}

// Whoever is told may switch off, move or destroy anything: what comes of that waits for the next step.
void PhysicsWorld::TellContacts() {
    // With 3 farewells waiting and a listener whose doings add 2 more, entries 0 to 2 are told and
    // erased, and the 2 new ones stay for the next step. This works because others blank entries
    // but don't remove any. Each is taken out before it is told, as the list may move in memory
    // meanwhile.
    const std::size_t farewells = _farewells.size();
    for (std::size_t i = 0; i < farewells; ++i) TellLeft(std::exchange(_farewells[i], {}));
    _farewells.erase(_farewells.begin(), _farewells.begin() + std::ptrdiff_t(farewells));

    for (const Greeting& greeting : std::exchange(_greetings, {})) {
        for (const auto& [listener, other] : {std::pair(greeting.a, greeting.b), std::pair(greeting.b, greeting.a)}) {
            // Asked anew for each direction, since the first one told may have destroyed either of
            // them.
            if (listener && other) TellEntered(*listener, *other);
        }
    }
}

void PhysicsWorld::TellLeft(Farewell farewell) {
    // Blanked entries end here, too.
    if (!farewell.listener || !farewell.leaver || !farewell.listener->IsActive()) return;
    for (const Collider::Contact& contact : farewell.listener->_contacts) {
        if (contact.other == farewell.leaver.Get()) return;    // off and on again: it only enters anew
    }
    SceneLife::ZoneExit(farewell.listener->sceneObject(), *farewell.leaver);
}

void PhysicsWorld::TellEntered(Collider& listener, Collider& other) {
    for (Collider::Contact& contact : listener._contacts) {
        // A contact that an earlier listener has ended is no longer found, so nothing is told. The
        // mark is set before the call, so that a contact ended from within it still gets its
        // farewell.
        if (contact.other != &other || std::exchange(contact.isTold, true)) continue;
        SceneLife::ZoneEnter(listener.sceneObject(), other);
        // The loop must not go on: the listener may have changed the list it walks through.
        return;
    }
}

void PhysicsWorld::Destroyed(Collider& collider) {
    // The size is read each time round, as TellLeft may lead to new farewells.
    for (std::size_t i = 0; i < _farewells.size(); ++i) {
        if (_farewells[i].leaver != Ref(collider)) continue;
        const Farewell farewell = std::exchange(_farewells[i], {});
        if (!Application::IsQuitting()) TellLeft(farewell);
    }
}

// Surroundings

namespace {

/// A ball that is drawn along a line: what most things that move are, and trees, too.
struct Round {
    Vector3 from, to;
    float radius;
};

std::optional<Round> RoundOf(const btConvexShape& shape, const btTransform& place) {
    const Vector3 middle = FromBullet(place.getOrigin());
    if (shape.getShapeType() == SPHERE_SHAPE_PROXYTYPE) {
        return Round{middle, middle, static_cast<const btSphereShape&>(shape).getRadius()};
    }
    if (shape.getShapeType() != CAPSULE_SHAPE_PROXYTYPE) return {};
    const auto& capsule = static_cast<const btCapsuleShape&>(shape);
    // The half height leaves out the round ends. An upright capsule at height 1 with half height
    // 0.5 and radius 0.3 gives a line from 0.5 to 1.5, and reaches from 0.2 to 1.8.
    const Vector3 half = FromBullet(place.getBasis().getColumn(capsule.getUpAxis())) * capsule.getHalfHeight();
    return Round{middle - half, middle + half, capsule.getRadius()};
}

/// The shortest way from something to a line.
struct Way {
    Vector3 start{0}, end{0};
    float Length2() const { return glm::dot(end - start, end - start); }
};

Way Shorter(const Way& a, const Way& b) { return b.Length2() < a.Length2() ? b : a; }

Way BetweenLines(Vector3 a, Vector3 aEnd, Vector3 b, Vector3 bEnd) {
    constexpr float Tiny = 1e-12f;
    const Vector3 alongA = aEnd - a, alongB = bEnd - b, apart = a - b;
    const float aa = glm::dot(alongA, alongA), bb = glm::dot(alongB, alongB), ab = glm::dot(alongA, alongB);
    const float toA = glm::dot(alongA, apart), toB = glm::dot(alongB, apart);
    // Yields 0 where there is nothing to divide by: for parallel lines, and for spheres, whose
    // line is a single point.
    const auto part = [](float share, float whole) { return whole > Tiny ? std::clamp(share / whole, 0.0f, 1.0f) : 0; };
    // Finds the best place on the endless line A, then the best on B for it, then A once more,
    // because clamping B may have shifted it. For A from (0,0) to (2,0) and B from (3,1) to (3,5),
    // atA is 1.5, clamped to 1; atB is -0.25, clamped to 0; atA stays 1. The way leads from (2,0)
    // to (3,1).
    float atA = part(ab * toB - toA * bb, aa * bb - ab * ab);
    const float atB = part(ab * atA + toB, bb);
    atA = part(ab * atB - toA, aa);
    return {a + alongA * atA, b + alongB * atB};
}

/// Nothing if the line goes through it.
std::optional<Way> FromTriangle(const btTriangleShape& triangle, Vector3 from, Vector3 to) {
    std::array<Vector3, 3> corners;
    for (int i = 0; i < 3; ++i) corners[std::size_t(i)] = FromBullet(triangle.getVertexPtr(i));
    const auto& [a, b, c] = corners;
    const Vector3 normal = glm::cross(b - a, c - a);
    const float size = glm::dot(normal, normal);
    // A triangle without area has no normal; the caller falls back on the general search.
    if (size == 0) return {};
    // Whether the point's foot on the plane lies within the triangle: it must be on the inner side
    // of all three edges.
    const auto isOver = [&](Vector3 point) {
        return glm::dot(glm::cross(b - a, point - a), normal) >= 0 &&
               glm::dot(glm::cross(c - b, point - b), normal) >= 0 &&
               glm::dot(glm::cross(a - c, point - c), normal) >= 0;
    };
    const float first = glm::dot(from - a, normal), last = glm::dot(to - a, normal);
    // The ends lie on different sides of the plane or on it. With 3 and -1 the line crosses after
    // 3/4 of its length, and that point decides. Equal values here mean both are 0: the line lies
    // in the plane, and no answer is given.
    if (first * last <= 0 && (first == last || isOver(glm::mix(from, to, first / (first - last))))) return {};
    Way shortest = BetweenLines(a, b, from, to);
    shortest = Shorter(shortest, BetweenLines(b, c, from, to));
    shortest = Shorter(shortest, BetweenLines(c, a, from, to));
    // Besides the edges, the shortest way may start within the face, below an end of the line. The
    // normal isn't of length 1: if its length is 2 and the end is 3 above, first is 6 and size is
    // 4, and 1.5 normals make 3.
    if (isOver(from)) shortest = Shorter(shortest, {from - normal * (first / size), from});
    if (isOver(to)) shortest = Shorter(shortest, {to - normal * (last / size), to});
    return shortest;
}

/// Many times faster than the search that finds it for all shapes. Nothing if it can't tell.
std::optional<Closest> ClosestToRound(const ConvexPart& part, const Round& round) {
    std::optional<Way> way;
    float radius = 0;
    if (part.shape->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE) {
        // The corners are already in world space, so the part's place isn't needed.
        way = FromTriangle(static_cast<const btTriangleShape&>(*part.shape), round.from, round.to);
    } else if (const std::optional<Round> own = RoundOf(*part.shape, part.place)) {
        way = BetweenLines(own->from, own->to, round.from, round.to);
        radius = own->radius;
    }
    constexpr float Tiny = 1e-4f;
    const float length = way ? std::sqrt(way->Length2()) : 0;
    // Also the way out when there is no way at all. Where the middle lines meet, no normal can be
    // told.
    if (length < Tiny) return {};
    const Vector3 normal = (way->end - way->start) / length;
    return Closest{length - radius - round.radius, way->start + normal * radius, normal};
}

}    // namespace

std::optional<Closest> ConvexPart::ClosestTo(const btConvexShape& other, const btTransform& otherPlace,
                                             bool measuresDepth) const {
    if (const auto round = RoundOf(other, otherPlace)) {
        if (const auto closest = ClosestToRound(*this, *round)) return closest;
    }
    btVoronoiSimplexSolver simplex;
    btGjkEpaPenetrationDepthSolver depth;
    // The part is Bullet's second shape, so that the point and the normal "on B" are those on the
    // part.
    btGjkPairDetector detector(&other, shape, &simplex, measuresDepth ? &depth : nullptr);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = otherPlace;
    input.m_transformB = place;
    btPointCollector result;
    detector.getClosestPoints(input, result, nullptr);
    if (!result.m_hasResult) return {};
    return Closest{result.m_distance, FromBullet(result.m_pointInWorld), FromBullet(result.m_normalOnBInWorld)};
}

bool ConvexPart::Touches(const btConvexShape& other, const btTransform& otherPlace) const {
    const std::optional<Closest> closest = ClosestTo(other, otherPlace, false);
    // No answer without the depth means deep inside each other, hence a touch.
    if (!closest || closest->gap <= 0) return true;
    constexpr float Tiny = 0.1f;    // a few deep overlaps look like gaps of a hundredth at most
    if (closest->gap > Tiny) return false;
    // A small gap is asked for again with the depth, which is slow and so kept for these few
    // cases.
    const std::optional<Closest> surely = ClosestTo(other, otherPlace);
    return surely && surely->gap <= 0;
}

Surroundings::Surroundings() {
    constexpr std::size_t Usual = 64;    // where somebody stands on the ground
    _parts.reserve(Usual);
    _triangles.reserve(Usual);
}

void Surroundings::Clear() {
    // Clearing keeps the memory for the next question.
    _parts.clear();
    _triangles.clear();
}

void Surroundings::Add(Collider& collider, const Bounds& box) {
    const btCollisionShape& shape = PhysicsWorld::ShapeOf(collider);
    const btTransform& place = PhysicsWorld::PlaceOf(collider);
    const auto add = [&](const btConvexShape* part, const btTransform& partPlace, const Bounds& partBox) {
        if (partBox.Touches(box)) _parts.push_back({part, partPlace, &collider, partBox});
    };
    if (shape.isConvex()) {
        add(static_cast<const btConvexShape*>(&shape), place, BoxAround(shape, place));
        return;
    }
    const auto addTriangle = [&](btVector3* corners) {
        Bounds triangleBox;
        for (int i = 0; i < 3; ++i) triangleBox.Include(FromBullet(corners[i] = place * corners[i]));
        // Must agree with the test in `add`: a triangle stored without its part would shift all
        // later ones in Parts.
        if (!triangleBox.Touches(box)) return;
        // Bullet's usual margin would make the triangle thicker than the surface.
        _triangles.emplace_back(corners[0], corners[1], corners[2]).setMargin(0);
        // No pointer yet, since _triangles may still grow and move its elements.
        add(nullptr, btTransform::getIdentity(), triangleBox);
    };
    struct Callback final : btTriangleCallback {
        explicit Callback(const decltype(addTriangle)& take) : take(take) {}
        void processTriangle(btVector3* corners, int, int) override { take(corners); }
        const decltype(addTriangle)& take;
    } callback(addTriangle);
    const btTransform back = place.inverse();
    const btVector3 center = back * ToBullet(box.Center());
    // The box is turned into the mesh's own space and enclosed by a straight one there. Half sizes
    // of 1 at a turn of 45 degrees become about 1.41 on two axes, so triangles outside the real
    // box come along and are sorted out above.
    const btVector3 half = back.getBasis().absolute() * ToBullet(box.Size() * 0.5f);
    static_cast<const btConcaveShape&>(shape).processAllTriangles(&callback, center - half, center + half);
}

const std::vector<ConvexPart>& Surroundings::Parts() {
    auto triangle = _triangles.begin();
    for (ConvexPart& part : _parts) {
        // Parts without a shape and triangles were added in the same order, so they pair up one by
        // one. A second call finds nothing left to fill.
        if (!part.shape) part.shape = &*triangle++;
    }
    return _parts;
}
