#pragma once
#include "Engine/Core/Event.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// What the shop in the hub offers: six things for gold, drawn anew every 8 hours, and a free chest as often. Its
/// screen sells them.
class Shop : public Component {
public:
    using GameProfile = ShopProfile;
    static constexpr int DailyShopItemCount = 6;
    static constexpr float FreeChestClaimIntervalHours = 8;
    static constexpr float DailyShopResetIntervalHours = 8;

    /// There are other offers, or the free chest has come back.
    Event<> Changed;

    /// Draws new offers if the saved ones cannot be sold any more.
    void LoadProfile(std::shared_ptr<GameProfile> profile);

    std::vector<DailyShopItem>& DailyShopItems() { return _profile->DailyShopItems; }

    bool IsFirstTimeOpen() const { return _profile->IsFirstTimeOpen; }
    void SetIsFirstTimeOpen(bool isFirstTime) { _profile->IsFirstTimeOpen = isFirstTime; }
    void OnFirstTimeOpen() { ResetDailyShop(); }

    bool FreeChestClaimed() const { return _profile->FreeChestClaimed; }
    void SetFreeChestClaimed(bool isClaimed);

    // In seconds; 0 or less once it is due.
    double GetTimeUntilFreeChestReset() const;
    double GetTimeUntilDailyShopReset() const;

    /// Brings back and draws anew what is due.
    void TryReset();

    FIELDS(Component, _dailyShopMaterialData)

private:
    void ResetDailyShop();
    DailyShopItem DrawItem() const;

    std::vector<Ref<ItemData>> _dailyShopMaterialData;

    Saved<GameProfile> _profile;
};
