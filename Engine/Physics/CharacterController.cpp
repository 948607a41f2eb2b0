/*
 * Lets a character walk by handing each displacement to a CharacterMove and taking over its
 * result. Move shifts the object by what the capsule achieved, remembers whether it ended on the
 * ground, and tells the scene about the hits last, when the object already stands at its new
 * place. SimpleMove adds gravity and calls Move.
 */
#include "Engine/Physics/CharacterController.h"

#include "Engine/Physics/CharacterMove.h"
#include "Engine/Scene/SceneLife.h"
#include "Engine/Time/Time.h"

COMPONENT(CharacterController)

std::unique_ptr<btCollisionShape> CharacterController::MakeShape(Vector3 scale) const {
    // The skin counts on both ends: a height of 1.9 and a skin of 0.05 make 2.0, and a radius of
    // 0.3 makes 0.35.
    return UprightCapsule(radius + skinWidth, height + 2 * skinWidth, scale);
}

void CharacterController::SetRadius(float value) {
    if (radius == value) return;
    radius = value;
    Reshape();
}

void CharacterController::SetHeight(float value) {
    if (height == value) return;
    height = value;
    Reshape();
}

void CharacterController::SetSkinWidth(float value) {
    if (skinWidth == value) return;
    skinWidth = value;
    Reshape();
}

void CharacterController::Move(Vector3 displacement) {
    if (!IsActive() || CharacterMove::IsNothing(displacement)) return;
    CharacterMove move(*this, displacement);
    const Vector3 start = move.position;
    move.Run(_isGrounded);
    _isGrounded = move.isGrounded;
    // The move works with the feet of the capsule, not the origin of the object, so the difference
    // is applied.
    if (move.position != start) sceneObject().SetPosition(sceneObject().Position() + (move.position - start));

    for (std::size_t i = 0; i < move.hitCount; ++i) {
        const CharacterMove::Hit& hit = move.hits[i];
        if (!hit.collider) continue;
        SceneLife::ControllerHit(sceneObject(), {*hit.collider, hit.point, hit.normal, hit.direction, hit.length});
    }
}

void CharacterController::SimpleMove(Vector3 speed) {
    const float seconds = Time::Delta();
    speed = Math::Flat(speed);
    if (_isGrounded) _fallSpeed = 0;
    _fallSpeed -= Physics::Gravity().y * seconds;
    // Pressed down while it walks, or it would hop down slopes.
    const float down = _isGrounded ? std::max(glm::length(speed), _fallSpeed) : _fallSpeed;
    // Walking at 3 presses down with at least 3, which is just what a descent of 45 degrees needs.
    Move((speed - Math::Up * down) * seconds);
}
