/*
 * Runs a scripted scene from its wait to its clean-up. OnStarted launches WholeSequence unless the
 * profile says the scene has been played; that awaits the derived PlaySequence, which takes the
 * stage through Begin or BeginInBlack. Most directions pass through Take, which enters the body in
 * _actors, and GiveBack later uses that list and _isOnStage to undo what was done. When _isBrief
 * is set, moves, fades, lines and waits shrink to nothing, while cards and SendTo still take
 * effect.
 */
#include "Scripts/Game/Cutscenes/Cutscene.h"

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Application.h"
#include "Engine/System/Preferences.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/FX/CharacterFX.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardUnlock.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"

COMPONENT(Cutscene)

namespace {

constexpr float EndFadeTime = 0.5f;
constexpr float SwapTime = 0.75f;
constexpr float ClipFadeTime = 0.15f;
constexpr float LongestInPieces = 60;    // seconds
// One key for all scenes, so time watched in different unfinished scenes adds up until one of them
// is played to its end.
constexpr const char* UnfinishedTimeKey = "UnfinishedSceneTime";
constexpr float TourMoveTime = 2, TourLookTime = 0.5f, ShipLookTime = 2;

struct HiddenBody {
    Ref<CrewmateCharacter> body;
    Vector3 position;
    Quaternion rotation;
};
// Filled by HideAllCharacters and emptied by ShowAllCharacters, so it outlasts the scene object
// that called them.
PerWorld<std::vector<HiddenBody>> CrewmatePositions;

// Takes its Refs by value because the coroutine goes on after the caller's arguments are gone.
Sequence MoveAndLookAtSequence(Ref<Navigator> navigator, Ref<SceneObject> mark) {
    navigator->SetForceHoldPosition(false);
    navigator->MoveTo(mark->Position(), true);
    co_await Until([&navigator] { return !navigator->IsMoving(); });
    // LookAt wants a point, not a direction. Standing at (3, 0, 5) with a mark that faces (0, 0,
    // 1), he looks at (3, 0, 6). Starting from his own position keeps the direction right even if
    // he stopped beside the mark.
    navigator->LookAt(navigator->Position() + mark->Forward(), true);
}

Sequence SwapToMainCharacterSequence() {
    Crew& crew = TheCrew();
    const auto isMain = [](const Ref<CrewmateData>& crewmate) {
        return crewmate->UnlockType() == CrewmateData::Unlock::MainCharacter;
    };
    const auto main = std::find_if(crew.Crewmates().begin(), crew.Crewmates().end(), isMain);
    // Ends without a wait if the main character is already controlled, or if the crew has none.
    if (isMain(crew.ControlledCrewmate()) || main == crew.Crewmates().end()) co_return;
    crew.SetControlledCrewmate(*main);
    crew.ApplyParty();
    // This is the free Seconds, not the member of Cutscene, so the wait is kept in a brief scene
    // too.
    co_await Seconds(SwapTime);
}

}    // namespace

// TakeStage turns on cinematic mode, so a scene on stage makes this false for the others. It stays
// false after a scene that ends in black, although IsOnStage is false by then.
bool Cutscene::CanStart() {
    const GameUI& ui = GameUI::Instance();
    return !Game::Instance().Player()->DisableMoveInput() && !ui.IsHUDHidden() && !ui.InCinematicMode();
}

bool Cutscene::IsOnStage() {
    const auto scenes = GameLevel::Current()->AllInChildren<Cutscene>();
    return std::any_of(scenes.begin(), scenes.end(), [](const Cutscene* scene) { return scene->_isOnStage; });
}

Ref<CrewmateCharacter> Cutscene::CheckCrewmate(const Ref<CrewmateData>& crewmate) {
    return crewmate->InstantiatedCharacter();
}

SequenceHandle Cutscene::MoveAndLookAt(Navigator& navigator, const Ref<SceneObject>& mark) {
    return ::Run(MoveAndLookAtSequence(navigator, mark), &navigator.sceneObject());
}

SequenceHandle Cutscene::SwapToMainCharacter() { return ::Run(SwapToMainCharacterSequence(), nullptr); }

