/*
 * Declares a component that mirrors the state of a button to objects and wired events named in its
 * fields.
 */
#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

class Button;

/// Shows elsewhere whether the button beside it can be pressed.
class UIButton : public Component {
    FIELDS(Component, _objectsShownWhenInteractable, _objectsHiddenWhenInteractable, _onInteractableChanged,
           _onInteractable, _onNotInteractable)

protected:
    void OnCreated() override;
    void Tick() override;

private:
    void Refresh();

    std::vector<Ref<SceneObject>> _objectsShownWhenInteractable, _objectsHiddenWhenInteractable;
    WiredEvent<bool> _onInteractableChanged;
    WiredEvent<> _onInteractable, _onNotInteractable;

    Ref<Button> _button;
    // The state last announced. Tick refreshes only when the button differs from it.
    bool _wasInteractable = false;
};
