#include "Scripts/Game/UI/UISurveyPopup.h"

#include "Engine/Interface/Control.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/Game.h"

COMPONENT(UISurveyPopup)

void UISurveyPopup::OnCreated() {
    UICanvas::OnCreated();
    _openSurveyButton->clicked.Add(this, &UISurveyPopup::OpenSurvey);
}

void UISurveyPopup::OnActivated() {
    UICanvas::OnActivated();
    _modal.emplace();
}

void UISurveyPopup::OnDeactivated() {
    UICanvas::OnDeactivated();
    _modal.reset();
}

void UISurveyPopup::OpenSurvey() {
    Game::Instance().SetSurveyDone(true);
    Application::Open(_surveyURL);
}
