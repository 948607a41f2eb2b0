#pragma once
#include "Scripts/Game/Map/SwimWater.h"

class CrewmateCharacter;

/// Lets a body float and swim, or drown when it cannot.
class SwimCharacter : public Component, public ISwimObject {
public:
    bool CanSwim() const { return _canSwim; }
    void SetCanSwim(bool canSwim) { _canSwim = canSwim; }
    /// Of the body, while it swims.
    float MoveSpeedMultiplier() const { return _moveSpeedMultiplier; }
    void SetMoveSpeedMultiplier(float multiplier) { _moveSpeedMultiplier = multiplier; }
    bool IsTouchingWater() const { return _isTouchingWater; }

    void RegisterWater(SwimWater& water) override;
    void UnregisterWater(SwimWater& water) override;

    FIELDS(Component, _depth, _wake)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    void SetIsSwimming(bool isSwimming);
    void StopSwimming();
    void Swim(float level);
    void Drown();
    Sequence DrownSequence();

    float _depth = 1;    // of its feet, under the surface
    Ref<SceneObject> _wake;

    Ref<CrewmateCharacter> _character;
    Ref<SwimWater> _currentWater;
    bool _canSwim = true, _isTouchingWater = false;
    float _moveSpeedMultiplier = 1, _buoyantSpeed = 0;
    SequenceHandle _drowning;
};
