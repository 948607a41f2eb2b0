/*
 * Switches between the list of needed items and the build progress according to CanBuild, and
 * shows the lock while the card is missing.
 */
#include "Scripts/Game/UI/WorldSpace/UIBuilding.h"

#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"

COMPONENT(UIBuilding)

void UIBuilding::Refresh(const BuildingInteractable& building) {
    const bool canBuild = building.CanBuild(), isLocked = building.CardNotUnlocked();
    _uiItemsNeeded->SetEnabled(!canBuild);
    // The list's popup may stay enabled under the lock; only its item lines are hidden.
    _uiItemsNeeded->SetActiveItemsNeeded(!isLocked);
    _uiLock->SetActive(isLocked);
    _uiEtaProgress->SetEnabled(canBuild);
    _uiEtaProgress->SetPercent(building.BuildPercentage());
}
