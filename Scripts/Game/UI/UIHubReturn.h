#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class CanvasGroup;
class GameLevel;

/// Asks whether to sail home. Opens when both its object and the component are on;
/// switching off the component closes it.
class UIHubReturn : public Component {
public:
    void GoToHub();

    FIELDS(Component, _hubLevel, _fade, _frame)
    OPERATIONS(GoToHub)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Sequence ShowSequence();
    Sequence HideSequence();

    Ref<GameLevel> _hubLevel;
    Ref<CanvasGroup> _fade;
    Ref<SceneObject> _frame;

    std::optional<Modal> _modal;
    SequenceHandle _change;
};
