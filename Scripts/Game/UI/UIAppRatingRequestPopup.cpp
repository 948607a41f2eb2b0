/*
 * Opens the rating question under a Modal and hands the caller an answer to await. That answer is
 * kept while the question stands, so a second Show joins it instead of replacing it.
 */
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"

#include "Engine/Core/Log.h"
#include "Engine/Interface/Control.h"
#include "Engine/System/Application.h"

COMPONENT(UIAppRatingRequestPopup)

void UIAppRatingRequestPopup::OnCreated() { _yesButton->clicked.Add(this, &UIAppRatingRequestPopup::Rate); }

Answer<bool> UIAppRatingRequestPopup::Show() {
    if (!Enabled) {
        Answer<bool> no;
        no.Give(false);
        return no;
    }
    _modal.emplace();
    sceneObject().SetActive(true);
    if (!_answer) _answer.emplace();
    return *_answer;
}

void UIAppRatingRequestPopup::Rate() {
    Application::Open(StoreURL);
    if (_answer) _answer->Give(true);
    Hide();
}

void UIAppRatingRequestPopup::Hide() {
    _modal.reset();
    sceneObject().SetActive(false);
    // The member is emptied first, so that whoever this wakes can ask again and gets a new
    // question.
    if (auto answer = std::exchange(_answer, {})) answer->Give(false);
}

Sequence UIAppRatingRequestPopup::DebugShowSequence() {
    const bool isRated = co_await Show();
    Log::Info(std::string("Show() result: ") + (isRated ? "True" : "False"));
}
