#pragma once
#include "Scripts/Game/Items/DataCount.h"
#include "Scripts/Game/Items/DataCountTable.h"

class ItemData;

/// What UIFactory shows.
class IUIFactoryTarget {
public:
    // What one recipe takes and gives.
    virtual const std::vector<DataCount<ItemData>>& CraftIn() const = 0;
    virtual const std::vector<DataCount<ItemData>>& CraftOut() const = 0;
    // What lies there.
    virtual const DataCountTable<ItemData>& ItemsIn() const = 0;
    virtual const DataCountTable<ItemData>& ItemsOut() const = 0;

    virtual bool OutFull() const = 0;
    /// Of what is in the making, from 0 to 1.
    virtual float Progress() const = 0;
    virtual bool CanMakeOneRecipe() const = 0;

protected:
    ~IUIFactoryTarget() = default;
};
