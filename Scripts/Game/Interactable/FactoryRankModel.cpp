/*
 * Has no logic of its own, only what is set for one rank.
 */
#include "Scripts/Game/Interactable/FactoryRankModel.h"

#include "Engine/Animation/Animator.h"

COMPONENT(FactoryRankModel)
