#pragma once
#include "Engine/Scene/Component.h"

class Image;
class Navigator;

/// How long a body can swim and glide: a unit a second. It comes back on the ground, after a short rest.
class StaminaCharacter : public Component {
public:
    static constexpr float BaseMaxStamina = 5;

    float Stamina() const { return _stamina; }
    void SetStamina(float stamina);
    float MaxStamina() const { return _maxStamina; }
    void SetMaxStamina(float maxStamina);
    /// Full again, and nothing more to show.
    void ResetValues();

    FIELDS(Component, _staminaImage)

protected:
    void OnCreated() override;
    void OnDeactivated() override { ShowBar(false); }
    void LateTick() override;

private:
    void Recover();
    void ShowBar(bool isShown);
    void UpdateBar();

    Ref<Image> _staminaImage;    // the bar's filling; the bar is its parent

    Ref<Navigator> _navigator;
    Color _staminaFillBaseColor;
    float _maxStamina = BaseMaxStamina, _stamina = BaseMaxStamina;
    double _latestSpendTime = 0, _latestFilledTime = Math::Infinity;
};
