/*
 * Hides the target on creation and at each activation with a positive delay, then shows it from a
 * sequence.
 */
#include "Plugins/TavrikTech/DelayActivation.h"

COMPONENT(DelayActivation)

void DelayActivation::OnCreated() { Target->SetActive(false); }

void DelayActivation::OnActivated() {
    Target->SetActive(Delay <= 0);
    if (Delay > 0) Run(ActivationSequence(), &sceneObject(), UpdateSegment);
}

Sequence DelayActivation::ActivationSequence() {
    co_await Seconds(Delay);
    Target->SetActive(true);
}
