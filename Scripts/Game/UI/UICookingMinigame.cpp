/*
 * Runs a timing game at a cooking pot, from the offer on a button to the clean-up. Activation
 * offers to cook if the pot has a recipe; StartCooking then takes over the HUD, the camera and the
 * pot, and sets a cursor running over a bar. A press compares the cursor's place with the areas
 * that UpdateAreas laid out, raises the event for the result and, unless it was a near miss, moves
 * the queue of recipes on. However it ends, StopCooking disables the component, and OnDeactivated
 * undoes what StartCooking did. _canPress is set for as long as a game is on.
 */
#include "Scripts/Game/UI/UICookingMinigame.h"

#include "Engine/Core/Random.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UIRecipe.h"
#include "Scripts/Game/Utils/EnableOnPlayerTrigger.h"

COMPONENT(UICookingMinigame)

namespace {

constexpr float CursorSpeed = 900;    // units a second
constexpr float FullLean = 9, LeanSpeed = 14;

constexpr CameraView View{.Pitch = 26, .Distance = 30};
constexpr float ViewTime = 0.5f;

constexpr std::size_t MaxRecipeQueueCount = 5;
constexpr float CurrentRecipeScale = 1.3f, CurrentRecipeOvershoot = 10;
constexpr float FXDuration = 0.3f;

constexpr float FlashTime = 0.4f;
constexpr float ShakeTime = 0.2f, FailShake = 20, MissShake = 5;
constexpr int ShakeVibrations = 30;
constexpr float AreaPunch = 0.2f, AreaPunchTime = 0.25f;    // only in height: its ends are where they are

/// The part of the bar that an image takes.
void Place(const Ref<Image>& area, float left, float right) {
    // Anchors are shares of the parent's size, so the areas fit a bar of any width. The vertical
    // ones stay as they are.
    area->Area().SetAnchors({left, area->Area().AnchorMin().y}, {right, area->Area().AnchorMax().y});
}
bool Contains(const Ref<Image>& area, float place) {
    return area->Area().AnchorMin().x <= place && place <= area->Area().AnchorMax().x;
}

}    // namespace

void UICookingMinigame::OnCreated() {
    UICanvas::OnCreated();
    if (_triggerCollider) _triggerCollider->sceneObject().Add<EnableOnPlayerTrigger>().Behaviour = *this;
    _recipeQueueLayoutGroup = _recipeTemplate->GetInParents<HorizontalLayout>(true);
    _borderInitialColor = _border->Color();
    _closeButton->clicked.Add(this, &UICookingMinigame::StopCooking);
    _cookingPot = GetInParents<CookingPotInteractable>(true);

    // One crossing lasts the width divided by the speed: 0.5 seconds for a bar 450 units wide, and
    // as long for the way back. The width is read once, so a later change of the bar doesn't reach
    // the tween.
    const float width = _failArea->Area().Width();
    _cursorTween = MoveLocalAxisTo(_cursor->sceneObject(), 0, width / 2, width / CursorSpeed)
                       .From(-width / 2)
                       .SetEase(Ease::Linear)
                       .SetLoops(-1, LoopType::Yoyo)
                       .OnUpdate([this] { LeanCursor(); });
    _cursorTween.Pause();
}

// From the offer to the end.

void UICookingMinigame::OnActivated() {
    UICanvas::OnActivated();
    _isOffering = bool(_cookingPot->GetCurrentRecipe());
    if (_isOffering) {
        GameUI::Instance().Screen<UIInteractableButtons>().SetNormalButton(_cookIcon, "COOK",
                                                                           {this, &UICookingMinigame::StartCooking});
    } else {
        _cookingPot->DisplayNoFoodText();
    }
}

