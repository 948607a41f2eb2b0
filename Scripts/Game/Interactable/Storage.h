#pragma once
#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Items/Saved.h"

/// Keeps items of some types, so many of each.
class Storage : public TGuidComponent, public ICrewmateAccessible {
public:
    using GameProfile = StorageProfile;

    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }

    const DataCountTable<ItemData>& Items() const { return _profile->Items; }
    bool AcceptedItemsContains(const Ref<ItemData>& item) const;
    bool IsFull(const Ref<ItemData>& item) const { return Items().GetDataCount(item) >= _maxResourcesCount; }
    /// As many as there is room for. False if there was none.
    bool AddItem(const Ref<ItemData>& item, int count);

    FIELDS(TGuidComponent, _maxResourcesCount, _acceptedItems)

private:
    int _maxResourcesCount = 10;    // of each type
    std::vector<Ref<ItemData>> _acceptedItems;

    Saved<GameProfile> _profile;
};
