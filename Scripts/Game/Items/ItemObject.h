#pragma once
#include "Engine/Time/Sequence.h"
#include "Scripts/Game/Items/PoolableObject.h"

class IInventoryProvider;
class ItemData;
class ItemObject;
class RigidBody;

/// Where items lie until somebody takes them.
class IItemObjectContainer {
public:
    /// It has gone by itself: collected, or switched off.
    virtual void NotifyItemObjectRemoved(ItemObject& itemObject) = 0;

protected:
    ~IItemObjectContainer() = default;
};

/// An item in the world: thrown, falling, lying there, or on its way to somebody. GameResources has the template; call
/// Spawn on it.
class ItemObject : public PoolableObject {
public:
    ItemObject& Spawn(const Ref<ItemData>& item, Vector3 position, const Quaternion& rotation,
                      SceneObject* parent = nullptr);

    /// It is on its way to that character, and counts when it gets there; earlier if the game is saved or the island
    /// left meanwhile.
    void GiveTo(IInventoryProvider& receiver);
    /// What is on its way to anybody counts now.
    static void HandAllOver();
    /// Jumps there, and lands.
    SequenceHandle FlyTo(SceneObject& place);
    /// It has reached somebody: one hears that, and it is gone.
    void Land();

    Ref<IItemObjectContainer> Container;    // that holds it; may be empty

    const Ref<ItemData>& Data() const { return _data; }
    const Ref<RigidBody>& Rigidbody() const { return _rigidbody; }

    /// Can a passing character take it?
    bool IsPickable() const { return _pickableTrigger->IsActiveSelf(); }
    void SetIsPickable(bool isPickable);
    /// Does it fall and roll? That ends by itself once it lies still.
    bool UsePhysic() const { return _usePhysic; }
    void SetUsePhysic(bool usePhysic);

    FIELDS(PoolableObject, _pickableTrigger)

protected:
    void OnCreated() override;
    void Tick() override;
    void OnDeactivated() override { LeaveContainer(); }
    void OnUnspawn() override;

private:
    void PlayLanding();
    void LeaveContainer();
    void HandOver();
    Sequence FlyToSequence(Ref<SceneObject> place);
    void UpdateRigidbody();
    void OnPickableTriggerEnter(Collider& other);

    Ref<SceneObject> _pickableTrigger;

    Ref<ItemData> _data;
    Ref<IInventoryProvider> _receiver;    // empty once it counts
    Ref<RigidBody> _rigidbody;
    bool _usePhysic = false;
    double _firstTimeInert = Math::Infinity;
};
