#pragma once
#include "Engine/Core/Math.h"

namespace RigidbodyUtils {

/// With which a thrown body comes from one point to the other in this time, which must be above 0. Drag is the part of
/// its speed that it loses in a second.
Vector3 GetVelocityToHitTargetAtTime(Vector3 origin, Vector3 target, float hitTime, float drag = 0,
                                     float gravityMultiplier = 1);

}    // namespace RigidbodyUtils
