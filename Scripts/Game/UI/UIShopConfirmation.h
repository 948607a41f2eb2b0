#pragma once
#include "Engine/Time/Tween.h"
#include "Scripts/Game/UI/UIShopItem.h"

class CanvasGroup;

/// Asks once more before an offer is bought, and tells if a payment fails.
class UIShopConfirmation : public Component {
public:
    /// Opens it for this offer.
    void SetVisuals(const Ref<UIShopItem>& item);
    void Buy();
    void Close();
    void IAPError();

    FIELDS(Component, _canvasGroup, _priceText, _nameText, _icon, _confirmButton, _errorCanvasGroup)
    OPERATIONS(SetVisuals, Close, IAPError)

private:
    Sequence IAPErrorSequence();

    Ref<CanvasGroup> _canvasGroup;
    Ref<Text> _priceText, _nameText;
    Ref<Image> _icon;
    Ref<Button> _confirmButton;
    Ref<CanvasGroup> _errorCanvasGroup;

    Ref<UIShopItem> _item;
    SequenceHandle _errorCoroutine;
    Tween _errorTween;
};
