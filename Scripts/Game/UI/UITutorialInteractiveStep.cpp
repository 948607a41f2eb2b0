/*
 * Shows one step of a tutorial by switching its object on and fading it in over its target. Show
 * and Hide only switch the object; the activation hooks then attach or detach the listener and
 * start or stop the sequence. A press, a toggle turned on or the end of a delay leads to Complete,
 * which raises StepCompleted but leaves the step visible, so hiding it is up to the listener.
 */
#include "Scripts/Game/UI/UITutorialInteractiveStep.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"

COMPONENT(UITutorialInteractiveStep, {.needs = {&CanvasGroup::Class()}})

namespace {

constexpr float FadeTime = 0.3f;

}    // namespace

void UITutorialInteractiveStep::Show() {
    if (sceneObject().IsActiveSelf()) return;
    sceneObject().SetActive(true);
    _onShow.Raise();
}

void UITutorialInteractiveStep::Hide() {
    if (!sceneObject().IsActiveSelf()) return;
    sceneObject().SetActive(false);
    _onHide.Raise();
}

void UITutorialInteractiveStep::Complete() {
    if (sceneObject().IsActiveSelf()) StepCompleted.Raise();
}

void UITutorialInteractiveStep::OnActivated() {
    if (_useAutoCompletion) {
        _targetButton = _target->GetInChildren<Button>();
        // A button wins over a toggle, so at most one of the two can complete the step.
        _targetToggle = _targetButton ? nullptr : _target->GetInChildren<Toggle>();
        if (_targetButton) _targetButton->clicked.Add(this, &UITutorialInteractiveStep::Complete);
        if (_targetToggle) _targetToggle->changed.Add(this, &UITutorialInteractiveStep::OnToggleClick);
    }
    ::Run(ShowSequence(), this);
}

void UITutorialInteractiveStep::OnDeactivated() {
    // A wait left from an earlier showing could otherwise complete the step too early when it is
    // shown again.
    StopAll(this);
    if (_targetButton) _targetButton->clicked.RemoveAll(this, &UITutorialInteractiveStep::Complete);
    if (_targetToggle) _targetToggle->changed.RemoveAll(this, &UITutorialInteractiveStep::OnToggleClick);
}

void UITutorialInteractiveStep::OnToggleClick(bool isOn) {
    if (isOn) Complete();
}

Sequence UITutorialInteractiveStep::ShowSequence() {
    Get<CanvasGroup>()->SetAlpha(0);
    if (_showDelay > 0) co_await Seconds(_showDelay);
    FadeTo(Get<CanvasGroup>(), 1, FadeTime);
    if (!_useAutoCompletion || _autoCompleteDelay <= 0) co_return;
    // The fade isn't awaited, so with a show delay of 1 and this delay at 3 the step completes 4
    // seconds after activation.
    co_await Seconds(_autoCompleteDelay);
    Complete();
}

void UITutorialInteractiveStep::SnapToTarget() {
    const auto corners = _target->WorldCorners();
    sceneObject().SetPosition((corners[0] + corners[2]) * 0.5f);
    Get<Rect>()->SetSizeDelta(_target->Size());
}
