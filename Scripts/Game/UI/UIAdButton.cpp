/*
 * Lets the button beside it start a rewarded film, and looks again at intervals whether there is
 * one to show. A press runs a sequence that blocks the button, awaits the film and calls the
 * handler for its outcome.
 */
#include "Scripts/Game/UI/UIAdButton.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Scripts/Meta/Ads.h"

COMPONENT(UIAdButton, {.needs = {&Button::Class()}})

namespace {

constexpr double RefreshInterval = 0.5;

void Call(const std::optional<Handler<>>& handler) {
    if (handler && !handler->IsDead()) (*handler)();
}

}    // namespace

void UIAdButton::SetIsInteractable(bool isInteractable) {
    if (isInteractable == _isInteractable) return;
    _isInteractable = isInteractable;
    // An inactive object can wait: OnActivated refreshes it.
    if (sceneObject().IsActiveSelf()) Refresh();
}

void UIAdButton::TryInitialize() {
    // Refresh comes here each time, but the handler must be added once, or one press would start
    // several films.
    if (_button) return;
    _button = Get<Button>();
    _button->clicked.Add(this, [this] { ::Run(ShowSequence(), nullptr); });
}

void UIAdButton::Refresh() {
    TryInitialize();
    _lastRefresh = Time::Now();
    const bool isAvailable = Ads::Instance().CanShowRewardedVideo();
    // A button that its owner has switched off is not missed, so it shows no error.
    const bool isMissed = _isInteractable && !isAvailable;
    _button->SetInteractable(_isInteractable && isAvailable);
    _errorUI->SetActive(isMissed);
    if (isMissed) _errorText->SetText(Ads::ReasonForNone());
}

void UIAdButton::Tick() {
    if (Time::Now() >= _lastRefresh + RefreshInterval) Refresh();
}

/// Nobody owns it: the reward is due also when the screen has been closed meanwhile.
Sequence UIAdButton::ShowSequence() {
    const Ref<UIAdButton> self = *this;
    _button->SetInteractable(false);
    const bool isShown = co_await Ads::Instance().ShowRewardedVideo(Placement);
    Call(isShown ? OnAdShown : OnAdError);
    if (self) Refresh();
}
