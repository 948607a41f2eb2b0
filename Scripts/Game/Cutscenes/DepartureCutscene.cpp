#include "Scripts/Game/Cutscenes/DepartureCutscene.h"

#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(DepartureCutscene)

namespace {

constexpr float DarkTime = 0.5f;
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
    const SequenceHandle first = Place(Player(), playerMark), second = Place(speaker, speakerMark);
    co_await first;
    co_await second;
    const Vector3 ship = Ship().sceneObject().Position(), pier = playerMark->Position();
    Face(Player(), ship);
    Face(speaker, ship);
    CutTo(pier - WayOfCamera * Math::Forward);
    Show(pier, 4);
    co_await FadeIn(1);
    co_await Seconds(2);
}

Sequence DepartureCutscene::GoOnBoard() {
    co_await FadeToBlack(DarkTime);
    StayInBlack();
}

void DepartureCutscene::OnPlayed() { Ship().DoAnimationDeparture(); }
