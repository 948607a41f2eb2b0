/*
 * Moves one body of the crew by the joystick, exchanges it for another, and brings it back when it
 * falls out of the world. InputMove and InputStop lead the body in _character as long as nobody
 * holds _standsStill. SetCharacter changes the body, at once or through CharacterSequence, and
 * SetIsDriven switches a body between the parts that the player uses and its own AI. Tick starts a
 * Respawn when the body is below a fixed height.
 */
#include "Scripts/Game/Characters/GamePlayer.h"

#include "Engine/Graphics/Models/Model.h"
#include "Engine/Physics/CharacterController.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/ParagliderCharacter.h"
#include "Scripts/Game/Characters/StaminaCharacter.h"
#include "Scripts/Game/Characters/SwimCharacter.h"
#include "Scripts/Game/FX/CharacterFX.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/TargetArrow.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/Utils/InteractorExtender.h"

COMPONENT(GamePlayer)

namespace {

constexpr float TurnOnly = 0.2f;    // pushed less than this, the joystick only turns the body
constexpr float FullyPushed = 0.999f;
constexpr float LookAhead = 2;
constexpr float EndOfTheWorld = -60;    // whoever falls below it comes back
constexpr float RespawnFadeTime = 0.5f;

/// What a body uses, it uses as the player or as one of the crew. When that changes, it lets go and begins anew.
class LetsGo {
public:
    // A body that is missing, or whose interactions are already switched off, counts as idle and
    // is left as it is, so the destructor does not switch on what was not switched off here.
    explicit LetsGo(const Ref<CrewmateCharacter>& body) : _body(body), _wasIdle(!body || body->DisableInteractions()) {
        if (!_wasIdle) _body->SetDisableInteractions(true);
    }
    LetsGo(const LetsGo&) = delete;
    ~LetsGo() {
        if (!_wasIdle && _body) _body->SetDisableInteractions(false);
    }

private:
    Ref<CrewmateCharacter> _body;
    bool _wasIdle;
};

}    // namespace

bool GamePlayer::IsPlayer(const Collider& collider) {
    if (!Game::HasInstance()) return false;
    const Ref<CrewmateCharacter>& character = Game::Instance().Player()->Character();
    return character && character->Navigator()->Controller().Get() == &collider;
}

bool GamePlayer::IsPlayer(const IInteractor& interactor) {
    return Game::HasInstance() && InteractorExtender::IsPlayer(interactor);
}

void GamePlayer::OnCreated() { SetCharacter(_playerCharacter); }

void GamePlayer::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    _inventory.LoadPlayerProfile(_profile);
}

SceneObject& GamePlayer::CollectTransform() { return _character->CollectTransform(); }

// The joystick.

void GamePlayer::InputMove(Vector3 direction) {
    if (!_character || DisableMoveInput()) return;
    CharacterControllerNavigator& navigator = *_character->Navigator();
    navigator.SetForceHoldPosition(false);
    const float pushed = glm::length(direction);
    // Pushed by 0.5, the body heads for a point 1 unit ahead, at the ramp's speed for 0.5; pushed
    // by 0.1, it just turns.
    const Vector3 target = navigator.Position() + direction * LookAhead;
    if (pushed < TurnOnly) {
        navigator.LookAt(target, true);
        return;
    }
    navigator.SetMoveSpeedMultiplier(_joystickMagnitudeToSpeedRamp.At(pushed > FullyPushed ? 1 : pushed));
    navigator.MoveTo(target, false);
}

void GamePlayer::InputStop() {
    if (_character && !DisableMoveInput()) _character->Navigator()->SetForceHoldPosition(true);
}

// Letting go of the claim undoes nothing here; the next InputMove ends the halt.
void GamePlayer::OnStandStill(bool isStill) {
    if (!isStill || !_character) return;
    _character->Navigator()->SetForceHoldPosition(true);
    _character->Navigator()->SetMoveSpeedMultiplier(1);    // others who lead it need not do so gently
}

// From body to body.

void GamePlayer::SetIsDriven(CrewmateCharacter& character, bool isDriven) {
    character.StaminaCharacter()->SetEnabled(isDriven);
    character.SwimCharacter()->SetEnabled(isDriven);
    character.ParagliderCharacter()->SetEnabled(isDriven);
    character.AI()->SetEnabled(!isDriven && character.Inventory().IsBound());    // who leaves has nothing more to do
    for (Model* part : character.AllInChildren<Model>(true)) part->SetShinesThrough(isDriven);
    if (_profile) character.UpdateStats();
}