void Cutscene::HideAllCharacters() {
    for (const Ref<CrewmateData>& crewmate : TheCrew().PartyCrewmates()) {
        const Ref<CrewmateCharacter> body = CheckCrewmate(crewmate);
        if (!body) continue;
        body->FX()->SetIsVisible(false);
        body->AI()->SetIsPaused(true);
        CrewmatePositions->push_back({body, body->sceneObject().Position(), body->sceneObject().Rotation()});
    }
}

void Cutscene::ShowAllCharacters() {
    // The list is emptied first, so a second call finds nothing to do.
    for (const auto& [body, position, rotation] : std::exchange(*CrewmatePositions, {})) {
        if (!body) continue;
        body->AI()->SetIsPaused(false);
        // Whoever has been made visible in the meantime stays where he is now; his AI still goes
        // on.
        if (body->FX()->IsVisible()) continue;
        // Moved while still unseen, so that he does not appear in the wrong place first.
        body->Navigator()->WarpTo(position, rotation, false);
        body->FX()->SetIsVisible(true);
    }
}

SequenceHandle Cutscene::ShowCharacter(const Ref<CrewmateData>& crewmate, Vector3 place, const Quaternion& rotation) {
    if (const Ref<CrewmateCharacter> body = CheckCrewmate(crewmate)) {
        return body->WarpToWithFade(place, rotation, false);
    }
    return crewmate->SpawnCharacter(place, rotation, &Game::Instance().sceneObject());
}

SequenceHandle Cutscene::HideCharacter(const Ref<CrewmateData>& crewmate) {
    const Ref<CrewmateCharacter> body = CheckCrewmate(crewmate);
    if (!body) return {};
    // Bodies of the party are faded and kept, because the party still needs them; the others are
    // unspawned, and ShowCharacter spawns them again.
    return crewmate->InParty() ? body->FX()->FadeVisible(false) : crewmate->UnspawnCharacter();
}

// From its first moment to its last.

void Cutscene::OnStarted() {
    if (!(Game::Instance().CutsceneProgression().*_hasPlayed)) _playing.Start(WholeSequence(), nullptr);
}

Sequence Cutscene::WholeSequence() {
    // Its destructor runs however the coroutine ends: at the end, by an exception, or when
    // OnDestroyed stops it. After a normal end GiveBack(false) has already emptied _actors and
    // cleared _isOnStage, so the second call changes nothing. It has to be declared before
    // PlaySequence is awaited.
    struct End {
        Cutscene& scene;
        ~End() {
            if (!Application::IsQuitting()) Guarded("breaking off a scene", &scene, [this] { scene.GiveBack(true); });
        }
    };
    const End end{*this};
    co_await PlaySequence();
    GiveBack(false);
    // Reached only when PlaySequence has run to its end, so a scene that breaks off starts again
    // next time. Set before UpdateButtons and OnPlayed, so that both run with the scene counted as
    // played.
    Game::Instance().CutsceneProgression().*_hasPlayed = true;
    Preferences::Delete(UnfinishedTimeKey);
    GameUI::Instance().UpdateButtons();
    OnPlayed();
}

void Cutscene::Tick() {
    // The wait for the right moment does not count, just the time on stage.
    if (!_isOnStage) return;
    Preferences::SetFloat(UnfinishedTimeKey, Preferences::GetFloat(UnfinishedTimeKey) + Time::Delta());
}

void Cutscene::TakeStage(bool isInstant) {
    _isOnStage = true;
    // Decided once, on taking the stage. After 40 seconds on one visit and 25 on the next, the
    // stored 65 exceeds 60 and the third attempt is brief; passing 60 in mid-scene does not
    // shorten the one that plays.
    _isBrief = Preferences::GetFloat(UnfinishedTimeKey) > LongestInPieces;
    GameUI::Instance().SetCinematicMode(true, isInstant);
    Game::Instance().AidArrow()->SetCurrentTarget(nullptr);    // afterwards the player may have something else to do
}

void Cutscene::GiveBack(bool isBrokenOff) {
    // Actors are released even if the stage was never taken, since a direction may come before
    // Begin. Bodies that are gone by now are skipped.
    for (const Actor& actor : std::exchange(_actors, {})) {
        if (actor.body) Release(actor, isBrokenOff);
    }
    // Without the stage, camera, bars and HUD were not touched by this scene, and another one may
    // be using them.
    if (!std::exchange(_isOnStage, false)) return;
    Tween cameraBack = GameCamera::Instance().ResetPlayerTracking();
    // The camera jumps back when the scene was cut short or the screen stays black; otherwise it
    // glides.
    if (isBrokenOff || _staysInBlack) cameraBack.Complete();
    if (_staysInBlack) return;
    GameUI& ui = GameUI::Instance();
    ui.SetCinematicMode(false, isBrokenOff);
    // Clears a darkness that the scene left behind: it broke off before FadeIn, or it was brief
    // and began in black, where FadeIn does nothing.
    if (ui.FadeScreenAlpha() > 0) ui.FadeScreen(false, EndFadeTime);
}

