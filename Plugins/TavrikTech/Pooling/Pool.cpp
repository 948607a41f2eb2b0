/*
 * Parks copies of an original for later use instead of destroying them. Take brings a parked copy
 * back or makes a new one, Unspawn parks it, and Preload makes parked ones in advance. For each
 * original the table holds Copies, with those in use and those parked, and PooledItems, with just
 * the parked ones. _isUnspawned marks the parked ones, and the lists must be kept in step with it.
 */
#include "Plugins/TavrikTech/Pooling/Pool.h"

#include <algorithm>

COMPONENT(Pool)

namespace {

void DestroyObjects(const std::vector<Ref<PoolableBehaviour>>& items) {
    for (const auto& item : items) {
        if (item) Destroy(item->sceneObject());
    }
}

}    // namespace

PoolableBehaviour& Pool::Take(PoolableBehaviour& original, const Place& place) {
    Entry& entry = _table[original];
    PoolableBehaviour* copy = FreeCopy(entry);
    if (copy) {
        SceneObject& object = copy->sceneObject();
        if (place.isGiven) object.SetParent(place.parent, place.worldPositionStays);
        // Parked under the pool it kept its size in the world, and that would shrink it at each use.
        if (!place.worldPositionStays) object.SetLocalScale(original.sceneObject().LocalScale());
        if (place.pose) object.SetPlace(place.pose->position, place.pose->rotation);
        std::erase(entry.PooledItems, Ref<PoolableBehaviour>(copy));    // not before it has found its place
    } else {
        copy = place.pose ? &Instantiate(original, place.pose->position, place.pose->rotation, place.parent)
                          : &Instantiate(original, place.parent);
        // Unspawn tells copies from originals by this link and finds the entry through it.
        copy->_original = original;
        entry.Copies.push_back(copy);
    }
    copy->OnSpawn();
    copy->_isUnspawned = false;
    return *copy;
}

PoolableBehaviour* Pool::FreeCopy(Entry& entry) {
    while (!entry.PooledItems.empty()) {
        const Ref<PoolableBehaviour> copy = entry.PooledItems.back();
        // Stays in the list for now; Take removes it.
        if (copy) return copy.Get();
        entry.PooledItems.pop_back();
        std::erase(entry.Copies, copy);    // somebody destroyed it while it was parked
    }
    return nullptr;
}

void Pool::Unspawn(PoolableBehaviour& instance) {
    if (!instance._original) {    // an original, or one whose original has gone
        instance.OnUnspawn();
        // Originals are not reused. They wait here for DestroyAllUnspawnedOriginals.
        _unspawnedOriginals.push_back(instance.sceneObject());
    } else if (!instance._isUnspawned) {
        // Set before OnUnspawn, so that another call from in there does not park the copy twice.
        instance._isUnspawned = true;
        instance.OnUnspawn();
        // Relies on the entry that Take or Preload has made. The copy is in Copies already, so
        // just the parked list grows.
        _table.at(instance._original).PooledItems.push_back(instance);
    }
}

void Pool::Preload(PoolableBehaviour& original, int count, bool forceActivate, int maxCumulation) {
    Entry& entry = _table[original];
    // With a limit of 10 and 7 parked, a count of 5 becomes 3. If more than the limit are parked,
    // the count is negative and the loop does nothing. A limit below 1 means none.
    if (maxCumulation >= 1) count = std::min(count, maxCumulation - int(entry.PooledItems.size()));
    const SceneObject& model = original.sceneObject();
    // The old value is put back at the end, so a Preload inside another does not clear the flag
    // too early.
    const bool wasPreloading = std::exchange(_isPreloading, true);
    for (; count > 0; --count) {
        PoolableBehaviour& copy = Instantiate(original, model.Position(), model.Rotation(), &sceneObject());
        copy._original = original;
        copy._isUnspawned = true;
        if (forceActivate) copy.OnSpawn();
        copy.OnUnspawn();
        entry.Copies.push_back(copy);
        entry.PooledItems.push_back(copy);
    }
    _isPreloading = wasPreloading;
}

std::vector<PoolableBehaviour*> Pool::CopiesOf(PoolableBehaviour& original) const {
    std::vector<PoolableBehaviour*> copies;
    // Uses find, so that asking about an unknown original makes no entry.
    if (const auto found = _table.find(original); found != _table.end()) {
        for (const auto& copy : found->second.Copies) {
            if (copy) copies.push_back(copy.Get());
        }
    }
    return copies;
}

void Pool::DestroyAllCopies(PoolableBehaviour& original) {
    const auto found = _table.find(original);
    if (found == _table.end()) return;
    // This includes the copies that are in use.
    DestroyObjects(found->second.Copies);
    _table.erase(found);
}

void Pool::DestroyAllCopies() {
    for (const auto& [original, entry] : _table) DestroyObjects(entry.Copies);
    _table.clear();
}

void Pool::DestroyAllUnspawnedOriginals() {
    // The list is emptied before the walk, so originals unspawned meanwhile go into a new one.
    // They are destroyed at once because the step below looks for keys that have become empty.
    for (const auto& original : std::exchange(_unspawnedOriginals, {})) DestroyNow(original);
    std::erase_if(_table, [](const auto& each) {
        if (each.first) return false;
        // Copies in use live on. Having lost their original, they are treated like originals at
        // their next Unspawn.
        DestroyObjects(each.second.PooledItems);
        return true;
    });
}

void Pool::NotifyItemDestroyed(PoolableBehaviour& poolItem) {
    // Parked copies stay in both lists until FreeCopy comes across them and drops them.
    if (poolItem._isUnspawned) return;
    const auto found = _table.find(poolItem._original);
    if (found != _table.end()) std::erase(found->second.Copies, Ref<PoolableBehaviour>(poolItem));
}
