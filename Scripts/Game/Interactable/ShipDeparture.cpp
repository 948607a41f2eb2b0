/*
 * Carries the party from a finished island to the next harbour in one long coroutine,
 * AnimateDeparture. Behind a black screen it records the progress, takes control of the passengers
 * and puts the ship to water; then it shows them boarding and sailing off, and turns black again
 * before the level changes. The steps depend on each other: places on board are read from the ship
 * where it floats, so it has to be moved before anybody is sent there. After the change of level
 * only the player's body is handled, and it gets back what was switched off for the voyage.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/ActionRange.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/Dock.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/Modal.h"
#include "Scripts/Meta/Analytics.h"

// How a ship leaves its island, and the player arrives on the next.

namespace {

using Passengers = std::vector<Ref<CrewmateCharacter>>;

constexpr float WaterHeight = -1.2f;
// At this rate full speed is reached after 2 of the 3 seconds of SailTime, so the ship covers
// about 10 units: 5 while it speeds up and 5 after that.
constexpr float MaxSpeed = 5, LinearAcceleration = 2.5f;

// Seconds.
constexpr float FadeTime = 0.5f, BuildTime = 1.5f, SettleTime = 0.25f, LongestBoarding = 10, LookTime = 1;
constexpr float SailTime = 3, SailFadeTime = 0.5f, VoyageTime = 1;

constexpr float CameraTime = 0.5f, CameraPitch = 26, CameraDistance = 40;
constexpr float PoseSkippingSpeed = 5;
constexpr float EnergyAfterVoyage = 0.5f;
constexpr float Horizon = 10;

/// From this moment on the next island is open. If the game ends before the ship has got there, it goes on there.
void CompleteIsland() {
    const GameLevel& island = *GameLevel::Current();
    Game& game = Game::Instance();
    const int index = island.Index();
    // Stops here if the next island was open before, so a repeated visit reports nothing twice. On
    // island 2 with 3 unlocked, 3 < 3 is false and the count becomes 4; the next time 3 < 4 ends
    // it.
    if (index + 1 < game.UnlockedExpeditionLevelCount()) return;
    if (index == 0) Analytics::Instance().TutorialStepCompleted();
    if (island.Type() != GameLevelType::Expedition) return;
    game.SetUnlockedExpeditionLevelCount(index + 2);
    Analytics::Instance().LevelCompleted(index);
}

/// The player's body first.
Passengers Party() {
    // The order decides who stands where, since PlaceOnBoard goes by the index. Empty entries in
    // the crew are left out and so use up no place.
    Passengers party{Game::Instance().Player()->Character()};
    for (const Ref<CrewmateAI>& crewmate : TheCrew().CrewmateAIs()) {
        if (crewmate) party.push_back(crewmate->Character());
    }
    return party;
}

void SetAnimationSpeed(const Passengers& passengers, float speed) {
    for (const auto& passenger : passengers) passenger->CharacterAnimation()->Animator()->SetSpeed(speed);
}

/// They do nothing by themselves any more, and nothing on the way to the ship stops them.
void Gather(const Passengers& passengers) {
    for (const auto& passenger : passengers) {
        passenger->TakeOver();
        StopAll(passenger->AI().Get());    // one who was just freed still gets up
        passenger->SetDisableInteractions(true);
        passenger->ActionRange()->sceneObject().SetActive(false);
        passenger->Navigator()->Stop();
        passenger->sceneObject().SetLayer(Layer::CharacterPhysicPassCharacterPitObstacle());
    }
}

// Takes back what Gather did to interactions, action range and layer. The three have to stay in
// step with it, or the player arrives unable to act or with the wrong collisions.
void LetGo(CrewmateCharacter& body) {
    body.SetDisableInteractions(false);
    body.ActionRange()->sceneObject().SetActive(true);
    body.RestoreLayer();
}

/// What the island shows by itself on arrival has begun by now, and then shows the player, too.
Sequence ArriveSequence() {
    Game& game = Game::Instance();
    if (GameLevel::Current()->Type() == GameLevelType::HUB) TheCrew().RemoveAllGuests();
    CrewmateCharacter& body = *game.Player()->Character();
    body.Navigator()->WarpTo(Vector3(0), Math::Unturned, true);
    LetGo(body);
    // A scene that is already playing keeps the camera and the screen to itself. The body has been
    // placed and freed by then, so nothing but the usual fade-in is left out.
    if (Cutscene::IsOnStage()) co_return;

    GameCamera::Instance().SetPlayerTrackingHeight(false);
    co_await Seconds(SettleTime);
    TargetCamera::Instance().ForceRecenterPosition();
    GameUI::Instance().SetCinematicMode(false, true);
    GameUI::Instance().FadeScreen(false, FadeTime);
}

}    // namespace

Sequence ShipInteractable::AnimateDeparture() {
    // Being a local of the coroutine, it lasts through every wait below, until the arrival has
    // ended.
    const Modal attention;
    GameUI& ui = GameUI::Instance();
    CompleteIsland();
    if (ui.FadeScreenAlpha() < 1) co_await ui.FadeScreen(true, FadeTime);    // a scene may have ended in black
    GameLevel::Current()->UnlockAll(true);
    co_await Seconds(BuildTime);

    ui.SetCinematicMode(true, true);
    TheCrew().SetEnergy(EnergyAfterVoyage);
    const Passengers passengers = Party();
    Gather(passengers);
    // Poses change faster while the screen is black; GoOnBoardSequence sets the speed back to 1
    // just before it fades in.
    SetAnimationSpeed(passengers, PoseSkippingSpeed);
    PutToWater();
    // The handle is kept in a member so that OnDeactivated can end the movement if the ship goes
    // away in the middle of it.
    _cameraTween = GameCamera::Instance().To(CameraTime, sceneObject().Position(),
                                             {.Pitch = CameraPitch, .Distance = CameraDistance});
    co_await NextFrame();
    _dock->EnablePlatform();
    co_await NextFrame();
    co_await GoOnBoardSequence(passengers);
    co_await Seconds(LookTime);
    co_await SailSequence();
    co_await Seconds(VoyageTime);
    GameCamera::Instance().ResetPlayerTracking().Complete();    // what comes next begins with the usual view

    // The old level is remembered because the change takes some frames, in which the current one
    // may be null or still the same. The loop below waits until it is neither.
    const Ref<GameLevel> left = GameLevel::Current();
    Game::Instance().SetCurrentLevel(GameLevel::GetNextHarbour());
    // Nothing of this ship is there any more after that.
    while (!GameLevel::Current() || GameLevel::Current() == left) co_await NextFrame();
    // One more frame lets the new island's own scene begin, so that ArriveSequence can see it and
    // give way.
    co_await NextFrame();
    co_await ArriveSequence();
}

void ShipInteractable::PutToWater() {
    Trigger().SetEnabled(false);
    const SceneObject& departure = *_dock->ShipDeparture();
    // Half the model's height is added so that its underside lies at the water height if its
    // position is its middle: 4 units high gives -1.2 + 2 = 0.8.
    const float middle = WaterHeight + _modelBox->WorldBounds().Size().y / 2;
    sceneObject().SetPlace(Vector3Extender::Y(departure.Position(), middle), departure.Rotation());
    if (_animator) _animator->SetEnabled(true);
}

Vector3 ShipInteractable::PlaceOnBoard(std::size_t passenger) const {
    const auto& places = _navigationPositionGroup->Positions();
    // Passengers beyond the last place share it: with 4 places, indices 3, 4 and 5 all get place
    // 3. The group needs at least one place, since the size is unsigned and 0 - 1 would wrap
    // around.
    return places[std::min(passenger, places.size() - 1)]->Position();
}

// The passengers are taken by value, so the coroutine owns its list across the waits.
Sequence ShipInteractable::GoOnBoardSequence(Passengers passengers) {
    // Shifting each place on board by this offset lines the party up on the dock in the formation
    // it will have on the ship, so everybody walks about the same way.
    const Vector3 toDock = _dock->CharacterTransform()->Position() - _dock->ShipDeparture()->Position();
    for (std::size_t i = 0; i < passengers.size(); ++i) {
        passengers[i]->Navigator()->WarpTo(PlaceOnBoard(i) + toDock, Math::Unturned, true);
    }
    co_await Seconds(SettleTime);

    SetAnimationSpeed(passengers, 1);
    GameUI::Instance().FadeScreen(false, FadeTime);
    for (std::size_t i = 0; i < passengers.size(); ++i) {
        passengers[i]->Navigator()->SetForceHoldPosition(false);
        passengers[i]->Navigator()->MoveTo(PlaceOnBoard(i), false);
    }
    const auto isMoving = [](const Ref<CrewmateCharacter>& passenger) { return passenger->Navigator()->IsMoving(); };
    // Waits for the slowest, but no longer than LongestBoarding; somebody who is stuck must not
    // hold up the departure.
    for (float left = LongestBoarding; left > 0 && std::ranges::any_of(passengers, isMoving); left -= Time::Delta()) {
        co_await NextFrame();
    }
    for (std::size_t i = 0; i < passengers.size(); ++i) {
        CharacterControllerNavigator& navigator = *passengers[i]->Navigator();
        // Whoever has not arrived in time is set on the place directly, as the ship is about to
        // move.
        if (navigator.IsMoving()) navigator.WarpTo(PlaceOnBoard(i), Math::Unturned, false);
        navigator.Stop();
        navigator.LookAt(sceneObject().Position() + sceneObject().Forward() * Horizon, true);
    }
}

/// The screen is black again when it ends.
Sequence ShipInteractable::SailSequence() {
    float speed = 0;
    bool isFading = false;
    // The wait stands in the loop header, so the continue below still passes through it and each
    // step takes one frame.
    for (float left = SailTime; left > 0; co_await NextFrame()) {
        const float seconds = Time::Delta();
        left -= seconds;
        speed = std::min(speed + seconds * LinearAcceleration, MaxSpeed);
        sceneObject().SetPosition(sceneObject().Position() + sceneObject().Forward() * (speed * seconds));
        // The fade is started once, when less than SailFadeTime is left, and is not awaited: it
        // runs while the ship sails on and ends at about the same time as the loop.
        if (left >= SailFadeTime || isFading) continue;
        GameUI::Instance().FadeScreen(true, SailFadeTime);
        isFading = true;
    }
}
