/*
 * Rolls the displayed number of meals towards the pot's current count; Initialize has to come
 * before Refresh, as it sets the pot.
 */
#include "Scripts/Game/UI/WorldSpace/UICookingPotPopup.h"

#include "Engine/Interface/Text.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"

COMPONENT(UICookingPotPopup)

namespace {

constexpr float TimePerMeal = 0.007f, MaxTime = 1.5f;

}    // namespace

void UICookingPotPopup::Initialize(const CookingPotInteractable& target) {
    _target = target;
    _count.JumpTo(target.MealsCount());
}

void UICookingPotPopup::Refresh() {
    const int count = _target->MealsCount();
    // A difference of 100 takes 0.7 seconds; from 215 on it stays at 1.5.
    _count.CountTo(count, std::min(float(std::abs(_count.Displayed() - count)) * TimePerMeal, MaxTime));
}

void UICookingPotPopup::Show(int count) { _text->SetText(std::to_string(count)); }
