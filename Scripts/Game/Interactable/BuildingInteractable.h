#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// Something to be built, step by step.
class BuildingInteractable : public TGuidComponent {
public:
    using GameProfile = BuildingProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    FIELDS(TGuidComponent)

private:
    Saved<GameProfile> _profile;
};