// The stage.

Sequence Cutscene::Begin() {
    // Not Until: of two scenes that wait for the same moment, the second must see that the first has begun.
    while (!CanStart()) co_await NextFrame();
    // Nothing is awaited between the last check and this call, so another scene waiting in the
    // same frame finds cinematic mode on and keeps waiting.
    TakeStage(false);
}

void Cutscene::BeginInBlack() {
    // Does not ask CanStart. The screen is black before the bars and the HUD change, so the change
    // is not seen.
    GameUI::Instance().SetFadeScreenAlpha(1);
    TakeStage(true);
}

Tween Cutscene::FadeToBlack(float duration) {
    return _isBrief ? Tween() : GameUI::Instance().FadeScreen(true, duration);
}
Tween Cutscene::FadeIn(float duration) { return _isBrief ? Tween() : GameUI::Instance().FadeScreen(false, duration); }

// The camera.

void Cutscene::CutTo(Vector3 place) {
    // A move of no length, completed on the spot. The recentring must follow it, so that it works
    // from the new target.
    Show(place, 0).Complete();
    TargetCamera::Instance().ForceRecenterPosition();
}

Tween Cutscene::Show(Vector3 place, float duration) {
    return _isBrief ? Tween() : GameCamera::Instance().To(duration, place);
}

Tween Cutscene::Show(const Ref<CrewmateCharacter>& actor, float duration) {
    if (!actor || _isBrief) return {};
    // Passes the object and not its position, which lets the camera follow. The actor is not taken
    // over by being looked at.
    return GameCamera::Instance().To(duration, Ref<SceneObject>(actor->sceneObject()));
}

// The list is a copy, since the coroutine outlives the call. Each place takes 2 + 0.5 seconds, so
// three take 7.5; an empty list ends at once. The camera stays at the last place until the caller
// moves it.
Sequence Cutscene::ShowAll(std::vector<Vector3> places) {
    for (const Vector3 place : places) {
        co_await Show(place, TourMoveTime);
        co_await Seconds(TourLookTime);
    }
}

Sequence Cutscene::ShowShip() {
    const ShipInteractable& ship = *GameLevel::Current()->ShipInteractable();
    const Ref<BuildingInteractable>& site = ship.ShipBuildingInteractable();
    // As long as a building site for the ship exists and is not built, the camera goes to what
    // stands there; without a site, or once it is built, to the ship itself. The level must have a
    // ShipInteractable.
    const Ref<SceneObject> sight = site && !site->IsBuild() ? site->WhatStandsThere() : ship.sceneObject();
    co_await Show(sight->Position(), TourMoveTime);
    co_await Seconds(ShipLookTime);
    co_await ShowPlayer();
}

Tween Cutscene::ShowPlayer() { return GameCamera::Instance().ResetPlayerTracking(); }

Sequence Cutscene::GiveCard(Ref<CardData> card) {
    PlayerInventory& cards = Belongings();
    // Rank 0 counts as not owned. On a replay the card is not added again, but it is still
    // revealed, also in a brief scene.
    if (cards.GetCardRank(card) == 0) cards.AddCards(card, 1);
    UICardUnlock& reveal = GameUI::Instance().Screen<UICardUnlock>();
    reveal.DisplayCard(card, false);
    co_await Until([&reveal] { return !reveal.IsPlaying(); });
}

// Those who act.

const Ref<CrewmateCharacter>& Cutscene::Player() { return Game::Instance().Player()->Character(); }

Ref<CrewmateCharacter> Cutscene::Companion() {
    const auto& party = TheCrew().CrewmateAIs();
    return party.empty() ? nullptr : party.front()->Character();
}

Ref<CrewmateCharacter> Cutscene::WhoWaits() {
    const auto& waiting = GameLevel::Current()->Pieces<CrewmateCharacter>();
    return waiting.empty() ? nullptr : waiting.front();
}

