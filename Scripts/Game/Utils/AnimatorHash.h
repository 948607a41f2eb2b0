#pragma once
#include "Engine/Animation/NameId.h"
#include "Engine/Core/Operations.h"

/// The names that the game shares with the animators of its things: AnimatorHash::Hit. Characters have names of their
/// own besides, in CharacterAnimatorHash.
namespace AnimatorHash {

#define ANIMATOR_ID(name) constexpr std::int32_t name = NameId(#name);

FOR_EACH(ANIMATOR_ID, Activated, Blend, Charge, Checking, Die, Display, Empty, Ground, Hide, Hit, Idle, IsMining)
FOR_EACH(ANIMATOR_ID, IsMoving, Move, MoveSpeed, MiningSpeed, Press, Roll, Show, Speed, StrafingX, StrafingZ, Twist,
         Unlock)

#undef ANIMATOR_ID

}    // namespace AnimatorHash
