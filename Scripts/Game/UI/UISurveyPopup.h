#pragma once
#include "Scripts/Game/UI/UIMenu.h"

class Button;

/// Invites the player to a survey. Enable it to show it; its buttons disable it again.
class UISurveyPopup : public UIMenu {
    FIELDS(UIMenu, _openSurveyButton, _surveyURL)

protected:
    void OnCreated() override;

private:
    void OpenSurvey();

    Ref<Button> _openSurveyButton;
    std::string _surveyURL;
};
