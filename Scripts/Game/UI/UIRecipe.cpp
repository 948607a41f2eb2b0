#include "Scripts/Game/UI/UIRecipe.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Scripts/Game/Items/MealData.h"

COMPONENT(UIRecipe)

void UIRecipe::OnCreated() {
    _canvasGroup = Get<::CanvasGroup>();
    _stars = {_starTemplate};
}

void UIRecipe::SetMealData(const Ref<::MealData>& meal) {
    _meal = meal;
    _icon->SetSprite(meal->Icon());
    const std::size_t count = std::size_t(meal->Rank() - 1);
    while (_stars.size() < count) {
        _stars.emplace_back(Instantiate(*_starTemplate, _starTemplate->sceneObject().Parent().Get()));
    }
    for (std::size_t i = 0; i < _stars.size(); ++i) _stars[i]->sceneObject().SetActive(i < count);
}
