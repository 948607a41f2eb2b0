/*
 * Keeps the stamina of a body and the bar that shows it. Others spend it through SetStamina, which
 * notes the time. LateTick refills it after a rest, if the body is on the ground, redraws the bar
 * and hides it shortly after it is full.
 */
#include "Scripts/Game/Characters/StaminaCharacter.h"

#include "Engine/Interface/Image.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/Navigator.h"

COMPONENT(StaminaCharacter)

namespace {

// Going from 2 back to 5 takes 2 seconds of rest and 1 of recovery.
constexpr float RestTime = 2, Recovery = 3;    // seconds until it comes back, and units a second then
constexpr float LowStamina = 3;
constexpr float HideDelay = 0.1f;
const Color Red{1, 0, 0}, DarkRed{0.5f, 0, 0};

}    // namespace

void StaminaCharacter::OnCreated() {
    _navigator = Get<Navigator>();
    if (_staminaImage) _staminaFillBaseColor = _staminaImage->Color();
    ShowBar(false);
}

void StaminaCharacter::SetStamina(float stamina) {
    stamina = std::clamp(stamina, 0.0f, _maxStamina);
    if (stamina == _stamina) return;
    if (stamina < _stamina) {
        _latestSpendTime = Time::Now();
        // It is not full any more, so a hiding that was due is called off.
        _latestFilledTime = Math::Infinity;
    }
    _stamina = stamina;
    ShowBar(true);
}

void StaminaCharacter::SetMaxStamina(float maxStamina) {
    _maxStamina = maxStamina;
    SetStamina(_stamina);
}

void StaminaCharacter::ResetValues() {
    // Goes past SetStamina, which would show the bar.
    _stamina = _maxStamina;
    ShowBar(false);
}

void StaminaCharacter::LateTick() {
    Recover();
    UpdateBar();
    // While the time is infinity the difference is minus infinity, so nothing is hidden until
    // Recover has filled the stamina.
    if (Time::Now() - _latestFilledTime <= HideDelay) return;
    ShowBar(false);
    _latestFilledTime = Math::Infinity;
}

void StaminaCharacter::Recover() {
    const bool isRested = Time::Now() - _latestSpendTime > RestTime;
    if (_stamina >= _maxStamina || !isRested || !_navigator->IsGrounded()) return;
    SetStamina(_stamina + Time::Delta() * Recovery);
    if (_stamina >= _maxStamina) _latestFilledTime = Time::Now();
}

void StaminaCharacter::ShowBar(bool isShown) {
    if (_staminaImage) _staminaImage->sceneObject().Parent()->SetActive(isShown);
}

void StaminaCharacter::UpdateBar() {
    if (!_staminaImage) return;
    _staminaImage->SetFillAmount(_stamina / _maxStamina);
    // Goes from 0 to 1 and back once a second: 0.5 at 0.25 seconds, 1 at 0.5, and 0.5 again at
    // 0.75.
    const float blink = float(std::abs(std::remainder(2 * Time::Now(), 2.0)));
    _staminaImage->SetColor(_stamina < LowStamina ? Color::Mix(Red, DarkRed, blink) : _staminaFillBaseColor);
}
