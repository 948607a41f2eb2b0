/*
 * Keeps a pile of items in numbered slots, where an empty entry is a hole and the position stack
 * gives each slot its place. An arriving item gets the first hole as soon as it sets off, so items
 * in flight take up room. Removal takes the highest item, while one that is collected leaves a
 * hole, which the items above it may fall into after a delay. The sequences that move items here
 * run on across frames, so they check the item's Container to see whether it still belongs to the
 * pile.
 */
#include "Scripts/Game/Items/ItemStack.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(ItemStack)

namespace {

constexpr float LandedTime = 0.5f;    // before one that has just come can be taken
constexpr float FallDelay = 0.5f, FallAcceleration = 20;

Sequence LeaveSequence(Ref<ItemObject> itemObject, Ref<SceneObject> target, bool unspawns) {
    const bool wasPickable = itemObject->IsPickable();
    itemObject->SetIsPickable(false);
    co_await AnimationUtils::JumpTo(itemObject->sceneObject(), *target);
    unspawns ? itemObject->Unspawn() : itemObject->SetIsPickable(wasPickable);
}

}    // namespace

int ItemStack::Count() const {
    return int(std::count_if(_itemObjects.begin(), _itemObjects.end(), [](const auto& item) { return bool(item); }));
}

// Looks the slot up anew at each call, since falling changes it. An item that is not in the pile
// would get the place after the last slot, so FallSequence checks Container first.
Vector3 ItemStack::PlaceOf(const ItemObject& itemObject) const {
    const auto slot = std::find(_itemObjects.begin(), _itemObjects.end(), Ref<const ItemObject>(itemObject));
    return _positionStack.GetLocalPosition(int(slot - _itemObjects.begin()));
}

void ItemStack::Put(ItemObject& itemObject, std::size_t slot) {
    // Grows the list but does not shrink it: with 5 entries, slot 2 leaves 5 and slot 5 makes 6.
    _itemObjects.resize(std::max(_itemObjects.size(), slot + 1));
    _itemObjects[slot] = itemObject;
    itemObject.Container = *this;
}

// The saved record.

void ItemStack::LoadProfile(const GameProfile& profile) {
    // Saved slots beyond the present capacity are dropped.
    _itemObjects.resize(std::min(profile.Values.size(), std::size_t(_positionStack.Capacity())));
    for (std::size_t i = 0; i < _itemObjects.size(); ++i) {
        // A hole, saved as 0, wraps round to the largest number, so the one test below skips both
        // holes and numbers without a kind. A saved 2 becomes index 1.
        const std::size_t kind = std::size_t(profile.Values[i]) - 1;
        if (kind >= profile.ItemDataIDs.size()) continue;
        const auto item = GameResources::Instance().GetData<ItemData>(profile.ItemDataIDs[kind]);
        if (!item) continue;
        const Vector3 place = sceneObject().ToWorld(_positionStack.GetLocalPosition(int(i)));
        ItemObject& itemObject =
            GameResources::Instance().ItemObject()->Spawn(item, place, sceneObject().Rotation(), &sceneObject());
        itemObject.SetIsPickable(_itemsArePickable);
        Put(itemObject, i);
    }
}

void ItemStack::SaveProfile(GameProfile& profile) const {
    profile = {};
    auto& kinds = profile.ItemDataIDs;
    for (const Ref<ItemObject>& itemObject : _itemObjects) {
        if (!itemObject) {
            profile.Values.push_back(0);
            continue;
        }
        const std::string id = itemObject->Data()->Id();
        const auto known = std::find(kinds.begin(), kinds.end(), id);
        // Taken before the new kind is appended, which could invalidate the iterator. A new kind
        // finds the end, and so gets the number it is about to have. A pile of wood, hole, stone,
        // wood is saved as 1, 0, 2, 1 with the kinds wood and stone.
        profile.Values.push_back(std::int32_t(known - kinds.begin()) + 1);
        if (known == kinds.end()) kinds.push_back(id);
    }
}

// Items come and go.

SequenceHandle ItemStack::AddJumpTo(const SceneObject& source, const Ref<ItemData>& item) {
    // Tested before spawning, or a full pile would leave an item behind that nobody holds.
    if (SpaceLeft() < 1) return {};
    return AddJumpTo(GameResources::Instance().ItemObject()->Spawn(item, source.Position(), Math::Unturned));
}

