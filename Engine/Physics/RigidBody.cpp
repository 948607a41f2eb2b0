/*
 * Gives a dynamic object a Bullet body made of copies of its colliders' shapes, and carries place
 * and velocity to it and back around each step. PhysicsWorld calls Build when needed, then
 * BeforeStep, and AfterStep once Bullet has moved everything. Between steps the velocities kept
 * here and the object's place are what counts, so they outlast a rebuild. Kinematic bodies have no
 * simulation.
 */
#include "Engine/Physics/RigidBody.h"

#include "Engine/Core/Log.h"
#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Time/Time.h"

COMPONENT(RigidBody)

struct RigidBody::Simulation {
    // The body points to the shape and the shape to the parts, without owning them. Declared last,
    // the body is destroyed first.
    btCompoundShape shape;
    std::vector<std::unique_ptr<btCollisionShape>> parts;
    std::unique_ptr<btRigidBody> body;
    // Where the last step left the object. Anywhere else, somebody has put it there.
    Vector3 position{Math::Infinity};
    Quaternion rotation = Math::Unturned;
};

RigidBody::RigidBody() = default;
RigidBody::~RigidBody() = default;

void RigidBody::OnActivated() {
    if (!isKinematic) PhysicsWorld::Now().Add(*this);
    TellColliders();
}

void RigidBody::OnDeactivated() {
    PhysicsWorld::Now().Remove(*this);
    _simulation.reset();
    _velocity = _angularVelocity = Vector3(0);
    TellColliders();
}

void RigidBody::TellColliders() {
    // This just puts them on the lists; whose body they are is found out when they are next
    // placed.
    for (Collider* collider : sceneObject().AllInChildren<Collider>()) PhysicsWorld::Now().Changed(*collider);
}

void RigidBody::SetIsKinematic(bool value) {
    if (isKinematic == value) return;
    isKinematic = value;
    _velocity = _angularVelocity = Vector3(0);
    // An inactive one is added by OnActivated, which looks at the flag then.
    if (!IsActive()) return;
    if (isKinematic) {
        PhysicsWorld::Now().Remove(*this);
        _simulation.reset();
    } else {
        PhysicsWorld::Now().Add(*this);
    }
    TellColliders();
}

void RigidBody::SetDetectCollisions(bool value) {
    if (detectCollisions == value) return;
    detectCollisions = value;
    TellColliders();
}

void RigidBody::SetVelocity(Vector3 velocity) {
    if (!isKinematic) _velocity = velocity;
}

void RigidBody::Accelerate(Vector3 acceleration) { AddVelocity(acceleration * Time::Delta()); }

btRigidBody& RigidBody::Simulated() { return *_simulation->body; }

void RigidBody::Build() {
    _isOutdated = false;
    _simulation = std::make_unique<Simulation>();
    const btTransform back = PlaceAt(sceneObject().Position(), sceneObject().Rotation()).inverse();
    for (const Collider* collider : sceneObject().AllInChildren<Collider>()) {
        if (!collider->IsActive() || collider->IsTrigger() || collider->FindBody() != Ref(this)) continue;
        // A copy, owned by the simulation, so the collider can replace its own shape meanwhile.
        auto part = PhysicsWorld::CopyShape(*collider);
        if (!part->isConvex()) {
            Log::Error(collider->sceneObject().Path() + ": a dynamic body needs convex colliders", Ref(this));
            continue;
        }
        // From world space into that of the body: for an unturned body at (5,0,0), a collider at
        // (5,2,0) is put at (0,2,0). The centre of mass is the object's origin.
        _simulation->shape.addChildShape(back * PhysicsWorld::PlaceOf(*collider), part.get());
        _simulation->parts.push_back(std::move(part));
    }
    btVector3 inertia;
    _simulation->shape.calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &_simulation->shape, inertia);
    info.m_angularDamping = 0.05f;
    _simulation->body = std::make_unique<btRigidBody>(info);
    _simulation->body->setUserPointer(this);
    // A sleeping body would not follow the velocities set before each step.
    _simulation->body->setActivationState(DISABLE_DEACTIVATION);
    // Keeps the world from putting its own gravity in place of the one from BeforeStep.
    _simulation->body->setFlags(BT_DISABLE_WORLD_GRAVITY);
}

void RigidBody::BeforeStep(Vector3 gravity) {
    btRigidBody& body = Simulated();
    const Vector3 position = sceneObject().Position();
    const Quaternion rotation = sceneObject().Rotation();
    // A new simulation starts at infinity, so its first step always gets here.
    if (position != _simulation->position || rotation != _simulation->rotation) {
        const btTransform place = PlaceAt(position, rotation);
        body.setWorldTransform(place);
        body.setInterpolationWorldTransform(place);
        PhysicsWorld::Now().UpdateBox(body);
    }
    body.setLinearVelocity(ToBullet(_velocity));
    body.setAngularVelocity(ToBullet(_angularVelocity));
    body.setGravity(ToBullet(useGravity ? gravity : Vector3(0)));
}

void RigidBody::AfterStep() {
    const btRigidBody& body = Simulated();
    _velocity = FromBullet(body.getLinearVelocity());
    _angularVelocity = FromBullet(body.getAngularVelocity());
    sceneObject().SetPlace(FromBullet(body.getWorldTransform().getOrigin()), FromBullet(body.getOrientation()));
    // Read back, not taken from Bullet: any rounding on the way through the scene would look like
    // a move.
    _simulation->position = sceneObject().Position();
    _simulation->rotation = sceneObject().Rotation();
}
