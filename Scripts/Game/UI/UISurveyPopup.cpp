#include "Scripts/Game/UI/UISurveyPopup.h"

#include "Engine/Interface/Control.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/Modal.h"

COMPONENT(UISurveyPopup)

void UISurveyPopup::OnCreated() {
    UICanvas::OnCreated();
    _openSurveyButton->clicked.Add(this, &UISurveyPopup::OpenSurvey);
}

void UISurveyPopup::OnActivated() {
    UICanvas::OnActivated();
    Modal::Begin();
}

void UISurveyPopup::OnDeactivated() {
    UICanvas::OnDeactivated();
    Modal::End();
}

void UISurveyPopup::OpenSurvey() {
    Game::Instance().SetSurveyDone(true);
    Application::Open(_surveyURL);
}
