/*
 * Hands each new sum to a counting number, which has Show write what it has reached.
 */
#include "Scripts/Game/UI/UIGold.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"

COMPONENT(UIGold)

namespace {
constexpr float CountTime = 1;
}

void UIGold::Refresh(int count, bool isInstant) {
    // Asks only for the object's own switch; one that is hidden by a parent still counts.
    if (isInstant || !sceneObject().IsActiveSelf()) {
        _count.JumpTo(count);
    } else {
        _count.CountTo(count, CountTime);
    }
}

void UIGold::Show(int count) { _countText->SetText(Int32Extender::ToSpaceCurrency(count)); }

void UIGold::SetDisplayPlusButton(bool isDisplayed) {
    _plusImage->SetActive(isDisplayed);
    _plusButton->SetInteractable(isDisplayed);
}
