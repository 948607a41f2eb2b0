/*
 * Opens the survey at a tap, after marking it as done; the tap itself counts, whether or not the
 * player answers.
 */
#include "Scripts/Game/UI/UISurveyPopup.h"

#include "Engine/Interface/Control.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/Game.h"

COMPONENT(UISurveyPopup)

void UISurveyPopup::OnCreated() {
    UIMenu::OnCreated();
    _openSurveyButton->clicked.Add(this, &UISurveyPopup::OpenSurvey);
}

void UISurveyPopup::OpenSurvey() {
    Game::Instance().SetSurveyDone(true);
    Application::Open(SurveyURL);
}
