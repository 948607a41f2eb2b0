#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// The fire where the crew cooks and eats.
class CookingPotInteractable : public Component {
public:
    using GameProfile = CookingPotProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(Component)

private:
    Saved<GameProfile> _profile;
};
