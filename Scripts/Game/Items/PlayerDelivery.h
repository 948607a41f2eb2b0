#pragma once
#include "Engine/Core/Math.h"
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/Items/DataCount.h"

class ItemData;
class SceneObject;

/// Something in the world that wants items from the player. What it gets counts at once, and is seen a moment later.
class IDeliveryTarget {
public:
    using Items = std::vector<DataCount<ItemData>>;

    /// In the order in which they are brought.
    virtual const Items& ItemsNeeded() const = 0;
    /// Of the item at this place of the list.
    virtual int MissingCount(std::size_t index) const = 0;
    virtual void AddItems(std::size_t index, int count) = 0;
    /// In its own space; another one for each that flies there.
    virtual Vector3 LandingPlace() const = 0;
    /// So many of those that were added have arrived.
    virtual void OnItemsLanded(std::size_t index, int count) = 0;

protected:
    ~IDeliveryTarget() = default;
};

/// The player brings what is missing by standing still: item after item goes from its rucksack, ever faster.
class PlayerDelivery {
public:
    /// In each frame in which the player is there.
    void Update(IDeliveryTarget& target, SceneObject& place);
    /// What is in the air still lands.
    void Stop() { _delivering.Stop(); }

private:
    SequenceHandle _delivering;
};
