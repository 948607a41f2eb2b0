/*
 * Works directly on the saved record that LoadProfile hands in: the town hall gets its own part of
 * it, and the getters and the setter go through to the rest.
 */
#include "Scripts/Game/HUB.h"

#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/TownHall.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(HUB)

void HUB::LoadProfile(std::shared_ptr<GameProfile> profile) {
    _profile = std::move(profile);
    _townHall->LoadProfile(_profile->TownHall);
    _townHall->OrderCompleted.Add(this, [] { Analytics::Instance().TownHallOrderCompleted(); });
}

bool HUB::IsUnlocked() const { return _profile->IsUnlocked; }
void HUB::SetIsUnlocked(bool isUnlocked) { _profile->IsUnlocked = isUnlocked; }
const std::shared_ptr<::WarehouseProfile>& HUB::WarehouseProfile() const { return _profile->Warehouse; }
