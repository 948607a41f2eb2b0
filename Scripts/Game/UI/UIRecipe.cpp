/*
 * Shows a meal's icon and its stars, which are copied from a hidden template.
 */
#include "Scripts/Game/UI/UIRecipe.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Scripts/Game/Items/MealData.h"

COMPONENT(UIRecipe)

void UIRecipe::OnCreated() {
    _canvasGroup = Get<::CanvasGroup>();
    _starTemplate->sceneObject().SetActive(false);
}

void UIRecipe::SetMealData(const Ref<::MealData>& meal) {
    _meal = meal;
    _icon->SetSprite(meal->Icon());
    // Rank 3 gives two stars and rank 1 none. The rank must be at least 1, since the count is
    // unsigned.
    const std::size_t count = std::size_t(meal->Rank() - 1);
    for (std::size_t i = 0; i < count; ++i) _stars.Show(i, _starTemplate);
    _stars.HideFrom(count);
}
