#include "Scripts/Game/UI/Modal.h"

#include "Engine/System/Application.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/GameUI.h"

namespace {

void SetModal(bool isModal) {
    Game::Instance().Player()->SetDisableMoveInput(isModal);
    GameUI::Instance().SetIsHUDHidden(isModal);
}

}    // namespace

void Modal::Begin() { SetModal(true); }

void Modal::End() {
    if (!Application::IsQuitting()) SetModal(false);
}
