#pragma once
#include "Engine/Scene/Component.h"

/// Lets the layout beside it work only when it is shown, and then leaves everything where it is.
class UILayoutUpdater : public Component {
    FIELDS(Component, _updateOnceWhenActivated)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void LateTick() override;
    void OnDeactivated() override { SetLayoutEnabled(false); }

private:
    void SetLayoutEnabled(bool isEnabled) const;

    bool _updateOnceWhenActivated = false;    // otherwise it waits to be switched on
    int _timer = 0;                           // frames
};
