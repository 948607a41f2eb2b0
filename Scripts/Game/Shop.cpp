/*
 * Keeps a saved set of offers and a free chest, each timed from its own saved moment. LoadProfile
 * must come first, since the other methods work on the profile it stores. TryReset compares both
 * timers and renews what is due, but only when somebody calls it. New offers are written straight
 * into the profile before Changed is raised, so listeners find the finished set.
 */
#include "Scripts/Game/Shop.h"

#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Utils/RandomUtils.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/PlayerInventory.h"

COMPONENT(Shop)

namespace {

constexpr double Hour = 3600;
constexpr float CardChance = 0.5f;        // the others are materials
constexpr float CrewmateChance = 0.3f;    // among the cards; the others are any that the player has

struct MaterialOffer {
    int minCount, maxCount;
    float minPrice, maxPrice;    // of one
};
constexpr MaterialOffer RawMaterialOffer{500, 1500, 0.05f, 0.125f};
constexpr MaterialOffer OtherOffer{250, 750, 0.125f, 0.225f};

Ref<CardData> DrawCard() {
    // With no crewmate available, the draw falls through to the player's own cards.
    if (Random::Value() < CrewmateChance) {
        const auto crewmates = TheCrew().GetCrewmatesAvailableForGatcha();
        if (!crewmates.empty()) return ListExtender::GetRandom(crewmates)->Card();
    }
    return Belongings().PickRandomCard();
}

}    // namespace

// Either a card or a material is enough, as DrawItem fills in just one of them.
bool DailyShopItem::CheckIntegrity() const { return (CardData.Data() || ItemData.Data()) && Count > 0 && Cost > 0; }

void Shop::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    const auto& items = _profile->DailyShopItems;
    // One bad offer discards the whole set and restarts its timer. An empty list fails the size
    // test and goes the same way.
    if (items.size() == DailyShopItemCount && std::ranges::all_of(items, &DailyShopItem::CheckIntegrity)) {
        Changed.Raise();
    } else {
        ResetDailyShop();
    }
}

void Shop::SetFreeChestClaimed(bool isClaimed) {
    _profile->FreeChestClaimed = isClaimed;
    // The interval runs from the claim, so bringing the chest back leaves the saved moment alone.
    if (isClaimed) _profile->LastFreeChestClaim.SaveNow();
}

double Shop::GetTimeUntilFreeChestReset() const {
    return _profile->LastFreeChestClaim.SecondsUntil(FreeChestClaimIntervalHours * Hour);
}
double Shop::GetTimeUntilDailyShopReset() const {
    return _profile->LastDailyShopReset.SecondsUntil(DailyShopResetIntervalHours * Hour);
}

void Shop::TryReset() {
    // Without the test of the flag, an unclaimed chest with an old claim would raise Changed at
    // every call.
    if (FreeChestClaimed() && GetTimeUntilFreeChestReset() <= 0) {
        SetFreeChestClaimed(false);
        Changed.Raise();
    }
    if (GetTimeUntilDailyShopReset() <= 0) ResetDailyShop();
}

void Shop::ResetDailyShop() {
    _profile->LastDailyShopReset.SaveNow();
    _profile->DailyShopItems.clear();
    // The draws are independent, so the same thing can be offered twice.
    for (int i = 0; i < DailyShopItemCount; ++i) _profile->DailyShopItems.push_back(DrawItem());
    Changed.Raise();
}

DailyShopItem Shop::DrawItem() const {
    DailyShopItem offer;
    if (Random::Value() < CardChance) {
        // If there is no card to be had, the draw goes on to a material.
        if (const Ref<CardData> card = DrawCard()) {
            offer.CardData = card;
            offer.Count = 1;
            offer.Cost = RandomUtils::RoundedRange(100, 300, 10);
            return offer;
        }
    }
    const Ref<ItemData>& item = ListExtender::GetRandom(_dailyShopMaterialData);
    const MaterialOffer& range = item->Type() == ItemType::RawMaterial ? RawMaterialOffer : OtherOffer;
    offer.ItemData = item;
    offer.Count = RandomUtils::RoundedRange(range.minCount, range.maxCount, 50);
    // 1000 raw pieces at 0.1 cost 100 gold. The cheapest offer, 500 at 0.05, still costs 25, so
    // rounding to 5 cannot bring the cost down to the 0 that CheckIntegrity refuses.
    const float price = Random::Range(range.minPrice, range.maxPrice) * float(offer.Count);
    offer.Cost = Int32Extender::RoundToNearest(Numbers::ToInt(price), 5);
    return offer;
}
