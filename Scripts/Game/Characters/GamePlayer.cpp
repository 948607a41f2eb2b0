#include "Scripts/Game/Characters/GamePlayer.h"

#include "Engine/Physics/CharacterController.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/TargetArrow.h"
#include "Scripts/Game/Game.h"

COMPONENT(GamePlayer)

namespace {

constexpr float TurnOnly = 0.2f;    // pushed less than this, the joystick only turns the body
constexpr float FullyPushed = 0.999f;
constexpr float LookAhead = 2;

}    // namespace

bool GamePlayer::IsPlayer(const Collider& collider) {
    if (!Game::HasInstance()) return false;
    return Game::Instance().Player()->Character()->Navigator()->Controller().Get() == &collider;
}

bool GamePlayer::IsPlayer(const CrewmateCharacter& character) {
    return Game::HasInstance() && Game::Instance().Player()->Character().Get() == &character;
}

void GamePlayer::OnCreated() { SetCharacter(_playerCharacter); }

void GamePlayer::LoadProfile(std::shared_ptr<GameProfile> profile) { _inventory.LoadPlayerProfile(std::move(profile)); }

void GamePlayer::SetCharacter(const Ref<CrewmateCharacter>& character) { _character = character; }

SceneObject& GamePlayer::CollectTransform() { return _character->CollectTransform(); }

void GamePlayer::InputMove(Vector3 direction) {
    if (_disableMoveInput) return;
    CharacterControllerNavigator& navigator = *_character->Navigator();
    navigator.SetForceHoldPosition(false);
    const float pushed = glm::length(direction);
    const Vector3 target = navigator.Position() + direction * LookAhead;
    if (pushed < TurnOnly) {
        navigator.LookAt(target, true);
        return;
    }
    navigator.SetMoveSpeedMultiplier(_joystickMagnitudeToSpeedRamp.At(pushed > FullyPushed ? 1 : pushed));
    navigator.MoveTo(target, false);
}

void GamePlayer::InputStop() {
    if (!_disableMoveInput) _character->Navigator()->SetForceHoldPosition(true);
}

void GamePlayer::SetDisableMoveInput(bool isDisabled) {
    if (isDisabled == _disableMoveInput) return;
    if (isDisabled) InputStop();
    _disableMoveInput = isDisabled;
}
