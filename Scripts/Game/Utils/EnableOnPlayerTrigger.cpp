/*
 * Turns the player's entering and leaving into switching Behaviour on and off; other colliders
 * change nothing.
 */
#include "Scripts/Game/Utils/EnableOnPlayerTrigger.h"

#include "Engine/Physics/Collider.h"
#include "Scripts/Game/Characters/GamePlayer.h"

COMPONENT(EnableOnPlayerTrigger)

void EnableOnPlayerTrigger::OnZoneEnter(Collider& other) {
    if (GamePlayer::IsPlayer(other)) Behaviour->SetEnabled(true);
}

void EnableOnPlayerTrigger::OnZoneExit(Collider& other) {
    if (GamePlayer::IsPlayer(other)) Behaviour->SetEnabled(false);
}

// Behaviour does not stay on after this, even with the player still inside.
void EnableOnPlayerTrigger::OnDeactivated() {
    if (Behaviour) Behaviour->SetEnabled(false);
}