void GamePlayer::SetCharacter(const Ref<CrewmateCharacter>& character) {
    const Ref<CrewmateCharacter> old = _character;
    if (character.Get() == old.Get()) return;
    if (old && character) {
        ::Run(CharacterSequence(character), this);
        return;
    }
    TakeBody(character);
    if (_character) {
        SetIsDriven(*_character, true);
        GameCamera::Instance().TrackPlayer();
    }
    if (old) SetIsDriven(*old, false);
}

void GamePlayer::TakeBody(const Ref<CrewmateCharacter>& character) {
    // Both are made while the old body is still in use and undone after _character has changed, so
    // the interactions end under the old role and begin under the new.
    const LetsGo before(_character), after(character);
    _character = character.Get();
}

// Takes the Ref by value: the sequence outlives the call, and a reference could dangle across the
// wait.
Sequence GamePlayer::CharacterSequence(Ref<CrewmateCharacter> character) {
    const Hold still = StandStill(), swap = _swapping.Take();
    if (GameCamera::Instance().IsTrackingPlayer()) TargetCamera::Instance().SetTrackedTargetTransform({});

    const Ref<CrewmateCharacter> old = _character;
    CharacterControllerNavigator &from = *old->Navigator(), &to = *character->Navigator();
    to.LeaveLink();
    TakeBody(character);
    SetIsDriven(*character, true);
    to.Stop();
    // Read before old sets off, since its warp may have moved it by the time the other one starts.
    const Vector3 place = from.Position();
    const Quaternion rotation = from.Rotation();
    for (const auto& body : {old, character}) body->sceneObject().SetLayer(Layer::CharacterPhysicPassCharacter());
    old->WarpToWithFade(to.Position(), to.Rotation(), false);
    co_await character->WarpToWithFade(place, rotation, false);

    // After the wait, old may be gone or be the player's body again: if the player goes from A to
    // B and back to A during the fade, A must stay driven.
    if (old && old != _character) {
        SetIsDriven(*old, false);
        // Ends the halt from StandStill, so that its AI can lead it on.
        old->Navigator()->SetForceHoldPosition(false);
        old->RestoreLayer();
    }
    // A running exchange holds a share of _swapping until it ends. More than one share means that
    // a later exchange is under way, and the layer and the camera are left to it.
    if (swap.use_count() > 1) co_return;    // the player has chosen again meanwhile
    if (_character) {
        _character->RestoreLayer();
        GameCamera::Instance().TrackPlayer();
    }
}

// Back to safe ground.

void GamePlayer::Tick() {
    if (_character && _character->sceneObject().Position().y < EndOfTheWorld) Respawn(true);
}

SequenceHandle GamePlayer::Respawn(bool fadeScreen) {
    // Tick asks again each frame while the body is still below. A running sequence goes on and its
    // handle is returned, whichever fade is asked for.
    if (!_respawn.IsRunning()) _respawn.Start(RespawnSequence(fadeScreen), this, Segment::Late);
    return _respawn;
}

Sequence GamePlayer::RespawnSequence(bool fadeScreen) {
    const Hold joystick = GameUI::Instance().DisableJoystick();
    InputStop();
    // The body that faded out is the one to fade in, even if _character has changed by then.
    const Ref<CrewmateCharacter> lost = _character;
    if (fadeScreen) {
        co_await GameUI::Instance().FadeScreen(true, RespawnFadeTime);
    } else {
        co_await lost->FX()->FadeVisible(false);
    }
    if (_character) PutBackOnLand();
    if (fadeScreen) {
        co_await GameUI::Instance().FadeScreen(false, RespawnFadeTime);
    } else if (lost) {
        co_await lost->FX()->FadeVisible(true);
    }
}

/// It looks to where it was lost.
void GamePlayer::PutBackOnLand() {
    CharacterControllerNavigator& navigator = *_character->Navigator();
    const Vector3 place = _character->RespawnPosition();
    // Measured before the warp, which would otherwise leave no distance to look along.
    const Vector3 lost = Math::Flat(navigator.Position() - place);
    navigator.WarpTo(place, Math::LookRotation(lost, navigator.Rotation()), true);
    SceneObject& model = _character->CharacterAnimation()->sceneObject();
    model.SetActive(false);    // lets go of the pose of a drowned one
    model.SetActive(true);
    // A drowned body has no stamina left; without this it would drown again as soon as it swims.
    _character->StaminaCharacter()->ResetValues();
}
