#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Scene/Asset.h"

class AnimationClip;
class AnimatorController;

/// What characters do besides walking. Game code gives these names their meaning.
enum class CharacterActionAnimation {
    Light, Heavy, Accurate, Spin, Ground, Aerial, ThrowItem, ThrowMagic,
    UseItem, UseMagic, Charge, Jump, Roll, Dash, JumpAttack, JumpBack
};
ENUM(CharacterActionAnimation, Light, Heavy, Accurate, Spin, Ground, Aerial, ThrowItem, ThrowMagic, UseItem, UseMagic,
     Charge, Jump, Roll, Dash, JumpAttack, JumpBack)

/// The clips of actions, by the names of the animator's states.
struct CharacterActionAnimations : Record {
    struct Item : Record {
        Ref<AnimationClip> Clip;
        /// The part of the clip at which the action has its effect: the hit of a hammer.
        float Ratio = 0.5f;
        /// The head looks where the clip says.
        bool PauseProceduralAnimations = false;

        FIELDS(Record, Clip, Ratio, PauseProceduralAnimations)
    };
    static const Item Empty;

    Item LightHold, Light1, Light2, Light3, HeavyHold, Heavy1, Heavy2, Heavy3;
    Item AccurateHold, Accurate1, Accurate2, Accurate3, SpinHold, Spin, GroundHold, Ground, AerialHold, Aerial;
    Item ThrowMagic, UseMagic, ThrowItem, UseItem;
    Ref<AnimationClip> CastHold, SpinChannel, ThrowMagicChannel, UseMagicChannel, UseItemChannel;
    Item Jump, JumpAttack, JumpBack, Roll, Dash, Charge;

    /// Of a state, by its NameId. Channels share the item of the state that begins them; others have the empty one.
    const Item& GetInfo(std::int32_t id) const;
    /// Empty for a name that is no state here.
    Ref<AnimationClip> GetClip(std::string_view name) const;

    FIELDS(Record, LightHold, Light1, Light2, Light3, HeavyHold, Heavy1, Heavy2, Heavy3, AccurateHold, Accurate1,
           Accurate2, Accurate3, SpinHold, Spin, GroundHold, Ground, AerialHold, Aerial, ThrowMagic, UseMagic,
           ThrowItem, UseItem, CastHold, SpinChannel, ThrowMagicChannel, UseMagicChannel, UseItemChannel, Jump,
           JumpAttack, JumpBack, Roll, Dash, Charge)
};

/// How a kind of character moves: its animator's controller, and what that needs to know of its clips.
class CharacterAnimationInfo : public Asset {
public:
    const Ref<AnimatorController>& RuntimeAnimatorController() const { return _animatorOverrideController; }

    // How fast clips play for a unit a second.
    float WalkAnimationSpeedMultiplier() const { return _walkAnimationSpeedMultiplier; }
    float RunAnimationSpeedMultiplier() const { return _runAnimationSpeedMultiplier; }
    float SlopeAnimationSpeedMultiplier() const { return _slopeAnimationSpeedMultiplier; }
    float SwimAnimationSpeedMultiplier() const { return _swimAnimationSpeedMultiplier; }
    /// Walks below the first speed and runs above the second; equal ones switch at once.
    Vector2 WalkToRunAnimationMovementSpeedTransition() const { return _walkToRunAnimationMovementSpeedTransition; }

    /// The state that shows an action; attacks of several blows go through theirs. 0 for what is no action.
    std::int32_t GetIDAttack(CharacterActionAnimation action, int comboStep) const;
    /// The state that waits before the blow.
    std::int32_t GetIDHold(CharacterActionAnimation action) const;
    const CharacterActionAnimations::Item& GetActionInfo(std::int32_t idAttack) const {
        return _baseCharacterActions.GetInfo(idAttack);
    }

    FIELDS(Asset, _walkAnimationSpeedMultiplier, _runAnimationSpeedMultiplier, _slopeAnimationSpeedMultiplier,
           _swimAnimationSpeedMultiplier, _walkToRunAnimationMovementSpeedTransition, _baseCharacterActions,
           _animatorOverrideController, _baseAttackLightCount, _baseAttackHeavyCount, _baseAttackAccurateCount)

private:
    float _walkAnimationSpeedMultiplier = 1, _runAnimationSpeedMultiplier = 1;
    float _slopeAnimationSpeedMultiplier = 1, _swimAnimationSpeedMultiplier = 1;
    Vector2 _walkToRunAnimationMovementSpeedTransition{4, 4};
    CharacterActionAnimations _baseCharacterActions;
    Ref<AnimatorController> _animatorOverrideController;
    int _baseAttackLightCount = 0, _baseAttackHeavyCount = 0, _baseAttackAccurateCount = 0;
};
