#pragma once
#include <span>

#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class Collider;

struct CastHit {
    Ref<Collider> collider;
    Vector3 point{0}, normal{0};
    float distance = 0;

    explicit operator bool() const { return bool(collider); }
};

/// What a question looks at: layers from Layers::Mask, and triggers only when asked.
struct CastFilter {
    unsigned layers = ~0u;
    bool triggers = false;
};

/// Questions about the colliders as they are at this moment, and the gravity.
///
///     if (auto hit = Physics::Ray(eye, Math::Forward, 20, {.layers = ground})) Place(flag, hit.point);
namespace Physics {

Vector3 Gravity();
void SetGravity(Vector3 gravity);

// The nearest hit, or an empty one. A ray does not see what it starts in; spheres and boxes report it at distance 0.
CastHit Ray(Vector3 origin, Vector3 direction, float length, const CastFilter& filter = {});
CastHit Sphere(Vector3 center, float radius, Vector3 direction, float length, const CastFilter& filter = {});
CastHit Box(Vector3 center, Vector3 halfSize, const Quaternion& rotation, Vector3 direction, float length,
            const CastFilter& filter = {});

// One hit for each collider on the way, nearest first, as many as there is room for. They return how many.
int RayAll(std::span<CastHit> hits, Vector3 origin, Vector3 direction, float length, const CastFilter& filter = {});
int SphereAll(std::span<CastHit> hits, Vector3 center, float radius, Vector3 direction, float length,
              const CastFilter& filter = {});
int BoxAll(std::span<CastHit> hits, Vector3 center, Vector3 halfSize, const Quaternion& rotation, Vector3 direction,
           float length, const CastFilter& filter = {});

// The colliders that touch a place.
int OverlapSphere(std::span<Ref<Collider>> found, Vector3 center, float radius, const CastFilter& filter = {});
int OverlapBox(std::span<Ref<Collider>> found, Vector3 center, Vector3 halfSize, const Quaternion& rotation,
               const CastFilter& filter = {});

/// Moves the bodies by the frame's time, then tells who entered and left the triggers. The frame calls it.
void Step();

}    // namespace Physics
