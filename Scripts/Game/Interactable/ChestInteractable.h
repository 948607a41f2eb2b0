#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/Saved.h"

/// A chest that can be opened once.
class ChestInteractable : public TGuidComponent {
public:
    using GameProfile = ChestProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    bool AlreadyOpen() const { return _profile->AlreadyOpen; }
    /// Is it still showing what was in it?
    bool IsOpening() const { return _openCoroutine.IsRunning(); }

    FIELDS(TGuidComponent)

private:
    Saved<GameProfile> _profile;
    SequenceHandle _openCoroutine;
};