SequenceHandle ItemStack::AddJumpTo(ItemObject& itemObject) {
    if (SpaceLeft() < 1) return {};
    // Without a hole this is the end, and Put appends. As there is space left, the slot stays
    // below the capacity either way.
    const auto hole = std::find_if(_itemObjects.begin(), _itemObjects.end(), [](const auto& item) { return !item; });
    Put(itemObject, std::size_t(hole - _itemObjects.begin()));
    // From here on its local position is measured in the pile's space, as PlaceOf and FallSequence
    // need it.
    itemObject.sceneObject().SetParent(&sceneObject());
    return ::Run(AddJumpToSequence(itemObject), this);
}

Sequence ItemStack::AddJumpToSequence(Ref<ItemObject> itemObject) {
    const bool wasPickable = itemObject->IsPickable();
    itemObject->SetIsPickable(false);
    co_await AnimationUtils::JumpTo(itemObject->sceneObject(), sceneObject(), PlaceOf(*itemObject));
    ::Run(FallSequence(itemObject), this);    // its slot may have changed meanwhile
    co_await Seconds(LandedTime);
    // During the wait it may have been removed, and then its flag is no longer this pile's to set.
    // An item that could be taken before stays so even in a pile whose items cannot.
    if (itemObject && itemObject->Container == this) itemObject->SetIsPickable(_itemsArePickable || wasPickable);
}

Ref<ItemObject> ItemStack::Remove() {
    while (!_itemObjects.empty() && !_itemObjects.back()) _itemObjects.pop_back();
    // Holes at the end have been dropped by now, so the last entry is an item.
    if (_itemObjects.empty()) return {};
    const Ref<ItemObject> top = _itemObjects.back();
    _itemObjects.pop_back();
    // Set directly, without NotifyItemObjectRemoved: nothing lies above the highest slot, so
    // nothing has to fall.
    top->Container = nullptr;
    StopAll(&top->sceneObject());    // it may still be on its way here
    top->sceneObject().SetParent(&Game::Instance().sceneObject());
    return top;
}

SequenceHandle ItemStack::RemoveJumpTo(SceneObject& target) {
    // Tested first because LeaveSequence uses the item at once, and Remove gives an empty one for
    // an empty pile. The sequence is not tied to this pile, which no longer holds the item.
    return IsEmpty() ? SequenceHandle() : ::Run(LeaveSequence(Remove(), target, false), nullptr);
}

SequenceHandle ItemStack::RemoveJumpToAndUnspawn(SceneObject& target) {
    return IsEmpty() ? SequenceHandle() : ::Run(LeaveSequence(Remove(), target, true), nullptr);
}

// Somebody has taken one.

void ItemStack::NotifyItemObjectRemoved(ItemObject& itemObject) {
    // Leaves a hole instead of erasing, which would shift the items after it into other columns.
    std::replace(_itemObjects.begin(), _itemObjects.end(), Ref(itemObject), Ref<ItemObject>());
    // While the check runs it is still waiting, since it looks at the columns in one go
    // afterwards. Items taken during the wait are therefore covered by it.
    if (_itemsCanFall && !_checkFall.IsRunning()) _checkFall.Start(CheckFallSequence(), this);
}

Sequence ItemStack::CheckFallSequence() {
    co_await Seconds(FallDelay);
    for (std::size_t column = 0; column < _positionStack.LayerCapacity(); ++column) CheckFallOnColumn(column);
}

// Closes the holes of one column and keeps the order of its items. With 4 slots to a layer, column
// 1 has the slots 1, 5, 9 and 13. If 5 is empty, the item in 9 moves to 5 and the one in 13 to 9.
// The slots change at once, and the items are seen falling there later.
void ItemStack::CheckFallOnColumn(std::size_t column) {
    std::size_t free = column;    // the lowest slot that may still be
    for (std::size_t slot = column; slot < _itemObjects.size(); slot += _positionStack.LayerCapacity()) {
        if (!_itemObjects[slot]) continue;
        if (slot != free) {
            std::swap(_itemObjects[slot], _itemObjects[free]);
            ::Run(FallSequence(_itemObjects[free]), this);
        }
        free += _positionStack.LayerCapacity();
    }
}

// Gathers speed frame by frame: with frames of 0.05 s it drops 0.05 in the first and 0.1 in the
// second. The end is asked for each time because the slot may move down again during the fall.
Sequence ItemStack::FallSequence(Ref<ItemObject> itemObject) {
    for (float speed = 0; itemObject && itemObject->Container == this; co_await NextFrame()) {
        speed += FallAcceleration * Time::Delta();
        const float end = PlaceOf(*itemObject).y;
        Vector3 place = itemObject->sceneObject().LocalPosition();
        place.y = std::max(place.y - speed * Time::Delta(), end);
        itemObject->sceneObject().SetLocalPosition(place);
        // The comparison is exact because std::max returns the end itself once it is reached.
        if (place.y == end) co_return;
    }
}
