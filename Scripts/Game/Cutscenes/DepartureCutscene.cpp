/*
 * Holds back the ship's first departure for a short scene: it waits until the ship is leaving,
 * darkens the screen, gathers two people at the pier and darkens it again. Derived scenes await
 * AwaitDeparture, GatherAtShip and GoOnBoard in that order, and OnPlayed then starts the voyage.
 */
#include "Scripts/Game/Cutscenes/DepartureCutscene.h"

#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(DepartureCutscene)

namespace {

constexpr float DarkTime = 0.5f, SettleTime = 0.25f;
constexpr float WayOfCamera = 5;

ShipInteractable& Ship() { return *GameLevel::Current()->ShipInteractable(); }

}    // namespace

Sequence DepartureCutscene::AwaitDeparture() {
    co_await Until([] { return Ship().IsLeaving(); });
    co_await Begin();
    co_await FadeToBlack(DarkTime);
}

Sequence DepartureCutscene::GatherAtShip(Ref<CrewmateCharacter> speaker, Ref<SceneObject> speakerMark,
                                         Ref<SceneObject> playerMark) {
    // Both warps run at once and are awaited below, before Face, so that a warp cannot undo the
    // turn.
    const SequenceHandle first = Place(Player(), playerMark), second = Place(speaker, speakerMark);
    const Vector3 ship = Ship().sceneObject().Position(), pier = playerMark->Position();
    CutTo(pier - WayOfCamera * Math::Forward);
    co_await Seconds(SettleTime);
    // Not awaited: if the warps end within the one-second fade, about 1 of its 4 seconds is left
    // when this method returns.
    Show(pier, 4);
    const Tween light = FadeIn(1);    // it is still as good as dark when both stand there
    co_await first;
    co_await second;
    Face(Player(), ship);
    Face(speaker, ship);
    co_await light;
    co_await Seconds(2);
}

Sequence DepartureCutscene::GoOnBoard() {
    co_await FadeToBlack(DarkTime);
    // Set after the fade, so that a break during it still gives back light and controls.
    StayInBlack();
}

void DepartureCutscene::OnPlayed() { Ship().DoAnimationDeparture(); }
