#include "Scripts/Game/Camera/GameCamera.h"

#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"

COMPONENT(GameCamera, {.needs = {&TargetCamera::Class()}})

void GameCamera::OnStarted() {
    Get<TargetCamera>()->SetTrackedTargetTransform(Game::Instance().Player()->Character()->CameraTrackingTransform());
}
