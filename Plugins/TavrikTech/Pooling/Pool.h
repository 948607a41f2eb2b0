#pragma once
#include <unordered_map>

#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

/// Keeps what is not needed now, and hands it out again instead of making a new one.
///
///     Coin& coin = Pool::Instance().Spawn(*_coinTemplate, position, rotation);
///     coin.Unspawn();
class Pool : public Singleton<Pool> {
public:
    /// Stays where it was parked, or at the original's place when new.
    template <class T>
    T& Spawn(T& original) {
        return static_cast<T&>(Take(original, {}));
    }
    template <class T>
    T& Spawn(T& original, SceneObject* parent, bool worldPositionStays) {
        return static_cast<T&>(Take(original, {true, parent, worldPositionStays}));
    }
    template <class T>
    T& Spawn(T& original, Vector3 position, const Quaternion& rotation, SceneObject* parent = nullptr,
             bool worldPositionStays = true) {
        const Pose pose{position, rotation};
        return static_cast<T&>(Take(original, {true, parent, worldPositionStays, &pose}));
    }
    /// Giving back twice is harmless. An original is put away for good.
    void Unspawn(PoolableBehaviour& instance);

    /// Makes copies in advance, up to `maxCumulation` free ones unless that is below 1. `forceActivate` lets each live
    /// for a moment, so that it is created now and not when first used.
    void Preload(PoolableBehaviour& original, int count, bool forceActivate, int maxCumulation = -1);
    bool IsPreloading() const { return _isPreloading; }

    /// Calls it for the original and for all of its copies, those in use and the free ones.
    template <class T, class Action>
    void ApplyUpdate(T& original, Action updateAction) {
        updateAction(original);
        for (PoolableBehaviour* copy : CopiesOf(original)) updateAction(static_cast<T&>(*copy));
    }
    void DestroyAllCopies(PoolableBehaviour& original);
    void DestroyAllCopies();
    /// Also the free copies of whatever original has gone.
    void DestroyAllUnspawnedOriginals();

    FIELDS(Singleton<Pool>)

private:
    friend class PoolableBehaviour;
    struct Pose {
        Vector3 position;
        Quaternion rotation;
    };
    struct Place {
        bool isGiven = false;
        SceneObject* parent = nullptr;
        bool worldPositionStays = true;
        const Pose* pose = nullptr;
    };
    struct Entry {
        std::vector<Ref<PoolableBehaviour>> Copies, PooledItems;
    };

    PoolableBehaviour& Take(PoolableBehaviour& original, const Place& place);
    static PoolableBehaviour* FreeCopy(Entry& entry);
    std::vector<PoolableBehaviour*> CopiesOf(PoolableBehaviour& original) const;
    void NotifyItemDestroyed(PoolableBehaviour& poolItem);

    std::unordered_map<Ref<PoolableBehaviour>, Entry> _table;
    std::vector<Ref<SceneObject>> _unspawnedOriginals;
    bool _isPreloading = false;
};
