/*
 * Opens and closes a window that leads to the hub. Switched on, it fades in the background and
 * then lets the frame grow; switched off, it goes the other way round and puts the scene object
 * away last. Both run through _change.
 */
#include "Scripts/Game/UI/UIHubReturn.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Scene/SceneTweens.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(UIHubReturn)

namespace {
constexpr float ChangeTime = 0.5f;    // of each part
}

void UIHubReturn::GoToHub() {
    Game::Instance().SetCurrentLevel(_hubLevel);
    // Disables only the component: the object has to stay active until HideSequence is through.
    SetEnabled(false);
}

void UIHubReturn::OnActivated() {
    _modal.emplace();
    _fade->SetAlpha(0);
    _fade->SetBlocksTouches(true);
    _frame->SetLocalScale(0);
    _change.Start(ShowSequence(), this);
}

void UIHubReturn::OnDeactivated() {
    _modal.reset();
    _fade->SetBlocksTouches(false);    // the player walks on at once
    _change.Start(HideSequence(), this);
}

Sequence UIHubReturn::ShowSequence() {
    co_await FadeTo(_fade, 1, ChangeTime);
    ScaleTo(_frame, 1, ChangeTime);
}

Sequence UIHubReturn::HideSequence() {
    co_await ScaleTo(_frame, 0, ChangeTime);
    co_await FadeTo(_fade, 0, ChangeTime);
    sceneObject().SetActive(false);
}
