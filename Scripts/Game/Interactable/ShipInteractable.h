#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"

/// The way to the next island, once it has been loaded.
class ShipInteractable : public Component {
public:
    using GameProfile = ShipProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(Component)

private:
    std::shared_ptr<GameProfile> _profile;
};
