#include "Scripts/Game/UI/GameUI.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Scripts/Game/UI/UISurveyPopup.h"

COMPONENT(GameUI)

namespace {

constexpr float OpeningTime = 0.5f, CinematicTime = 0.5f;

}    // namespace

void GameUI::OnAwake() {
    SetFadeScreenAlpha(1);
    FadeScreen(false, OpeningTime);
}

bool GameUI::IsHUDHidden() const { return !_hudCanvas->IsEnabled(); }
void GameUI::SetIsHUDHidden(bool isHidden) { _hudCanvas->SetEnabled(!isHidden); }

bool GameUI::IsTimePaused() const { return Time::Scale() < 0.001f; }

void GameUI::SetIsTimePaused(bool isPaused) {
    if (isPaused == IsTimePaused()) return;
    if (isPaused) _originalTimeScale = Time::Scale();
    Time::SetScale(isPaused ? 0 : _originalTimeScale);
}

Tween GameUI::FadeScreen(bool isIn, float duration) {
    return FadeScreen(isIn ? 1.0f : 0.0f, duration).SetEase(isIn ? Ease::OutSine : Ease::InQuart);
}

Tween GameUI::FadeScreen(float alpha, float duration) {
    _fading.Kill();
    return _fading = FadeTo(_fade, alpha, duration);
}

float GameUI::FadeScreenAlpha() const { return _fade->Color().a; }

void GameUI::SetFadeScreenAlpha(float alpha) {
    _fading.Kill();
    _fade->SetAlpha(alpha);
}

void GameUI::SetCinematicMode(bool isOn, bool isInstant) {
    if (isOn == _inCinematicMode) return;
    SetIsHUDHidden(isOn);
    Game::Instance().Player()->SetDisableMoveInput(isOn);
    FadeTo(_cinematicCanvasGroup, isOn ? 1 : 0, isInstant ? 0 : CinematicTime);
    _inCinematicMode = isOn;
    InCinematicModeChanged->Raise(*this);
}
