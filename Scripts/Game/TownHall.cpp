/*
 * Keeps one order in the profile, and beside it the gold it pays, which is summed again from the
 * configured items on loading. LoadProfile must come first. CompleteRequest takes the items and
 * pays, while TryReset replaces the order once its time is up; before the first delivery it
 * refuses.
 */
#include "Scripts/Game/TownHall.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Scripts/Game/Items/PlayerInventory.h"

COMPONENT(TownHall)

namespace {
constexpr int LineCount = 3;    // of an order, after the first
}

void TownHall::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    _goldReward = 0;
    if (Items().Count() == 0 && IsFirstTimeCompleted()) {    // the game no longer has what it asked for
        ResetItems();
    } else if (Items().Count() == 0) {
        for (const ItemInfo& info : _firstTimeItems) AddItem(info);
    } else {
        RecallReward();
    }
}

void TownHall::RecallReward() {
    for (const auto& line : Items()) {
        const auto known = std::find_if(_possibleItems.begin(), _possibleItems.end(),
                                        [&](const ItemInfo& info) { return info.Data == line.Data(); });
        if (known == _possibleItems.end()) {    // nobody asks for this any more
            // This clears the list that the loop is walking through and sums the reward itself, so
            // the method must return at once.
            ResetItems();
            return;
        }
        _goldReward += known->GoldReward;
    }
}

double TownHall::GetResetTimeLeft() const { return _profile->LastReset.SecondsUntil(ResetIntervalHours * 3600); }

void TownHall::CompleteRequest() {
    PlayerInventory& inventory = Belongings();
    for (const auto& line : Items()) inventory.RemoveItems(line.Data(), line.Count());
    inventory.AddGold(GoldReward());
    _profile->IsCompleted = true;
    if (!IsFirstTimeCompleted()) {
        _profile->IsFirstTimeCompleted = true;
        // Later orders keep the time that began when they were drawn, so delivering one does not
        // put off the next.
        _profile->LastReset.SaveNow();
    }
    OrderCompleted.Raise();
}

bool TownHall::TryReset() {
    if (!IsFirstTimeCompleted() || GetResetTimeLeft() > 0) return false;
    ResetItems();
    return true;
}

void TownHall::ResetItems() {
    _profile->Items.Clear();
    _profile->LastReset.SaveNow();
    _profile->IsCompleted = false;
    // AddItem adds to the reward line by line, so it has to start from 0.
    _goldReward = 0;
    // The draw works on a copy, so the configured list stays as it is.
    std::vector<ItemInfo> candidates = _possibleItems;
    for (const ItemInfo& info : ListExtender::GetRandom(candidates, LineCount)) AddItem(info);
}

void TownHall::AddItem(const ItemInfo& info) {
    _profile->Items.Add(info.Data, info.Count);
    _goldReward += info.GoldReward;
}
