/*
 * Switches the size fitter and the layout group on at activation, and off again in the second late
 * tick.
 */
#include "Plugins/TavrikTech/UI/UILayoutUpdater.h"

#include "Engine/Interface/Layout.h"

COMPONENT(UILayoutUpdater)

void UILayoutUpdater::OnCreated() {
    if (!_updateOnceWhenActivated) SetEnabled(false);
}

void UILayoutUpdater::OnActivated() {
    SetLayoutEnabled(true);
    _timer = 2;
}

void UILayoutUpdater::LateTick() {
    // The first tick takes 2 to 1 and returns, the second reaches 0 and goes on. From then on the
    // timer stays at 0, so later ticks go on as well.
    if (_timer > 0 && --_timer > 0) return;
    if (_updateOnceWhenActivated) {
        SetLayoutEnabled(false);
    } else {
        // OnDeactivated then switches the layout off.
        SetEnabled(false);
    }
}

void UILayoutUpdater::SetLayoutEnabled(bool isEnabled) const {
    if (const Ref<SizeFitter> fitter = Get<SizeFitter>()) fitter->SetEnabled(isEnabled);
    if (const Ref<LayoutGroup> group = Get<LayoutGroup>()) group->SetEnabled(isEnabled);
}
