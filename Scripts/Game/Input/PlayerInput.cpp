/*
 * Stores the joystick's direction and, on each tick outside cinematic mode, has the player stop or
 * move by it.
 */
#include "Scripts/Game/Input/PlayerInput.h"

#include "Engine/Graphics/Camera.h"
#include "Plugins/TavrikTech/Extenders/Vector2Extender.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/UI/GameUI.h"

COMPONENT(PlayerInput, {.needs = {&GamePlayer::Class()}})

void PlayerInput::OnCreated() { _player = Get<GamePlayer>(); }

void PlayerInput::SetMoveDirection(std::optional<Vector2> direction) {
    _moveDirection = direction.value_or(Vector2(0));
    // Compared squared: the deadzone of 0.1 is a length of about 0.32, and (3, 4) gives 25 and
    // becomes (0.6, 0.8).
    const float squared = glm::dot(_moveDirection, _moveDirection);
    if (squared < SqrDeadzone) _moveDirection = Vector2(0);
    if (squared > 1) _moveDirection /= std::sqrt(squared);
    // A finger resting inside the deadzone still counts as holding.
    _player->SetMoveInputHeld(direction.has_value());
}

Vector3 PlayerInput::GlobalMoveDirection() const {
    // Only the yaw is taken, so the camera's tilt cannot point the movement into the ground.
    const float yaw = Math::ToEuler(Camera::Main()->sceneObject().Rotation()).y;
    return Math::FromEuler({0, yaw, 0}) * Vector2Extender::ToVector3XZ(_moveDirection);
}

void PlayerInput::Tick() {
    if (GameUI::Instance().InCinematicMode()) return;
    if (_moveDirection == Vector2(0)) {
        _player->InputStop();
    } else {
        _player->InputMove(GlobalMoveDirection());
    }
}
