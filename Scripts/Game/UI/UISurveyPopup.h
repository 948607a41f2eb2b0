#pragma once
#include "Scripts/Game/UI/UIMenu.h"

class Button;

/// Invites the player to a survey. Enable it to show it; its buttons disable it again.
class UISurveyPopup : public UIMenu {
public:
    /// The game does not invite anybody until there is one.
    std::string SurveyURL;

    FIELDS(UIMenu, _openSurveyButton, SurveyURL)

protected:
    void OnCreated() override;

private:
    void OpenSurvey();

    Ref<Button> _openSurveyButton;
};
