#pragma once
#include "Engine/Scene/Component.h"

class CrewmateCharacter;

/// Opens a glider where the ground ends under the player's feet, while the joystick is held and stamina lasts.
class ParagliderCharacter : public Component {
public:
    bool IsParagliding() const { return _isParagliding; }
    void SetIsParagliding(bool isParagliding);
    /// Of the body, while it glides.
    float MoveSpeedMultiplier() const { return _moveSpeedMultiplier; }
    void SetMoveSpeedMultiplier(float multiplier) { _moveSpeedMultiplier = multiplier; }

    FIELDS(Component, _glider)

protected:
    void OnCreated() override;
    void OnDeactivated() override { SetIsParagliding(false); }
    void LateTick() override;

private:
    bool CanGlide() const;
    bool IsOverGround() const;

    Ref<SceneObject> _glider;

    Ref<CrewmateCharacter> _character;
    bool _isParagliding = false;
    float _moveSpeedMultiplier = 1;
};
