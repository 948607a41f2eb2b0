#pragma once
#include "Engine/Core/Event.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// Asks the player for a few items and pays for them. The first order stays until it is delivered; after that there is
/// a new one every 4 hours, delivered or not.
class TownHall : public Component {
public:
    using GameProfile = TownHallProfile;
    static constexpr int ResetIntervalHours = 4;

    struct ItemInfo {
        int Count = 0;
        Ref<ItemData> Data;
        int GoldReward = 0;
        FIELDS(Record, Count, Data, GoldReward)
    };

    Event<> OrderCompleted;

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    const DataCountTable<ItemData>& Items() const { return _profile->Items; }
    int GoldReward() const { return _goldReward; }
    bool IsCompleted() const { return _profile->IsCompleted; }
    bool IsFirstTimeCompleted() const { return _profile->IsFirstTimeCompleted; }
    /// In seconds; 0 or less once it is due.
    double GetResetTimeLeft() const;

    /// Takes the items and pays. The screen has made sure that the player has them.
    void CompleteRequest();
    /// Draws a new order if it is due; true if it did.
    bool TryReset();

    FIELDS(Component, _firstTimeItems, _possibleItems)

private:
    /// It is not saved. An order for what nobody asks for any more gives way to a new one.
    void RecallReward();
    void ResetItems();
    void AddItem(const ItemInfo& info);

    std::vector<ItemInfo> _firstTimeItems;
    std::vector<ItemInfo> _possibleItems;    // each item once

    Saved<GameProfile> _profile;
    int _goldReward = 0;
};
