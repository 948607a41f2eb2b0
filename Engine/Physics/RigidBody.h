#pragma once
#include "Engine/Scene/Component.h"

class btRigidBody;

/// Lets its object fall, fly and roll, with all colliders on it and below it. A kinematic one is moved by code only.
class RigidBody : public Component {
public:
    RigidBody();
    ~RigidBody() override;

    bool IsKinematic() const { return isKinematic; }
    /// A body that becomes dynamic again starts from rest.
    void SetIsKinematic(bool value);
    bool UsesGravity() const { return useGravity; }
    void SetUseGravity(bool value) { useGravity = value; }
    /// Without, it goes through everything and no trigger sees it.
    bool DetectsCollisions() const { return detectCollisions; }
    void SetDetectCollisions(bool value);

    // In units and radians a second. What is set can be read back at once.
    Vector3 Velocity() const { return _velocity; }
    void SetVelocity(Vector3 velocity);
    Vector3 AngularVelocity() const { return _angularVelocity; }
    /// Pushes it, whatever its mass. Kinematic bodies take no push.
    void AddVelocity(Vector3 change) { SetVelocity(_velocity + change); }
    /// For one physics step.
    void Accelerate(Vector3 acceleration);

    /// How fast it is pushed out of what it overlaps.
    float MaxDepenetrationSpeed() const { return maxDepenetrationSpeed; }
    void SetMaxDepenetrationSpeed(float speed) { maxDepenetrationSpeed = speed; }

    FIELDS(Component, isKinematic, useGravity, detectCollisions, mass, maxDepenetrationSpeed)
    OPERATIONS(SetIsKinematic, SetUseGravity, SetDetectCollisions)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class PhysicsWorld;
    struct Simulation;

    /// Those of its colliders that are active have to be looked at again.
    void TellColliders();
    void Build();
    btRigidBody& Simulated();
    void BeforeStep(Vector3 gravity);
    void AfterStep();

    bool isKinematic = false, useGravity = true, detectCollisions = true;
    float mass = 1, maxDepenetrationSpeed = 10;

    Vector3 _velocity{0}, _angularVelocity{0};
    std::unique_ptr<Simulation> _simulation;    // while it is active and dynamic
    bool _isOutdated = false;                   // its colliders have changed
};
