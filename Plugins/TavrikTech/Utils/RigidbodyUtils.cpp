#include "Plugins/TavrikTech/Utils/RigidbodyUtils.h"

#include "Engine/Physics/Physics.h"

Vector3 RigidbodyUtils::GetVelocityToHitTargetAtTime(Vector3 origin, Vector3 target, float hitTime, float drag,
                                                     float gravityMultiplier) {
    const Vector3 gravity = Math::Up * (Physics::Gravity().y * gravityMultiplier), way = target - origin;
    if (std::abs(drag) <= 0.01f) return way / hitTime - gravity * (hitTime / 2);
    // With drag a body tends towards this speed, and only what it has beyond that fades.
    const Vector3 final = gravity / drag;
    return final + (way - final * hitTime) * (drag / (1 - std::exp(-drag * hitTime)));
}
