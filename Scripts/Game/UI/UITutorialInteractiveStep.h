#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

class Button;
class Rect;
class Toggle;

/// Lies over a part of the screen until the player has used it, or for a while. A step of UITutorialInteractive, which
/// shows one after the other.
class UITutorialInteractiveStep : public Component {
public:
    Event<> StepCompleted;
    bool IsSkipped = false;

    /// What is to be pressed.
    void SetTarget(const Ref<Rect>& target) { _target = target; }

    void Show();
    void Hide();
    /// Nothing happens while it is hidden.
    void Complete();

    FIELDS(Component, _target, _showDelay, _useAutoCompletion, _autoCompleteDelay, _onShow, _onHide)
    OPERATIONS(Complete)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
    void LateTick() override { SnapToTarget(); }    // it may rise with its screen, or the window changes its shape

private:
    void OnToggleClick(bool isOn);
    Sequence ShowSequence();
    void SnapToTarget();

    Ref<Rect> _target;
    float _showDelay = 0;
    bool _useAutoCompletion = true;    // by the target's button or toggle, or by time
    float _autoCompleteDelay = 0;      // seconds; 0: there is no hurry
    WiredEvent<> _onShow, _onHide;

    // Of the two, the one that it waits for.
    Ref<Button> _targetButton;
    Ref<Toggle> _targetToggle;
};
