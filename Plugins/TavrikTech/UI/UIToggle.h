#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

class Canvas;
class Toggle;

/// Shows some objects while a toggle is on and others while it is off, and tells what is wired to it.
class UIToggle : public Component {
public:
    bool IsInteractable() const;
    /// Dims the toggle while it is not.
    void SetInteractable(bool isInteractable);

    FIELDS(Component, _toggle, _fadeDisabledCanvas, _onObjects, _offObjects, _useEvents, _onToggleOn, _onToggleOff,
           _useOnEnableEvents, _onEnableToggleOn, _onEnableToggleOff)
    OPERATIONS(SetInteractable)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void Refresh(bool isOn);
    void RefreshOnEnable(bool isOn);
    void ShowObjects(bool isOn) const;

    Ref<Toggle> _toggle;    // the one beside it unless set
    Ref<Canvas> _fadeDisabledCanvas;
    std::vector<Ref<SceneObject>> _onObjects, _offObjects;
    bool _useEvents = false;
    WiredEvent<> _onToggleOn, _onToggleOff;
    bool _useOnEnableEvents = false;    // otherwise being shown counts as a change
    WiredEvent<> _onEnableToggleOn, _onEnableToggleOff;
};