bool Cutscene::Take(const Ref<CrewmateCharacter>& actor) {
    if (!actor || _isBrief) return false;
    // A body is taken over once. A second TakeOver would replace the answer that Release needs
    // about his state before the scene, and a second Stop would break off a walk under way.
    if (std::any_of(_actors.begin(), _actors.end(), [&](const Actor& known) { return known.body == actor; })) {
        return true;
    }
    _actors.push_back({actor, actor->TakeOver()});
    actor->SetDisableInteractions(true);
    actor->Navigator()->Stop();
    return true;
}

void Cutscene::Release(const Actor& actor, bool isBrokenOff) {
    CrewmateCharacter& body = *actor.body;
    // After a normal end a last message or movement may finish; after a break nobody is left to
    // end it, so it is stopped here.
    if (isBrokenOff) {
        body.UIMessage()->Hide();
        body.CharacterAnimation()->Stop(true);
        body.Navigator()->Stop();
    }
    // Undoes the speed that WalkTo may have set.
    if (body.Data()) body.UpdateStats();    // its own speed
    body.SetDisableInteractions(false);
    // The AI returns only to somebody who acted by himself before. Whether he is the player is
    // asked now, since control may have changed during the scene.
    if (actor.actedAlone && !GamePlayer::IsPlayer(body)) body.AI()->SetEnabled(true);
}

SequenceHandle Cutscene::Place(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& mark) {
    return Place(actor, mark->Position(), mark->Rotation());
}

SequenceHandle Cutscene::Place(const Ref<CrewmateCharacter>& actor, Vector3 place, const Quaternion& rotation) {
    // Brief scenes and missing actors get an empty handle, so callers can await the result without
    // a check.
    if (!Take(actor)) return {};
    return actor->WarpToWithFade(place, rotation, true);
}

SequenceHandle Cutscene::WalkTo(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& mark, float speed) {
    if (!Take(actor)) return {};
    if (speed > 0) actor->SetMoveSpeed(speed);
    return MoveAndLookAt(*actor->Navigator(), mark);
}

void Cutscene::SendTo(const Ref<CrewmateCharacter>& actor, const Ref<SceneObject>& post) {
    if (!actor) return;
    // Does not go through Take, because he must reach his post in a brief scene too.
    actor->TakeOver();
    MoveAndLookAt(*actor->Navigator(), post);
    // Struck off the list, so that GiveBack does not switch his AI on again and lead him away.
    // Release is therefore not called for him, and interactions are enabled here by hand.
    std::erase_if(_actors, [&](const Actor& known) { return known.body == actor; });
    actor->SetDisableInteractions(false);
}

void Cutscene::Face(const Ref<CrewmateCharacter>& actor, Vector3 place) {
    if (Take(actor)) actor->Navigator()->LookAt(place, true);
}

void Cutscene::FaceEachOther(const Ref<CrewmateCharacter>& one, const Ref<CrewmateCharacter>& other) {
    if (!one || !other) return;
    // Positions are read once, so neither turns after the other if one walks on later.
    Face(one, other->sceneObject().Position());
    Face(other, one->sceneObject().Position());
}

void Cutscene::Pose(const Ref<CrewmateCharacter>& actor, CharacterActionAnimation pose, float duration) {
    if (Take(actor)) actor->CharacterAnimation()->Play(pose, duration, 0, CharacterAnimation::ActionLayer::Default);
}

void Cutscene::Act(const Ref<CrewmateCharacter>& actor, const std::string& clip) {
    if (!Take(actor)) return;
    // "Talk" loads "Characters/Clips/Talk".
    actor->CharacterAnimation()->Play({{Content::Load<AnimationClip>("Characters/Clips/" + clip), ClipFadeTime}});
}

SequenceHandle Cutscene::Say(const Ref<CrewmateCharacter>& actor, std::string_view line) {
    if (!Take(actor)) return {};
    // Every line starts the talking clip anew; Exclaim leaves the present animation alone.
    Act(actor, "Talk");
    return actor->UIMessage()->ShowWorldspace(std::string(line), true);
}

SequenceHandle Cutscene::Exclaim(const Ref<CrewmateCharacter>& actor, std::string_view line) {
    if (!Take(actor)) return {};
    return actor->UIMessage()->ShowWorldspace(std::string(line), false);
}
