/*
 * Keeps the player's list of crewmates within reach in step with a trigger. Entering appends the
 * crewmate that was looked up among the parents at creation, leaving takes it out again, and once
 * the list is empty the buttons screen is hidden.
 */
#include "Scripts/Game/Interactable/CrewmateInteractable.h"

#include "Engine/Physics/Collider.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"

COMPONENT(CrewmateInteractable)

void CrewmateInteractable::OnCreated() { _crewmateAI = GetInParents<CrewmateAI>(); }

void CrewmateInteractable::OnZoneEnter(Collider& other) {
    if (const auto player = other.Get<GamePlayer>()) player->CurrentInteractableCrewmates.push_back(_crewmateAI);
}

void CrewmateInteractable::OnZoneExit(Collider& other) {
    const auto player = other.Get<GamePlayer>();
    if (!player) return;
    auto& crewmates = player->CurrentInteractableCrewmates;
    // Erases one entry for one exit, and copes with an entry that is gone already.
    const auto found = std::find(crewmates.begin(), crewmates.end(), _crewmateAI);
    if (found != crewmates.end()) crewmates.erase(found);
    if (crewmates.empty()) GameUI::Instance().Screen<UIInteractableButtons>().Hide();
}
