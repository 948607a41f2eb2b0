/*
 * Lets a body swim where the water is deep enough, and drown when it cannot swim or its stamina
 * runs out. RegisterWater and UnregisterWater mark the touch of the water; LateTick then compares
 * the body's height with the surface each frame and chooses between stopping, Swim and Drown. Swim
 * takes over from gravity and lifts the body by _buoyantSpeed. While _drowning runs, LateTick does
 * nothing.
 */
#include "Scripts/Game/Characters/SwimCharacter.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Characters/StaminaCharacter.h"
#include "Scripts/Game/Game.h"

COMPONENT(SwimCharacter)

namespace {

constexpr float BuoyantUpwardAcceleration = 50, BuoyantMaxUpwardSpeed = 4;

}    // namespace

void SwimCharacter::OnCreated() { _character = Get<CrewmateCharacter>(); }

void SwimCharacter::RegisterWater(SwimWater& water) {
    CharacterControllerNavigator& navigator = *_character->Navigator();
    if (!navigator.IsGrounded()) water.Splash(sceneObject());
    navigator.ResetImpulse();
    _currentWater = water;
    _isTouchingWater = true;
}

void SwimCharacter::UnregisterWater(SwimWater&) {
    StopSwimming();
    _character->RestoreMoveSpeedMultiplier();
    // _currentWater stays set; this flag is what tells LateTick that the water is left.
    _isTouchingWater = false;
}

void SwimCharacter::LateTick() {
    if (!_isTouchingWater || !_currentWater || _drowning.IsRunning()) return;
    const float level = _currentWater->SurfaceY() - _depth;
    if (sceneObject().Position().y > level) {
        // Asked before StopSwimming clears it, so that the speed is restored once and not each
        // frame.
        const bool wasSwimming = _character->CharacterAnimation()->IsSwimming();
        StopSwimming();
        if (wasSwimming) _character->RestoreMoveSpeedMultiplier();
    } else if (_canSwim) {
        Swim(level);
    } else {
        Drown();
    }
}

void SwimCharacter::SetIsSwimming(bool isSwimming) {
    _character->Navigator()->SetUseGravity(!isSwimming);
    _character->CharacterAnimation()->SetIsSwimming(isSwimming);
    if (_wake) _wake->SetActive(isSwimming);
}

void SwimCharacter::StopSwimming() {
    SetIsSwimming(false);
    _buoyantSpeed = 0;
}

void SwimCharacter::Swim(float level) {
    CharacterControllerNavigator& navigator = *_character->Navigator();
    const float seconds = Time::Delta();
    // Whoever falls in goes on sinking for a while.
    if (navigator.UseGravity() && seconds > 0) _buoyantSpeed = navigator.ActualMotion().y / seconds;
    const bool wasSwimming = _character->CharacterAnimation()->IsSwimming();
    // Switches gravity off, so the falling speed has to be read before this, in the first frame of
    // swimming.
    SetIsSwimming(true);
    if (!wasSwimming) _character->SetMoveSpeedMultiplier(_moveSpeedMultiplier);

    // A fall of 10 a second is used up in 0.2 seconds, and 0.08 seconds later the rise is at its
    // limit of 4.
    _buoyantSpeed = std::min(_buoyantSpeed + seconds * BuoyantUpwardAcceleration, BuoyantMaxUpwardSpeed);
    const Vector3 place = sceneObject().Position();
    const float step = _buoyantSpeed * seconds;
    // A step past the surface ends right on it; a height equal to level still counts as swimming
    // in LateTick.
    if (place.y + step > level) {
        sceneObject().SetPosition({place.x, level, place.z});
        _buoyantSpeed = 0;
    } else {
        navigator.SetMotion(navigator.Motion() + Math::Up * step);
    }

    StaminaCharacter& stamina = *_character->StaminaCharacter();
    stamina.SetStamina(stamina.Stamina() - seconds);
    if (stamina.Stamina() <= 0) Drown();
}

void SwimCharacter::Drown() { _drowning.Start(DrownSequence(), this); }

Sequence SwimCharacter::DrownSequence() {
    _currentWater->Splash(sceneObject());
    _character->CharacterAnimation()->Animator()->SetTrigger(CharacterAnimatorHash::Die);
    // Waiting here keeps _drowning running until the body is back, so that it does not drown a
    // second time meanwhile.
    co_await Game::Instance().Player()->Respawn(true);
}
