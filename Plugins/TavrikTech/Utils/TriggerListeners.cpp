/*
 * Passes on who enters and leaves the trigger through the listener's own events; what happens
 * while the component is disabled is dropped, not kept for later.
 */
#include "Plugins/TavrikTech/Utils/TriggerListeners.h"

COMPONENT(TriggerListener)
COMPONENT(EventTriggerListener)
COMPONENT(WiredEventTriggerListener)

void EventTriggerListener::OnZoneEnter(Collider& other) {
    if (IsEnabled()) Enter.Raise(other);
}
void EventTriggerListener::OnZoneExit(Collider& other) {
    if (IsEnabled()) Exit.Raise(other);
}

void WiredEventTriggerListener::OnZoneEnter(Collider& other) {
    if (IsEnabled()) OnEnterEvent.Raise(other);
}
void WiredEventTriggerListener::OnZoneExit(Collider& other) {
    if (IsEnabled()) OnExitEvent.Raise(other);
}
