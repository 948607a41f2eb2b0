#pragma once
#include "Engine/Scene/Component.h"

class GamePlayer;

/// Turns the joystick's direction into one on the ground, as the camera sees it,
/// and hands it to the GamePlayer beside it.
class PlayerInput : public Component {
public:
    static constexpr float SqrDeadzone = 0.1f;

    Vector2 MoveDirection() const { return _moveDirection; }
    /// Nothing while nobody holds the joystick. It counts up to a length of 1, and not at all close to the middle.
    void SetMoveDirection(std::optional<Vector2> direction);
    /// Up is away from the camera.
    Vector3 GlobalMoveDirection() const;

    FIELDS(Component)

protected:
    void OnCreated() override;
    void Tick() override;

private:
    Vector2 _moveDirection{0};
    Ref<GamePlayer> _player;
};
