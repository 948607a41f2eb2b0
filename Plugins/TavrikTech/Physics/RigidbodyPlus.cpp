/*
 * Adds the share of gravity by which the multiplier differs from 1 to the body at each physics
 * step, and passes on a limit for its depenetration speed. OnCreated must have fetched the body
 * first.
 */
#include "Plugins/TavrikTech/Physics/RigidbodyPlus.h"

#include "Engine/Physics/Physics.h"

COMPONENT(RigidbodyPlus, {.needs = {&RigidBody::Class()}})

void RigidbodyPlus::SetMaxDepenetrationVelocity(float value) {
    if (value < 0) return;
    _rigidbody->SetMaxDepenetrationSpeed(value);
    _maxDepenetrationVelocity = value;
}

void RigidbodyPlus::OnCreated() {
    _rigidbody = Get<RigidBody>();
    SetMaxDepenetrationVelocity(_maxDepenetrationVelocity);
}

void RigidbodyPlus::PhysicsTick() {
    constexpr float RestingSqrSpeed = 0.1f;    // pushing a resting body would wake it for ever
    // A multiplier of 2.5 adds 1.5 times gravity; 0.5 gives -0.5, which takes half of it away.
    const float extra = _gravityMultiplier - 1;
    if (std::abs(extra) < 0.001f) {
        SetEnabled(false);
        return;
    }
    if (_rigidbody->IsKinematic() || !_rigidbody->UsesGravity()) return;
    const Vector3 velocity = _rigidbody->Velocity();
    // The limit is squared, so about 0.32 units a second.
    if (glm::dot(velocity, velocity) >= RestingSqrSpeed) _rigidbody->Accelerate(Physics::Gravity() * extra);
}
