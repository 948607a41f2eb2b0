#pragma once
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/Items/DataCountTable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/Saved.h"

class Inventory;
class ItemObject;
class SceneObject;

/// A character that carries things.
class IInventoryProvider {
public:
    virtual Inventory& GetInventory() = 0;
    /// Where the things that it collects fly to.
    virtual SceneObject& CollectTransform() = 0;

protected:
    ~IInventoryProvider() = default;
};

/// The items that a character carries. They lie in a saved record; without one there is nothing to carry them in.
class Inventory {
public:
    explicit Inventory(IInventoryProvider& owner) : _owner(owner) {}
    Inventory(const Inventory&) = delete;
    virtual ~Inventory() = default;

    bool IsBound() const { return ItemsOrNull(); }
    /// Throws std::logic_error while no record is bound.
    const DataCountTable<ItemData>& Items() const { return Table(); }

    /// Returns how many of this very item were added: none of a bundle, which becomes what it stands for.
    virtual int AddItems(const Ref<ItemData>& item, int count);
    /// Returns `count`, whether there were as many or not; none for a count below 1.
    int RemoveItems(const Ref<ItemData>& item, int count);
    virtual void ClearItems() { Table().Clear(); }

    /// Lets it jump to the character. It counts when it lands.
    SequenceHandle AddItemObject(ItemObject& itemObject);

protected:
    virtual DataCountTable<ItemData>* ItemsOrNull() const = 0;
    virtual void OnItemsChanged(const Ref<ItemData>&, int) {}
    DataCountTable<ItemData>& Table() const;

private:
    Ref<IInventoryProvider> _owner;
};

/// What a crewmate carries from the trees and rocks to a storage. Nothing keeps it from carrying more than it should.
class CrewmateInventory : public Inventory {
public:
    static constexpr int MaxItemsCount = 25;

    using Inventory::Inventory;

    /// Null lets go of the record.
    void LoadProfile(std::shared_ptr<struct CrewmateProfile> profile) { _profile = std::move(profile); }

    int ItemsCountLeft() const { return MaxItemsCount - Items().TotalDataCount(); }
    bool IsEmpty() const { return Items().TotalDataCount() < 1; }
    bool IsFull() const { return ItemsCountLeft() < 1; }

protected:
    DataCountTable<ItemData>* ItemsOrNull() const override;

private:
    Saved<CrewmateProfile> _profile;
};
