#pragma once
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/PanelInteractable.h"
#include "Scripts/Game/Items/DataCount.h"

class UIWarehousePopup;

/// Where the goods of all islands arrive, an hour's worth each hour, also while nobody is at home. The workshops of the
/// harbour make something of them on the way.
class WarehouseInteractable : public PanelInteractable {
public:
    using GameProfile = WarehouseProfile;
    using Productions = DataCounts::List<ItemData>;

    /// So many of an item the player has when nothing more of it arrives.
    static constexpr int MaxCount = 10000;

    /// What arrives each hour: first what the islands send, then what the workshops make of it.
    Productions GetProductions() const;
    int GetItemCount(const Ref<ItemData>& item) const;
    /// In seconds.
    double GetNextArrivalTimeLeft() const;

    FIELDS(PanelInteractable, _popup)

protected:
    void Tick() override;

private:
    void Open() override;
    /// So many hours' worth. The next hour begins now.
    void Collect(int multiplier);
    void Add(const Ref<ItemData>& item, std::int64_t count);

    Ref<UIWarehousePopup> _popup;
};
