#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// A workshop: it makes items of others.
class Factory : public TGuidComponent {
public:
    using GameProfile = FactoryProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(TGuidComponent)

private:
    Saved<GameProfile> _profile;
};
