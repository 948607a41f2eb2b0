/*
 * Opens and closes the glider of a body. LateTick asks CanGlide each frame and passes the answer
 * to SetIsParagliding, which acts when it changes and switches the glider, gravity, animation and
 * speed together. While the body glides, LateTick spends stamina and lets it sink slowly; once the
 * stamina is at 0, the next frame closes the glider.
 */
#include "Scripts/Game/Characters/ParagliderCharacter.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Characters/StaminaCharacter.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Layer.h"

COMPONENT(ParagliderCharacter)

namespace {

constexpr float MinHeight = 2;    // over the ground, for the glider to open
constexpr float SinkSpeed = 0.5f;
constexpr float GravityMultiplier = 2;    // of a body without a glider

}    // namespace

void ParagliderCharacter::OnCreated() { _character = Get<CrewmateCharacter>(); }

void ParagliderCharacter::SetIsParagliding(bool isParagliding) {
    if (isParagliding == _isParagliding) return;
    _isParagliding = isParagliding;
    if (_glider) _glider->SetActive(isParagliding);

    CharacterControllerNavigator& navigator = *_character->Navigator();
    navigator.SetUseGravity(false);
    navigator.SetGravityMultiplier(isParagliding ? 0 : GravityMultiplier);
    navigator.SetUseGravity(true);    // the fall begins anew

    _character->CharacterAnimation()->Animator()->SetBool(CharacterAnimatorHash::IsParagliding, isParagliding);
    if (isParagliding) {
        _character->SetMoveSpeedMultiplier(_moveSpeedMultiplier);
    } else {
        _character->RestoreMoveSpeedMultiplier();
    }
}

void ParagliderCharacter::LateTick() {
    SetIsParagliding(CanGlide());
    if (!_isParagliding) return;
    StaminaCharacter& stamina = *_character->StaminaCharacter();
    // A unit a second, so the base stamina of 5 lasts for 5 seconds.
    stamina.SetStamina(stamina.Stamina() - Time::Delta());
    CharacterControllerNavigator& navigator = *_character->Navigator();
    navigator.SetMotion(navigator.Motion() - Math::Up * (SinkSpeed * Time::Delta()));    // so that it feels the ground
}

bool ParagliderCharacter::CanGlide() const {
    const CharacterControllerNavigator& navigator = *_character->Navigator();
    // Gravity is off while the body swims, so no glider opens in the water. The height over the
    // ground counts for opening alone; an open glider may come down as low as it likes until the
    // body is grounded.
    return _character->StaminaCharacter()->Stamina() > 0 && navigator.UseGravity() && !navigator.IsGrounded() &&
           Game::Instance().Player()->MoveInputHeld() && (_isParagliding || !IsOverGround());
}

bool ParagliderCharacter::IsOverGround() const {
    // Starts 2 above the body's position and is 4 long, so it finds ground down to 2 below it.
    return bool(Physics::Ray(sceneObject().Position() + Math::Up * MinHeight, -Math::Up, 2 * MinHeight,
                             {.layers = Layer::MaskTerrainGround()}));
}
