/*
 * Takes the card of the building site found among its parents, keeps it for later calls, and shows
 * the look for its rank; without a site it destroys its own object.
 */
#include "Scripts/Game/Interactable/BuildingWIPUpgradable.h"

#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/Looks.h"

COMPONENT(BuildingWIPUpgradable)

const std::vector<Ref<CardData>>& BuildingWIPUpgradable::CardsData() const {
    if (!_wipCardsData.empty()) return _wipCardsData;
    if (const auto site = GetInParents<BuildingInteractable>(true)) {
        _wipCardsData = {site->WipCardData()};
    } else {
        Destroy(sceneObject());
    }
    return _wipCardsData;
}

void BuildingWIPUpgradable::SetUpgradeRank(const Ref<CardData>&, int rank) { Looks::ShowRank(_upgradeRanks, rank); }
