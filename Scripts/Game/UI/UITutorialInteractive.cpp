/*
 * Leads the player through a row of tutorial steps, one visible at a time. Each step's completion
 * event calls GoToStep with the following index, which hides everything, blocks touches for a
 * pause and then shows that step. Going past the last step stores the tutorial as done and
 * deactivates the object.
 */
#include "Scripts/Game/UI/UITutorialInteractive.h"

#include "Engine/Core/Log.h"
#include "Plugins/TavrikTech/UI/UIUtils.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UITutorialInteractiveStep.h"

COMPONENT(UITutorialInteractive)

namespace {

constexpr float Pause = 1;    // between two steps
constexpr int Nothing = -1;

}    // namespace

bool UITutorialInteractive::IsDone() const {
    // Progress is stored under the object's name, so renaming the object loses it.
    return Game::Instance().TutorialProgression().GetIsDone(sceneObject().Name());
}
void UITutorialInteractive::SetIsDone(bool isDone) {
    Game::Instance().TutorialProgression().SetIsDone(sceneObject().Name(), isDone);
}

const std::vector<Ref<UITutorialInteractiveStep>>& UITutorialInteractive::Steps() {
    // The blocker also tells that the steps are collected; a second pass would list them and
    // attach their listeners twice.
    if (_blocker) return _steps;
    for (auto* step : AllInChildren<UITutorialInteractiveStep>(true)) {
        // Taken before the step is added: the first of three leads to 1, the last to 3, which ends
        // the tutorial.
        const int next = int(_steps.size()) + 1;
        step->StepCompleted.Add(this, [this, next] { GoToStep(next); });
        _steps.emplace_back(*step);
    }
    _blocker = UIUtils::CreateBlocker(*this);
    _blocker->SetActive(false);
    return _steps;
}

void UITutorialInteractive::OnActivated() {
    for (const auto& step : Steps()) step->sceneObject().SetActive(false);
    GoToStep(0);
}

void UITutorialInteractive::OnDeactivated() {
    sceneObject().SetActive(false);    // the screen that it lies on decides anew next time
    _nextStep.Stop();
    _blocker->SetActive(false);
    _joystick.reset();
}

void UITutorialInteractive::GoToStep(int index) {
    // Passes over several skipped steps in a row, and may run off the end, which finishes the
    // tutorial.
    for (; index < int(_steps.size()) && _steps[std::size_t(index)]->IsSkipped; ++index) {
        Log::Write({.text = _steps[std::size_t(index)]->sceneObject().Name() + " skipped"});
    }
    _stepIndex = index;
    ShowOnly(Nothing);
    if (index >= int(_steps.size())) {
        SetIsDone(true);
        sceneObject().SetActive(false);
        return;
    }
    _blocker->SetActive(true);
    // Held through the steps as well as the pauses, until deactivation releases it.
    _joystick = GameUI::Instance().DisableJoystick();
    _nextStep.Start(NextStepSequence(), this);
}

Sequence UITutorialInteractive::NextStepSequence() {
    co_await Seconds(Pause);
    _blocker->SetActive(false);
    ShowOnly(_stepIndex);
}

void UITutorialInteractive::ShowOnly(int index) {
    for (int i = 0; i < int(_steps.size()); ++i) {
        UITutorialInteractiveStep& step = *_steps[std::size_t(i)];
        i == index ? step.Show() : step.Hide();
    }
}