void UICookingMinigame::StartCooking() {
    if (!_cookingPot->GetCurrentRecipe()) {    // what was there at the offer has been used
        StopCooking();
        return;
    }
    GameUI::Instance().Screen<UIInteractableButtons>().Hide();
    _hiddenHUD = GameUI::Instance().HideHUD();
    _hiddenBoards = GameUI::Instance().HideBoards();
    // From here on there is something to undo: OnDeactivated leaves early unless this is set.
    _canPress = true;
    _cookingPot->IsPlaying = true;
    GameCamera::Instance().To(ViewTime, _cookingPot->sceneObject().Position(), View);
    Game::Instance().Player()->Character()->StrafingTarget = _cookingPot->sceneObject();
    _ui->SetActive(true);
    _cookedCounter->SetEnabled(false);
    _cookingPot->MinigameBeginAnimation();
    _cookingPot->EnableFireFX(true);

    // Tiles of an earlier game may have been scaled and faded, so they are made anew. The first is
    // then used without a test, which counts on the queue to have an entry whenever the pot has a
    // current recipe.
    for (const Ref<UIRecipe>& recipe : std::exchange(_uiRecipes, {})) Destroy(recipe->sceneObject());
    UpdateRecipeQueue();
    _uiRecipes[0]->sceneObject().SetLocalScale(CurrentRecipeScale);
    _uiRecipes[0]->CanvasGroup()->SetAlpha(1);
    UpdateAreas();
    _cursorTween.GoTo(0);
    _cursorTween.Play();
}

void UICookingMinigame::OnDeactivated() {
    UICanvas::OnDeactivated();
    // The button is reset only if this component has set it. The game's single instances may be
    // gone by now, so they are tested before use.
    if (std::exchange(_isOffering, false) && GameUI::HasInstance()) {
        GameUI::Instance().Screen<UIInteractableButtons>().ResetNormalButton({this, &UICookingMinigame::StartCooking});
    }
    if (!std::exchange(_canPress, false)) return;
    _hiddenHUD = nullptr;
    _cursorTween.Pause();
    _ui->SetActive(false);
    _cookedCounter->SetEnabled(true);
    _cookingPot->IsPlaying = false;
    _cookingPot->EnableFireFX(false);
    if (GameCamera::HasInstance()) {
        // Boards come back with the usual view. The camera keeps the tween, so they must be let go in it.
        GameCamera::Instance().ResetPlayerTracking().OnKill(
            [boards = std::exchange(_hiddenBoards, {})]() mutable { boards = nullptr; });
    }
    // With a camera this is empty already, as the tween has taken the hold. Without one, the
    // boards are let go here.
    _hiddenBoards = nullptr;
    if (Game::HasInstance()) Game::Instance().Player()->Character()->StrafingTarget = nullptr;
}

// What is cooked.

/// Food that arrives meanwhile may change what has been seen already.
void UICookingMinigame::UpdateRecipeQueue() {
    std::size_t count = 0;
    // An entry stands for as many tiles as its count. Counts of 2 and 4 give two tiles of the
    // first meal and three of the second, where the limit of 5 cuts it off. Existing tiles are
    // reused by place, and those left over are destroyed from the end.
    for (const auto& entry : _cookingPot->GetRecipeQueue()) {
        for (int i = 0; i < entry.Count() && count < MaxRecipeQueueCount; ++i) ShowRecipe(count++, entry.Data());
    }
    for (; _uiRecipes.size() > count; _uiRecipes.pop_back()) Destroy(_uiRecipes.back()->sceneObject());
}

void UICookingMinigame::ShowRecipe(std::size_t place, const Ref<MealData>& meal) {
    if (place == _uiRecipes.size()) {
        _uiRecipes.emplace_back(Instantiate(*_recipeTemplate, _recipeTemplate->sceneObject().Parent().Get()));
        _uiRecipes.back()->sceneObject().SetActive(true);
    }
    _uiRecipes[place]->SetMealData(meal);
}

/// The first one goes, and the others move up.
Sequence UICookingMinigame::RemoveRecipeSequence() {
    const Ref<UIRecipe> removed = _uiRecipes.front();
    _uiRecipes.erase(_uiRecipes.begin());
    // The pot is read again once the old tile is out of the list, so each remaining tile gets the
    // meal that now belongs to its place.
    UpdateRecipeQueue();
    if (!_uiRecipes.empty()) {
        ScaleTo(_uiRecipes.front()->sceneObject(), CurrentRecipeScale, FXDuration)
            .SetEase(Ease::OutBack, CurrentRecipeOvershoot);
        FadeTo(_uiRecipes.front()->CanvasGroup(), 1, FXDuration);
    }
    ScaleTo(removed->sceneObject(), 1, FXDuration);
    const Ref<Rect> room = removed->Get<Rect>();
    // The width shrinks to minus the spacing, so that the tile and the gap beside it take no room
    // together: with a spacing of 10, -10 + 10 = 0. The others then don't jump when the tile is
    // destroyed.
    SizeDeltaTo(room, {-_recipeQueueLayoutGroup->Spacing(), room->SizeDelta().y}, FXDuration).OnUpdate([this] {
        _recipeQueueLayoutGroup->LayOutNow();
    });
    co_await FadeTo(removed->CanvasGroup(), 0, FXDuration);
    Destroy(removed->sceneObject());
}

