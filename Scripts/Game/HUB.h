/*
 * Declares the component that ties the town hall to the hub's saved record, so that callers reach
 * the unlock state and the warehouse without holding the record themselves.
 */
#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Items/Saved.h"

class TownHall;
struct HUBProfile;
struct WarehouseProfile;

/// What the home harbour remembers, wherever the player is.
class HUB : public Component {
public:
    using GameProfile = HUBProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile);

    bool IsUnlocked() const;
    void SetIsUnlocked(bool isUnlocked);
    const Ref<::TownHall>& TownHall() const { return _townHall; }
    const std::shared_ptr<::WarehouseProfile>& WarehouseProfile() const;

    FIELDS(Component, _townHall)

private:
    Ref<::TownHall> _townHall;
    Saved<GameProfile> _profile;
};
