#include "Scripts/Game/UI/UIGold.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"

COMPONENT(UIGold)

namespace {
constexpr float CountTime = 1;
}

void UIGold::Refresh(int count, bool isInstant) {
    _counting.Kill();
    if (isInstant || !sceneObject().IsActiveSelf()) {
        Show(count);
        return;
    }
    _counting = TweenTo<int>(this, [this] { return _displayedCount; }, [this](int shown) { Show(shown); }, count, CountTime)
                    .SetEase(Ease::OutSine);
}

void UIGold::Show(int count) {
    _displayedCount = count;
    _countText->SetText(Int32Extender::ToSpaceCurrency(count));
}

void UIGold::SetDisplayPlusButton(bool isDisplayed) {
    _plusImage->SetActive(isDisplayed);
    _plusButton->SetInteractable(isDisplayed);
}
