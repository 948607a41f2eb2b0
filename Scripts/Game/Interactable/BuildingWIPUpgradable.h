#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Interactable/IUpgradable.h"

/// Below a building site that wants a card: looks different at each rank of it.
class BuildingWIPUpgradable : public Component, public IUpgradable {
public:
    const std::vector<Ref<CardData>>& CardsData() const override;
    void SetUpgradeRank(const Ref<CardData>& card, int rank) override;

    FIELDS(Component, _upgradeRanks)

private:
    std::vector<Ref<SceneObject>> _upgradeRanks;    // for rank 1 and without the card, for rank 2, and so on

    mutable std::vector<Ref<CardData>> _wipCardsData;    // the site's
};
