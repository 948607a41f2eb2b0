#include "Plugins/TavrikTech/DelayAction.h"

COMPONENT(DelayAction)

void DelayAction::OnActivated() {
    if (AutoPlay) StartDelay();
}

void DelayAction::OnDeactivated() {
    _isRunning = false;
    if (!sceneObject().IsActive()) StopAll(this);    // disabled alone, it still acts
}

Sequence DelayAction::DelaySequence(float delay) {
    if (_isRunning) co_return;
    _isRunning = true;
    co_await Seconds(delay);
    Action.Raise();
    _isRunning = false;
}
