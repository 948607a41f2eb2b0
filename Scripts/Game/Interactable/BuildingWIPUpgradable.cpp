#include "Scripts/Game/Interactable/BuildingWIPUpgradable.h"

#include "Scripts/Game/Interactable/BuildingInteractable.h"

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

void BuildingWIPUpgradable::SetUpgradeRank(const Ref<CardData>&, int rank) {
    const int shown = std::clamp(rank, 1, int(_upgradeRanks.size())) - 1;
    for (int i = 0; i < int(_upgradeRanks.size()); ++i) _upgradeRanks[std::size_t(i)]->SetActive(i == shown);
}
