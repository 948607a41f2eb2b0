#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/Items/ItemObject.h"
#include "Scripts/Game/Items/PositionStack.h"

/// A pile of items of any kinds, which passing characters may take as they lie. Whoever owns it saves it.
class ItemStack : public Component, public IItemObjectContainer {
public:
    struct GameProfile : Record {
        std::vector<std::string> ItemDataIDs;    // each kind once
        std::vector<std::int32_t> Values;        // for each slot the number of its kind, from 1 on, or else 0
        FIELDS(Record, ItemDataIDs, Values)
    };

    bool IsEmpty() const { return Count() == 0; }
    // What is on its way here counts too.
    int Count() const;
    int SpaceLeft() const { return _positionStack.Capacity() - Count(); }

    /// Into an empty pile. What is not known any more leaves a hole.
    void LoadProfile(const GameProfile& profile);
    void SaveProfile(GameProfile& profile) const;

    // Items fly here, as far as there is room, and away, the uppermost first.
    // An empty handle if there is nothing to do.

    SequenceHandle AddJumpTo(const SceneObject& source, const Ref<ItemData>& item);
    SequenceHandle AddJumpTo(ItemObject& itemObject);
    SequenceHandle RemoveJumpTo(SceneObject& target);
    SequenceHandle RemoveJumpToAndUnspawn(SceneObject& target);
    /// Without a flight.
    Ref<ItemObject> Remove();

    void NotifyItemObjectRemoved(ItemObject& itemObject) override;

    FIELDS(Component, _positionStack, _itemsArePickable, _itemsCanFall)

private:
    void Put(ItemObject& itemObject, std::size_t slot);
    Vector3 PlaceOf(const ItemObject& itemObject) const;
    Sequence AddJumpToSequence(Ref<ItemObject> itemObject);
    Sequence CheckFallSequence();
    void CheckFallOnColumn(std::size_t column);
    Sequence FallSequence(Ref<ItemObject> itemObject);

    PositionStack _positionStack;
    bool _itemsArePickable = false;
    bool _itemsCanFall = false;    // when those below them have been taken

    std::vector<Ref<ItemObject>> _itemObjects;    // in their slots, up to the highest one used; empty ones are holes
    SequenceHandle _checkFall;
};
