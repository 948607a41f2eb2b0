#pragma once
#include "Engine/Scene/Component.h"

class Billboard;
class CanvasGroup;
class Collider;

/// The base of what pops up over a thing in the world: enable it to show the popup, disable it to hide it. It begins
/// hidden, and makes way for the player's head. Its template is a copy of Interface/Popup.
class UIWorldspacePopup : public Component {
    FIELDS(Component, _triggerCollider)

protected:
    // Derived ones that override these call them first.
    void OnCreated() override;
    void OnActivated() override { Show(true); }
    void OnDeactivated() override { Show(false); }
    void LateTick() override;

private:
    void Show(bool isShown);
    /// How far up the screen it must go so that whoever stands behind the thing looks out below it.
    float WantedLift(Vector3 place) const;

    Ref<Collider> _triggerCollider;    // shows it while the player stands in there; empty: somebody else does

    Ref<CanvasGroup> _canvasGroup;
    Ref<Billboard> _billboard;
    Vector3 _place{0};    // in its parent
    float _lift = 0;
};
