#pragma once
#include <vector>

#include "Engine/Core/Object.h"

class CardData;

/// A piece of an island that grows with the rank of a card.
class IUpgradable {
public:
    virtual const std::vector<Ref<CardData>>& CardsData() const = 0;
    /// 0 for a card that the player doesn't own.
    virtual void SetUpgradeRank(const Ref<CardData>& card, int rank) = 0;

protected:
    ~IUpgradable() = default;
};
