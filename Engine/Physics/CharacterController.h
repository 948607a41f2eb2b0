#pragma once
#include "Engine/Physics/Collider.h"

/// What a character bumped into while it moved.
struct ControllerHit {
    Collider& collider;
    Vector3 point, normal;    // points at the character
    Vector3 moveDirection;
    float moveLength;
};

/// An upright capsule that walks: it slides along walls, climbs steps, stays on slopes and stands perfectly still.
/// Triggers see it as the collider that it is.
class CharacterController : public Collider {
public:
    /// Goes as far as it can, from where the object is now. OnControllerHit runs for each hit before this returns.
    void Move(Vector3 displacement);
    /// Units a second on the ground; falls by itself.
    void SimpleMove(Vector3 speed);
    /// Did the last move end on the ground?
    bool IsGrounded() const { return _isGrounded; }

    float Radius() const { return radius; }
    void SetRadius(float value);
    float Height() const { return height; }
    void SetHeight(float value);
    /// Kept clear around it: it collides as if it were thicker and taller by this.
    float SkinWidth() const { return skinWidth; }
    void SetSkinWidth(float value);
    /// In degrees.
    void SetSlopeLimit(float value) { slopeLimit = value; }
    void SetStepOffset(float value) { stepOffset = value; }
    /// Does a move begin with leaving what it overlaps?
    void SetRecoversOverlaps(bool value) { recoversOverlaps = value; }

    FIELDS(Collider, radius, height, skinWidth, slopeLimit, stepOffset, recoversOverlaps)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const override;

private:
    friend class CharacterMove;
    float radius = 0.3f, height = 1.9f, skinWidth = 0.05f, slopeLimit = 45, stepOffset = 0.3f;
    bool recoversOverlaps = true;

    bool _isGrounded = false;
    float _fallSpeed = 0;    // of SimpleMove
};
