#pragma once
#include "Engine/Scene/Component.h"

/// What comes and goes often enough to be used again: `coin->Spawn()` and later `Unspawn()`. See Pool.
class PoolableBehaviour : public Component {
public:
    /// A copy of this object, from the pool.
    PoolableBehaviour& Spawn();
    /// Gives it back. Does nothing once the pool has gone.
    void Unspawn();

    bool IsUnspawned() const { return _isUnspawned; }
    /// What it was copied from.
    const Ref<PoolableBehaviour>& Original() const { return _original; }
    bool IsOriginal() const { return !_original.IsSet(); }
    bool IsOriginalOf(const PoolableBehaviour& copy) const {
        return copy._original == Ref<const PoolableBehaviour>(this);
    }

    FIELDS(Component)
    OPERATIONS(Unspawn)

protected:
    /// It has its place, and starts to be used.
    virtual void OnSpawn();
    virtual void OnUnspawn();
    void OnDestroyed() override;

private:
    friend class Pool;
    bool _isUnspawned = false;
    Ref<PoolableBehaviour> _original;
};
