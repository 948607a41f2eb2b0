#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Rows.h"

class CanvasGroup;
class Image;
class MealData;

/// A dish on the interface, with a star for each stage above the first.
class UIRecipe : public Component {
public:
    const Ref<::MealData>& MealData() const { return _meal; }
    void SetMealData(const Ref<::MealData>& meal);
    const Ref<::CanvasGroup>& CanvasGroup() const { return _canvasGroup; }

    FIELDS(Component, _icon, _starTemplate)

protected:
    void OnCreated() override;

private:
    Ref<Image> _icon, _starTemplate;

    Ref<::MealData> _meal;
    Ref<::CanvasGroup> _canvasGroup;
    Rows<Image> _stars;
};
