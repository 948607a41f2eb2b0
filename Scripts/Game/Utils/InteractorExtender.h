#pragma once
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"

namespace InteractorExtender {

/// Is it the body that the player moves? For those who live in the running game; GamePlayer tells others, too.
inline bool IsPlayer(const IInteractor& interactor) {
    return Game::Instance().Player()->Character().Get() == &interactor;
}

}    // namespace InteractorExtender
