/*
 * Compares the button with its last known state on each tick and passes a change on to both lists
 * of objects and the wired events. Creation does so once without a change, so that everything
 * starts out in agreement.
 */
#include "Scripts/Game/UI/UIButton.h"

#include "Engine/Interface/Control.h"

COMPONENT(UIButton, {.needs = {&Button::Class()}})

void UIButton::OnCreated() {
    _button = Get<Button>();
    Refresh();
}

void UIButton::Tick() {
    if (_button->IsInteractable() != _wasInteractable) Refresh();
}

void UIButton::Refresh() {
    _wasInteractable = _button->IsInteractable();
    for (const Ref<SceneObject>& object : _objectsShownWhenInteractable) object->SetActive(_wasInteractable);
    for (const Ref<SceneObject>& object : _objectsHiddenWhenInteractable) object->SetActive(!_wasInteractable);
    _onInteractableChanged.Raise(_wasInteractable);
    (_wasInteractable ? _onInteractable : _onNotInteractable).Raise();
}
