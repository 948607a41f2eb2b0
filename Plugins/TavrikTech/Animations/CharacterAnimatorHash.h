/*
 * Gives each animator name a constant computed from its own spelling, so code passes numbers
 * instead of strings. Renaming a constant changes its id, so the name in the controller must
 * change with it.
 */
#pragma once
#include "Engine/Animation/NameId.h"
#include "Engine/Core/Operations.h"

/// The names that code shares with Content/Characters/Controller: CharacterAnimatorHash::IsSitting.
namespace CharacterAnimatorHash {

// The # turns the identifier into a string: IsMoving becomes NameId("IsMoving"). A misspelled name
// still compiles, but gets another id.
#define ANIMATOR_ID(name) constexpr std::int32_t name = NameId(#name);

// Parameters: true or false, numbers, triggers
FOR_EACH(ANIMATOR_ID, IsActing, IsFalling, IsHoldingAction, IsMoving, IsParagliding, IsSitting, IsTurning)
FOR_EACH(ANIMATOR_ID, ActionSpeed, GroundSlope, MoveLerp, MoveSpeed)
FOR_EACH(ANIMATOR_ID, ActionEnd, ActionInterrupt, Die, Hurt)

// Tags of states
FOR_EACH(ANIMATOR_ID, Action, ActionHold)

// States
FOR_EACH(ANIMATOR_ID, Spawn, Blank)
FOR_EACH(ANIMATOR_ID, Light1, Light2, Light3, Heavy1, Heavy2, Heavy3, Accurate1, Accurate2, Accurate3)
FOR_EACH(ANIMATOR_ID, Spin, SpinChannel, ThrowMagic, ThrowMagicChannel, UseItem, UseItemChannel, UseMagic,
         UseMagicChannel)
FOR_EACH(ANIMATOR_ID, Ground, Aerial, ThrowItem, Charge, Jump, Roll, Dash, JumpAttack, JumpBack)
FOR_EACH(ANIMATOR_ID, LightHold, HeavyHold, AccurateHold, SpinHold, GroundHold, AerialHold, CastHold)

#undef ANIMATOR_ID

}    // namespace CharacterAnimatorHash
