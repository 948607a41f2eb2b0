#pragma once
#include "Engine/Core/Curve.h"
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Utils/Claim.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Items/Saved.h"

class Collider;
class CrewmateAI;
class CrewmateCharacter;
class IInteractor;
class TargetArrow;

/// The player: decides which body of the crew it moves, and owns what it carries.
class GamePlayer : public Component, public IInventoryProvider {
public:
    using GameProfile = PlayerProfile;

    /// Is it the body that the player moves? False, too, while there is no game.
    static bool IsPlayer(const Collider& collider);
    static bool IsPlayer(const IInteractor& interactor);

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    /// The body that the player moves.
    const Ref<CrewmateCharacter>& Character() const { return _character; }
    /// From one body to another, the two change places behind a fade. Through none, the change is instant.
    void SetCharacter(const Ref<CrewmateCharacter>& character);
    /// Brings the body back to the last safe ground. While that lasts, nothing more happens.
    SequenceHandle Respawn(bool fadeScreen);

    PlayerInventory& Inventory() { return _inventory; }
    const Ref<::TargetArrow>& TargetArrow() const { return _targetArrow; }

    /// Whom it stands beside; once for each of their triggers.
    std::vector<Ref<CrewmateAI>> CurrentInteractableCrewmates;

    // Where the joystick leads; PlayerInput calls these each frame.
    void InputMove(Vector3 direction);
    void InputStop();

    /// Is a finger on the joystick, even in its middle?
    bool MoveInputHeld() const { return _moveInputHeld; }
    void SetMoveInputHeld(bool isHeld) { _moveInputHeld = isHeld; }
    /// Brings the body to a halt, and keeps the joystick from moving it while somebody holds this.
    Hold StandStill() { return _standsStill.Take(); }
    bool DisableMoveInput() const { return _standsStill.IsHeld(); }
    /// For those who cannot keep a hold: wired events and commands.
    void SetDisableMoveInput(bool isDisabled) { _moveSwitch = isDisabled ? StandStill() : nullptr; }

    ::Inventory& GetInventory() override { return _inventory; }
    SceneObject& CollectTransform() override;

    FIELDS(Component, _joystickMagnitudeToSpeedRamp, _playerCharacter, _targetArrow)
    OPERATIONS(SetDisableMoveInput)

protected:
    void OnCreated() override;
    void Tick() override;

private:
    void OnStandStill(bool isStill);
    void SetIsDriven(CrewmateCharacter& character, bool isDriven);
    void TakeBody(const Ref<CrewmateCharacter>& character);
    Sequence CharacterSequence(Ref<CrewmateCharacter> character);
    Sequence RespawnSequence(bool fadeScreen);
    void PutBackOnLand();

    Curve _joystickMagnitudeToSpeedRamp{1};    // from how far it is pushed to the part of the full speed
    Ref<CrewmateCharacter> _playerCharacter;
    Ref<::TargetArrow> _targetArrow;

    Saved<GameProfile> _profile;
    Ref<CrewmateCharacter> _character;
    PlayerInventory _inventory{*this};
    bool _moveInputHeld = false;
    Claim _standsStill{*this, &GamePlayer::OnStandStill}, _swapping;
    Hold _moveSwitch;
    SequenceHandle _respawn;
};
