#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// The way to the next island, once it has been loaded.
class ShipInteractable : public Component {
public:
    using GameProfile = ShipProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(Component)

private:
    Saved<GameProfile> _profile;
};
