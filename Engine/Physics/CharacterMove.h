#pragma once
#include <array>
#include <optional>
#include <vector>

#include "Engine/Physics/PhysicsWorld.h"

class CharacterController;

/// One move of a character, from where it stands: out of overlaps, up, along, over steps, down.
class CharacterMove {
public:
    CharacterMove(CharacterController& controller, Vector3 displacement);
    /// Finds out where it leads.
    void Run(bool wasGrounded);
    /// True if it is no way worth going.
    static bool IsNothing(Vector3 way);

    Vector3 position;    // of the feet
    bool isGrounded = false;

    struct Hit {
        Ref<Collider> collider;
        Vector3 point, normal, direction;
        float length;
    };
    static constexpr int MostSlides = 5, MostDrops = 4;
    std::array<Hit, 1 + MostSlides + MostDrops> hits;
    std::size_t hitCount = 0;

private:
    struct Obstacle {
        const ConvexPart* part;
        bool isLoose;         // a character or a body: in the way, but nothing to stand on or be pushed by
        Vector3 normal{0};    // of a triangle, and how far its plane lies from the origin
        float level = 0;
    };
    struct Touch : Closest {
        float distance;
        const Obstacle* obstacle = nullptr;
        explicit operator bool() const { return obstacle; }
    };

    void FindObstacles();
    std::optional<Closest> ClosestTo(const Obstacle& obstacle, Vector3 feet) const;
    bool IsNear(const Obstacle& obstacle, Vector3 from, Vector3 to) const;
    /// No gap on the way is smaller. Found much faster than the true one, but only for triangles.
    float LeastGap(const Obstacle& obstacle, Vector3 from, Vector3 to) const;
    Touch Sweep(Vector3 from, Vector3 direction, float length, float slack, bool withLoose) const;
    /// Calls `take` with the gap to everything firm that may overlap.
    template <class Take>
    void ForEachFirm(Vector3 feet, Take take) const;

    void LeaveOverlaps();
    Vector3 WayOut(const Obstacle& obstacle, Vector3 feet) const;
    void Rise();
    void Walk(bool wasGrounded);
    bool StepUp(Vector3 way, const Touch& wall);
    void Drop();
    void LiftFeet();
    bool IsWalkable(Vector3 normal) const { return normal.y >= _steepest; }
    bool Supports(const Touch& ground) const;
    void Report(const Touch& touch, Vector3 direction, float length);

    CharacterController& _controller;
    Vector3 _displacement, _way;    // the way is the flat part
    const btCapsuleShape& _capsule;
    float _radius, _height, _steepest;
    std::vector<Obstacle> _obstacles;
    Surroundings& _surroundings;
};
