/*
 * Shows one list of objects while a Toggle is on and another while it is off, and raises the
 * matching events. Activation first brings the objects in line with the toggle, then listens for
 * changes until deactivation. An optional canvas is shown while the toggle can't be used.
 */
#include "Plugins/TavrikTech/UI/UIToggle.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"

COMPONENT(UIToggle)

bool UIToggle::IsInteractable() const { return _toggle->IsInteractable(); }

void UIToggle::SetInteractable(bool isInteractable) {
    _toggle->SetInteractable(isInteractable);
    if (_fadeDisabledCanvas) _fadeDisabledCanvas->sceneObject().SetActive(!isInteractable);
}

void UIToggle::OnActivated() {
    if (!_toggle) _toggle = Get<Toggle>();
    if (!_toggle) return;
    // The toggle may have changed while nothing listened here, so its present state is applied
    // first.
    RefreshOnEnable(_toggle->IsOn());
    _toggle->changed.Add(this, &UIToggle::Refresh);
    if (!_fadeDisabledCanvas) return;
    const Canvas& below = *GetInParents<Canvas>();
    _fadeDisabledCanvas->SetOverridesSorting(true);
    _fadeDisabledCanvas->SetSortingLayer(below.SortingLayer());
    // One above the nearest canvas in the same layer, so that it is drawn over it.
    _fadeDisabledCanvas->SetSortingOrder(below.SortingOrder() + 1);
    _fadeDisabledCanvas->sceneObject().SetActive(!_toggle->IsInteractable());
}

void UIToggle::OnDeactivated() {
    if (_toggle) _toggle->changed.Remove(this, &UIToggle::Refresh);
}

void UIToggle::ShowObjects(bool isOn) const {
    for (const Ref<SceneObject>& object : _onObjects) {
        if (object) object->SetActive(isOn);
    }
    for (const Ref<SceneObject>& object : _offObjects) {
        if (object) object->SetActive(!isOn);
    }
}

void UIToggle::Refresh(bool isOn) {
    ShowObjects(isOn);
    if (_useEvents) (isOn ? _onToggleOn : _onToggleOff).Raise();
}

void UIToggle::RefreshOnEnable(bool isOn) {
    // Without separate events for enabling, activation counts as a change and raises the usual
    // ones, if _useEvents allows it.
    if (!_useOnEnableEvents) return Refresh(isOn);
    ShowObjects(isOn);
    (isOn ? _onEnableToggleOn : _onEnableToggleOff).Raise();
}
