#pragma once
#include "Engine/Physics/RigidBody.h"

/// Makes its body fall faster or slower than others while it moves.
class RigidbodyPlus : public Component {
public:
    float MaxDepenetrationVelocity() const { return _maxDepenetrationVelocity; }
    /// Below 0 the body keeps its own.
    void SetMaxDepenetrationVelocity(float value);

    FIELDS(Component, _gravityMultiplier, _maxDepenetrationVelocity)

protected:
    void OnCreated() override;
    void PhysicsTick() override;

private:
    float _gravityMultiplier = 1;
    float _maxDepenetrationVelocity = -1;
    Ref<RigidBody> _rigidbody;
};