// The bar.

/// Better meals want a better aim.
void UICookingMinigame::UpdateAreas() {
    // Rank 1 gives 0, and rank 4 or more gives 1. The green thus takes a third of the bar at rank
    // 1 and a fifth from rank 4 on.
    const float difficulty = std::clamp(float(_uiRecipes.front()->MealData()->Rank() - 1) / 3, 0.0f, 1.0f);
    const float success = Math::Lerp(1.0f / 3, 0.2f, difficulty);
    // The empty area is twice as wide as the green, which lies in its middle. At rank 1 its right
    // end falls between 0.83 and 1, at rank 4 between 0.76 and 1, so its left end never drops
    // below 0.
    const float right = Random::Range(Math::Lerp(1, 2 * success, Math::Lerp(0.5f, 0.4f, difficulty)), 1.0f);
    Place(_emptyArea, right - 2 * success, right);
    Place(_successArea, right - 1.5f * success, right - 0.5f * success);
    PunchScale(_successArea->sceneObject(), {0, AreaPunch, 0}, AreaPunchTime);
}

float UICookingMinigame::CursorPlace() const {
    const Area bar = _failArea->Area().Local();
    // The same scale as the anchors of the areas: on a bar from -300 to 300, a cursor at 150 is at
    // 0.75.
    return std::clamp((_cursor->sceneObject().LocalPosition().x - bar.min.x) / (bar.max.x - bar.min.x), 0.0f, 1.0f);
}

void UICookingMinigame::OnPress(PointerEvent&) {
    if (!_canPress) return;
    const float place = CursorPlace();
    // The green must be tested first, since it lies within the empty area and would otherwise
    // count as a near miss.
    if (Contains(_successArea, place)) {
        Answer(_successArea->Color(), 0, _succeeded);
        _cookingPot->MinigameSuccessAnimation();
        Run(RemoveRecipeSequence(), this);
    } else if (Contains(_emptyArea, place)) {
        Answer(_emptyArea->Color(), MissShake, _missed);
    } else {
        Answer(_failArea->Color(), FailShake, _failed);
        _cookingPot->MinigameFailAnimation();
        Run(RemoveRecipeSequence(), this);
    }
    // The areas move after a near miss too, though its recipe stays. With no tile left there is no
    // rank to read.
    if (!_uiRecipes.empty()) UpdateAreas();
    _cursorTween.GoTo(0);
    if (!_cookingPot->GetCurrentRecipe()) StopCooking();
}

void UICookingMinigame::Answer(const Color& color, float shake, const WiredEvent<>& event) {
    _border->SetColor(color);
    // The way back leads to the colour kept at creation, not to the current one, which a quick
    // second press could catch in the middle of a flash.
    ColorTo(_border, _borderInitialColor, FlashTime);
    if (shake > 0) Shake(_failArea->sceneObject(), ShakeTime, Vector3(shake, shake, 0), ShakeVibrations);
    event.Raise();
}

/// Its top is slower than its foot, and swings over where it turns.
void UICookingMinigame::LeanCursor() {
    SceneObject& cursor = _cursor->sceneObject();
    const float position = cursor.LocalPosition().x;
    const float lean = position > std::exchange(_cursorPosition, position) ? FullLean : -FullLean;
    // Covers a share of the way in each frame: at 0.02 seconds it is 0.28, so a turn from -9 to 9
    // first reaches about -4. The limit of 1 keeps a long frame from overshooting.
    _cursorLean = Math::Lerp(_cursorLean, lean, std::min(LeanSpeed * Time::Delta(), 1.0f));
    cursor.SetLocalEuler({0, 0, _cursorLean});
}
