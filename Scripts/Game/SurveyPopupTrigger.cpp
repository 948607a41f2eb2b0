/*
 * Starts a wait when the player enters the zone, and tries to show the survey once the nearby
 * chest has finished opening. Afterwards, or if the chest or the survey is already done at the
 * start, the object switches itself off.
 */
#include "Scripts/Game/SurveyPopupTrigger.h"

#include "Engine/Physics/Colliders.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(SurveyPopupTrigger, {.needs = {&BoxCollider::Class()}})

void SurveyPopupTrigger::OnStarted() {
    if (Game::Instance().SurveyDone() || _nearbyChest->AlreadyOpen()) sceneObject().SetActive(false);
}

void SurveyPopupTrigger::OnZoneEnter(Collider& other) {
    // Coming back while the wait runs must not start a second one.
    if (GamePlayer::IsPlayer(other) && !_openCoroutine.IsRunning()) _openCoroutine.Start(WaitForOpenCoroutine(), this);
}

Sequence SurveyPopupTrigger::WaitForOpenCoroutine() {
    co_await Until([this] { return _nearbyChest->AlreadyOpen() && !_nearbyChest->IsOpening(); });
    Game::Instance().TryShowSurveyPopup();
    Analytics::Instance().GameCompleted();
    sceneObject().SetActive(false);
}
