/*
 * Fills a popup with the texts and picture of one shop offer and passes the player's consent on to
 * that offer. The popup is hidden by its alpha and not deactivated. SetVisuals must come before
 * Buy, which relies on the offer stored there.
 */
#include "Scripts/Game/UI/UIShopConfirmation.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Text.h"

COMPONENT(UIShopConfirmation)

namespace {

constexpr float ErrorFadeTime = 0.5f, ErrorTime = 3;

void Show(CanvasGroup& group, bool isShown) {
    group.SetAlpha(isShown ? 1 : 0);
    // An invisible group would still catch touches meant for the shop behind it.
    group.SetBlocksTouches(isShown);
}

}    // namespace

void UIShopConfirmation::SetVisuals(const Ref<UIShopItem>& item) {
    Show(*_canvasGroup, true);
    _priceText->SetText(item->PriceText()->Written());
    _nameText->SetText(item->CountText()->Written());
    _icon->SetSprite(item->Icon()->Sprite());
    _item = item;
    _confirmButton->SetInteractable(item->CanBuy());
    _confirmButton->clicked.RemoveAll(this, &UIShopConfirmation::Buy);    // it may still ask about another offer
    _confirmButton->clicked.Add(this, &UIShopConfirmation::Buy);
}

void UIShopConfirmation::Buy() {
    _item->Buy();
    if (_item->CostCur() != UIShopItem::CostCurrency::Dollar) Close();
}

void UIShopConfirmation::Close() {
    _errorTween.Complete();
    // Completing a fade-in leaves the message fully visible, so it is cleared afterwards.
    _errorCanvasGroup->SetAlpha(0);
    _confirmButton->clicked.RemoveAll(this, &UIShopConfirmation::Buy);
    Show(*_canvasGroup, false);
}

void UIShopConfirmation::IAPError() {
    // An error that arrives while the message is up is dropped.
    if (!_errorCoroutine.IsRunning()) _errorCoroutine.Start(IAPErrorSequence(), this);
}

Sequence UIShopConfirmation::IAPErrorSequence() {
    _errorTween = FadeTo(_errorCanvasGroup, 1, ErrorFadeTime);
    // Counts from the start of the fade-in: of the 3 seconds, 0.5 go to fading and 2.5 remain at
    // full strength.
    co_await Seconds(ErrorTime);
    _errorTween = FadeTo(_errorCanvasGroup, 0, ErrorFadeTime);
}
