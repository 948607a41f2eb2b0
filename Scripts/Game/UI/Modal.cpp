/*
 * Takes its three holds at once, so the interface and the player must exist beforehand.
 */
#include "Scripts/Game/UI/Modal.h"

#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/GameUI.h"

Modal::Modal()
    : _hud(GameUI::Instance().HideHUD()),
      _boards(GameUI::Instance().HideBoards()),
      _still(Game::Instance().Player()->StandStill()) {}
