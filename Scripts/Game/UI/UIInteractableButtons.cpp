/*
 * Drives two shared buttons, a plain one and one for a rewarded video, on behalf of whoever offers
 * an action. Setting a button draws its face, adds the handler and switches the object on;
 * resetting clears the face, removes that handler and switches the object off. While the ad
 * button's object is on, Tick keeps checking whether a video can be had and greys the button out
 * if not.
 */
#include "Scripts/Game/UI/UIInteractableButtons.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Scripts/Meta/Ads.h"

COMPONENT(UIInteractableButtons)

namespace {

constexpr double RefreshInterval = 0.5;
const Color Unavailable{0.5f, 0.5f, 0.5f, 1};

void Offer(Button& button, const UIInteractableButtons::Action& onClick) {
    button.clicked.Add(onClick);
    button.sceneObject().SetActive(true);
}
// Other handlers stay attached, but the object goes off for them as well.
void TakeBack(Button& button, const UIInteractableButtons::Action& onClick) {
    button.clicked.RemoveAll(onClick);
    button.sceneObject().SetActive(false);
}

// Without an icon the image is disabled, not left on with an empty sprite.
void Show(Image& image, Text& label, const Ref<Sprite>& icon, const std::string& text) {
    image.SetSprite(icon);
    image.SetEnabled(bool(icon));
    label.SetText(text);
}

}    // namespace

void UIInteractableButtons::SetNormalButton(const Ref<Sprite>& icon, const std::string& text, const Action& onClick) {
    Show(*_normalButtonImage, *_normalButtonText, icon, text);
    Offer(*_normalButton, onClick);
}
void UIInteractableButtons::ResetNormalButton(const Action& onClick) {
    Show(*_normalButtonImage, *_normalButtonText, nullptr, "");
    TakeBack(*_normalButton, onClick);
}
void UIInteractableButtons::SetAdsButton(const Ref<Sprite>& icon, const std::string& text, const Action& onClick) {
    Show(*_adsButtonImage, *_adsButtonText, icon, text);
    Offer(*_adsButton, onClick);
}
void UIInteractableButtons::ResetAdsButton(const Action& onClick) {
    Show(*_adsButtonImage, *_adsButtonText, nullptr, "");
    TakeBack(*_adsButton, onClick);
}

void UIInteractableButtons::Hide() {
    for (const Ref<Button>& button : {_normalButton, _adsButton}) button->sceneObject().SetActive(false);
    for (const Ref<Text>& text : {_normalButtonText, _adsButtonText}) text->SetText("");
}

// Looks at most twice a second: after a check at 10.0 the next comes no earlier than 10.5. The
// first one is never held back, since _lastRefresh starts at minus infinity.
void UIInteractableButtons::Tick() {
    if (!_adsButton->sceneObject().IsActiveSelf() || Time::Now() < _lastRefresh + RefreshInterval) return;
    _lastRefresh = Time::Now();
    const bool isAvailable = Application::IsOnline() && Ads::Instance().CanShowRewardedVideo();
    _adsNotAvailableUI->SetActive(!isAvailable);
    if (!isAvailable) _adsNotAvailableText->SetText(Ads::ReasonForNone());
    _adsButton->SetInteractable(isAvailable);
    for (const Ref<Image>& image : {_adsButtonImage, _adsButtonBorderImage, _adsButtonIconImage}) {
        image->SetColor(isAvailable ? Color() : Unavailable);
    }
}
