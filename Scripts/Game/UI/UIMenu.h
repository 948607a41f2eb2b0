#pragma once
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UICanvas.h"

/// The base of menus. While one is open, it has the player's whole attention. Its object is always active; enable the
/// component to open it. Content files begin it closed:
///
///     "CanvasGroup": { "alpha": 0, "blocksTouches": false }, "UIShop": { "enabled": false, … }
class UIMenu : public UICanvas {
    FIELDS(UICanvas)

protected:
    // Derived ones that override these call them first.
    void OnActivated() override;
    void OnDeactivated() override;

private:
    std::optional<Modal> _modal;
};
