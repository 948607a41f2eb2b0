/*
 * A press starts the clock, and Tick submits the button whenever the interval has passed, until
 * the hold ends.
 */
#include "Plugins/TavrikTech/UI/HoldButton.h"

#include "Engine/Interface/Control.h"
#include "Engine/Time/Time.h"

COMPONENT(HoldButton, {.needs = {&::Button::Class()}})
COMPONENT(RepeatButton, {.needs = {&::Button::Class()}})

void HoldButton::OnPress(PointerEvent&) {
    _isHeld = true;
    // Lies ahead of now, so the first submit waits for both times: 0.5 + 0.1 = 0.6 seconds by
    // default.
    _lastTriggerEvent = Time::Now() + _firstTimeDelay;
}

void HoldButton::Tick() {
    if (!_isHeld || Time::Now() - _lastTriggerEvent <= _timeBetweenCall) return;
    _lastTriggerEvent = Time::Now();
    Get<Button>()->Submit();
}

Ref<Button> RepeatButton::Button() const { return Get<::Button>(); }
