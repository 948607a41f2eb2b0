/*
 * Raises Action after a delay. Starts during a pending delay are ignored, and the action is
 * dropped if its object was activated anew meanwhile.
 */
#include "Plugins/TavrikTech/DelayAction.h"

COMPONENT(DelayAction)

void DelayAction::OnActivated() {
    if (AutoPlay) StartDelay();
}

Sequence DelayAction::DelaySequence(float delay) {
    if (_isRunning) co_return;
    _isRunning = true;
    const int life = sceneObject().TimesActivated();
    co_await Seconds(delay);
    if (sceneObject().TimesActivated() != life) co_return;    // disabled alone, it still acts
    Action.Raise();
    _isRunning = false;
}
