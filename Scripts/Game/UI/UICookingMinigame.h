#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Utils/Claim.h"
#include "Scripts/Game/UI/UICanvas.h"

class Button;
class Canvas;
class Collider;
class CookingPotInteractable;
class HorizontalLayout;
class Image;
class MealData;
class Sprite;
class UIRecipe;

/// Cooking by thumb. A cursor runs over a bar: a tap while it is on the green makes a meal, one far from it spoils the
/// food, and one just beside it costs nothing.
///
/// While the player stands in its trigger, it offers to cook if there is anything to cook.
/// It ends by itself with the food.
class UICookingMinigame : public UICanvas, public PressHandler {
public:
    void OnPress(PointerEvent& event) override;

    FIELDS(UICanvas, _triggerCollider, _ui, _cursor, _failArea, _emptyArea, _successArea, _border, _closeButton,
           _cookedCounter, _recipeTemplate, _cookIcon, _succeeded, _failed, _missed)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void StartCooking();
    void StopCooking() { SetEnabled(false); }

    void UpdateRecipeQueue();
    void ShowRecipe(std::size_t place, const Ref<MealData>& meal);
    Sequence RemoveRecipeSequence();

    void UpdateAreas();
    /// Of the bar, from 0 to 1.
    float CursorPlace() const;
    void Answer(const Color& color, float shake, const WiredEvent<>& event);
    void LeanCursor();

    Ref<Collider> _triggerCollider;
    Ref<SceneObject> _ui;
    Ref<CanvasGroup> _cursor;
    Ref<Image> _failArea, _emptyArea, _successArea;    // each in the one before; their colours tell the result
    Ref<Image> _border;
    Ref<Button> _closeButton;
    Ref<Canvas> _cookedCounter;    // hidden meanwhile
    Ref<UIRecipe> _recipeTemplate;
    Ref<Sprite> _cookIcon;
    WiredEvent<> _succeeded, _failed, _missed;

    Ref<CookingPotInteractable> _cookingPot;
    std::vector<Ref<UIRecipe>> _uiRecipes;    // what is cooked now, and what comes next
    Ref<HorizontalLayout> _recipeQueueLayoutGroup;
    Color _borderInitialColor;
    Tween _cursorTween;
    float _cursorPosition = 0, _cursorLean = 0;
    bool _isOffering = false, _canPress = false;
    Hold _hiddenHUD, _hiddenBoards;
};
