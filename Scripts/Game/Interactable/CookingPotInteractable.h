#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"

/// The fire where the crew cooks and eats.
class CookingPotInteractable : public Component {
public:
    using GameProfile = CookingPotProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(Component)

private:
    std::shared_ptr<GameProfile> _profile;
};
