#pragma once
#include "Engine/Scene/Component.h"

class Billboard;
class CanvasGroup;
class Collider;

/// The base of what pops up over a thing in the world: enable it to show the popup, disable it to hide it. It begins
/// hidden. Its template is a copy of Interface/Popup.
class UIWorldspacePopup : public Component {
    FIELDS(Component, _triggerCollider)

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnActivated() override { Show(true); }
    void OnDeactivated() override { Show(false); }

private:
    void Show(bool isShown);

    Ref<Collider> _triggerCollider;    // shows it while the player stands in there; empty: somebody else does

    Ref<CanvasGroup> _canvasGroup;
    Ref<Billboard> _billboard;
};
