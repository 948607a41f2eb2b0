#include "Scripts/Game/Cutscenes/Cutscene.h"

#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/GameUI.h"

bool Cutscene::CanStart() {
    const GameUI& ui = GameUI::Instance();
    return !Game::Instance().Player()->DisableMoveInput() && !ui.IsHUDHidden() && !ui.InCinematicMode();
}
