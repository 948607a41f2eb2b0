#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Utils/Claim.h"

class UITutorialInteractiveStep;

/// A lesson on a screen: its steps follow each other until all have been done. It begins whenever it is switched on,
/// and switches itself off. Its object has the name of its mark in TutorialProgression.
class UITutorialInteractive : public Component {
public:
    /// Has the player been through it once?
    bool IsDone() const;
    void SetIsDone(bool isDone);

    /// Also before it was ever on.
    const std::vector<Ref<UITutorialInteractiveStep>>& Steps();
    void GoToNextStep() { GoToStep(_stepIndex + 1); }

    FIELDS(Component)
    OPERATIONS(GoToNextStep)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void GoToStep(int index);
    void ShowOnly(int index);
    Sequence NextStepSequence();

    std::vector<Ref<UITutorialInteractiveStep>> _steps;
    int _stepIndex = -1;
    Ref<SceneObject> _blocker;    // takes all touches between two steps
    Hold _joystick;
    SequenceHandle _nextStep;
};
