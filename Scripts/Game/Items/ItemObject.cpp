/*
 * Carries a pooled item through its time in the world: it is spawned from a model, may fall until
 * it lies still, is picked up or flies to somebody, and is unspawned for later use. An item on its
 * way to a receiver is noted both in itself and in a list for each world. Handing over clears both
 * and adds one to the receiver's inventory, be it on unspawning or earlier for the whole list, so
 * it counts once.
 */
#include "Scripts/Game/Items/ItemObject.h"

#include "Engine/Audio/AudioSource.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Core/Random.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Plugins/TavrikTech/Utils/TriggerListeners.h"
#include "Scripts/Game/Items/Inventory.h"
#include "Scripts/Game/Utils/Melody.h"

COMPONENT(ItemObject)

namespace {

constexpr float AutoDisablePhysicInertDuration = 0.1f, SqrInertSpeed = 0.1f;

PerWorld<std::vector<Ref<ItemObject>>> givenAway;

/// The items that have landed in quick succession.
struct Landings {
    int count = 0;
    // Makes the first gap infinite, so the first landing begins a new run of notes.
    double last = -Math::Infinity;
};
PerWorld<Landings> landings;

// Compares squares to spare the root: the limit of 0.1 is a speed of about 0.32. It serves for
// moving and for turning.
bool IsInert(Vector3 speed) { return glm::dot(speed, speed) < SqrInertSpeed; }

}    // namespace

ItemObject& ItemObject::Spawn(const Ref<ItemData>& item, Vector3 position, const Quaternion& rotation,
                              SceneObject* parent) {
    // The cast is not checked at run time: the model must belong to an ItemObject.
    ItemObject& spawned = static_cast<ItemObject&>(PoolableObject::Spawn(item->Model(), position, rotation, parent));
    spawned._data = item;
    return spawned;
}

void ItemObject::GiveTo(IInventoryProvider& receiver) {
    _receiver = receiver;
    givenAway->emplace_back(*this);
}

void ItemObject::HandAllOver() {
    // The list is emptied first because HandOver erases from it, which would upset a loop over the
    // list itself.
    for (const auto& item : std::exchange(*givenAway, {})) {
        if (item) item->HandOver();
    }
}

void ItemObject::HandOver() {
    std::erase(*givenAway, Ref(*this));
    // Cleared before the item is added, so a second call finds no receiver. An item counted early
    // by HandAllOver flies on and adds nothing when it is unspawned.
    const Ref<IInventoryProvider> receiver = std::exchange(_receiver, {});
    // The character may have gone, or lost its record.
    if (receiver && receiver->GetInventory().IsBound()) receiver->GetInventory().AddItems(_data, 1);
}

SequenceHandle ItemObject::FlyTo(SceneObject& place) { return ::Run(FlyToSequence(place), this); }

Sequence ItemObject::FlyToSequence(Ref<SceneObject> place) {
    co_await AnimationUtils::JumpTo(sceneObject(), *place, Vector3(0), Random::Rotation());
    Land();
}

void ItemObject::Land() {
    if (IsUnspawned()) return;    // put away on the way
    PlayLanding();
    Unspawn();
}

/// A heap of items is heard as a run of notes, three steps up and two back, and not as a rattle.
void ItemObject::PlayLanding() {
    constexpr double ShortestGap = 0.05, LongestGap = 0.4;
    if (Get<AudioSource>()->VolumeHere() <= 0) return;
    const double gap = Time::Now() - landings->last;
    // A skipped landing leaves the record as it is, so the gap runs from the last note heard. With
    // landings at 0, 0.03 and 0.06 s the second is silent and the third sounds.
    if (gap < ShortestGap) return;
    const int count = gap > LongestGap ? Random::Range(0, 3) : landings->count + 1;
    *landings = {count, Time::Now()};
    // Counts 0 to 8 give the steps 0, 1, 2, 1, 2, 3, 2, 3, 4.
    Get<AudioSourcePlus>()->PlayRandomized(1, Melody::Pitch(count / 3 + count % 3));
}

void ItemObject::OnCreated() {
    _rigidbody = GetInChildren<RigidBody>();
    _pickableTrigger->Add<EventTriggerListener>().Enter.Add(this, &ItemObject::OnPickableTriggerEnter);
    UpdateRigidbody();
}

void ItemObject::SetIsPickable(bool isPickable) {
    _pickableTrigger->SetActive(isPickable);
    UpdateRigidbody();
}

void ItemObject::SetUsePhysic(bool usePhysic) {
    if (usePhysic == _usePhysic) return;
    _usePhysic = usePhysic;
    _firstTimeInert = Math::Infinity;
    UpdateRigidbody();
}

void ItemObject::UpdateRigidbody() {
    _rigidbody->SetIsKinematic(!_usePhysic);
    // An item that lies still but can be taken is kinematic and yet detects collisions; in flight,
    // with both flags off, it does not.
    _rigidbody->SetDetectCollisions(_usePhysic || IsPickable());
}

void ItemObject::Tick() {
    if (!_usePhysic) return;
    if (!IsInert(_rigidbody->Velocity()) || !IsInert(_rigidbody->AngularVelocity())) {
        _firstTimeInert = Math::Infinity;
        return;
    }
    // Infinity stands for moving, and the minimum keeps the first moment of rest. If it lies still
    // from 5 s on, physics ends at the first tick at least 0.1 s later; a push in between starts
    // the wait anew.
    _firstTimeInert = std::min(_firstTimeInert, Time::Now());
    if (Time::Now() - _firstTimeInert >= AutoDisablePhysicInertDuration) SetUsePhysic(false);
}

void ItemObject::LeaveContainer() {
    // Container is emptied before the call, so that being switched off later does not report the
    // item twice.
    if (const auto container = std::exchange(Container, {})) container->NotifyItemObjectRemoved(*this);
}

// The receiver gets its item first; then the flags and the rotation go back to a resting state for
// the next use from the pool.
void ItemObject::OnUnspawn() {
    HandOver();
    PoolableObject::OnUnspawn();
    SetIsPickable(false);
    SetUsePhysic(false);
    sceneObject().SetLocalRotation(Math::Unturned);
}

void ItemObject::OnPickableTriggerEnter(Collider& other) {
    const auto provider = other.Get<IInventoryProvider>();
    if (!provider || !provider->GetInventory().IsBound()) return;
    // It must be closed to others and out of its container before it jumps: a second character
    // could take it too, and a pile would go on moving it.
    SetIsPickable(false);
    SetUsePhysic(false);
    LeaveContainer();
    provider->GetInventory().AddItemObject(*this);
}
