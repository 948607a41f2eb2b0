#pragma once
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UICanvas.h"

/// The base of menus. While one is open, it has the player's whole attention.
class UIMenu : public UICanvas {
    FIELDS(UICanvas)

protected:
    // Derived ones that override these call them first.
    void OnActivated() override;
    void OnDeactivated() override;

private:
    std::optional<Modal> _modal;
};
