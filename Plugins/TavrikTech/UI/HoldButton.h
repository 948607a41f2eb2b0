#pragma once
#include "Engine/Interface/Pointers.h"
#include "Engine/Scene/Component.h"

class Button;

/// Submits the button beside it again and again while a finger stays on it, in game time.
class HoldButton : public Component, public PressHandler, public ReleaseHandler {
public:
    void OnPress(PointerEvent& event) override;
    void OnRelease(PointerEvent&) override { _isHeld = false; }

    FIELDS(Component, _firstTimeDelay, _timeBetweenCall)

protected:
    void Tick() override;
    void OnDeactivated() override { _isHeld = false; }

private:
    float _firstTimeDelay = 0.5f, _timeBetweenCall = 0.1f;

    bool _isHeld = false;
    double _lastTriggerEvent = 0;
};

/// The same, and knows its button.
class RepeatButton : public HoldButton {
public:
    Ref<::Button> Button() const;

    FIELDS(HoldButton)
};
