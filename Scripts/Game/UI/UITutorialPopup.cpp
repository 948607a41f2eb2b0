/*
 * Leads the player through the pages of a scroll view with one button and a row of dots. Both only
 * ask the view to turn, and its pageChanged event then updates the button, so every way of turning
 * ends in OnStepChanged. Pressing the button on the last page stores the mark and switches the
 * popup off.
 */
#include "Scripts/Game/UI/UITutorialPopup.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Preferences.h"

COMPONENT(UITutorialPopup)

namespace {
constexpr double MistouchTime = 0.5;    // a second tap shall not turn the page unread
}

// The key's presence is what counts, not its value, which is why undoing deletes it instead of
// writing 0.
bool UITutorialPopup::IsDone() const { return Preferences::Has(_saveKey); }

void UITutorialPopup::SetIsDone(bool isDone) {
    if (isDone) {
        Preferences::SetInt(_saveKey, 1);
    } else {
        Preferences::Delete(_saveKey);
    }
}

void UITutorialPopup::OnCreated() {
    SceneObject& pagination = *_scrollView->Pagination();
    Toggle& dot = *pagination.GetInChildren<Toggle>();
    for (SceneObject* page : _scrollView->Content()->sceneObject().Children()) {
        page->SetActive(true);
        Toggle& toggle = _stepCount == 0 ? dot : Instantiate(dot, &pagination);
        toggle.changed.Add(this, [this, step = _stepCount++](bool isOn) {
            // A dot that goes off reports a change too, but only the one that goes on may turn the
            // page.
            if (isOn) _scrollView->GoToPage(step);
        });
    }
    _button->clicked.Add(this, &UITutorialPopup::GoOn);
    _scrollView->pageChanged.Add(this, &UITutorialPopup::OnStepChanged);
}

void UITutorialPopup::OnActivated() {
    _modal.emplace();
    // Opening turns no page by itself, so the button's text and its short lock have to be set
    // here.
    OnStepChanged(_scrollView->Page());
}

void UITutorialPopup::GoOn() {
    const int step = _scrollView->Page();
    if (!IsLast(step)) {
        _scrollView->GoToPage(step + 1);
        return;
    }
    SetIsDone(true);
    sceneObject().SetActive(false);
}

void UITutorialPopup::OnStepChanged(int step) {
    _buttonText->SetText(IsLast(step) ? "Close" : "Next");
    ::Run(PreventMistouchSequence(), this);
}

Sequence UITutorialPopup::PreventMistouchSequence() {
    _button->SetInteractable(false);
    co_await Seconds(MistouchTime);
    _button->SetInteractable(true);
}
