#pragma once
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Game/UI/UICanvas.h"

class Button;

/// Invites the player to a survey. Enable it to show it; its buttons disable it again.
class UISurveyPopup : public UICanvas {
    FIELDS(UICanvas, _openSurveyButton, _surveyURL)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void OpenSurvey();

    Ref<Button> _openSurveyButton;
    std::string _surveyURL;

    std::optional<Modal> _modal;
};
