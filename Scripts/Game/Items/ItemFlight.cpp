/*
 * Sends items through the air, either straight to a place or thrown first and then drawn to a
 * character. Each start spawns an item that cannot be picked up and runs a sequence on that item's
 * own scene object. A flight ends in Land, which unspawns the item. Whether it adds to an
 * inventory depends on GiveTo having been called before the sequence starts.
 */
#include "Scripts/Game/Items/ItemFlight.h"

#include "Engine/Core/Random.h"
#include "Engine/Physics/RigidBody.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/ItemObject.h"

namespace {

Sequence FlySequence(Ref<ItemObject> item, Ref<SceneObject> to, ItemFlight flight) {
    co_await AnimationUtils::JumpTo(item->sceneObject(), *to, flight.end, flight.endRotation, {}, flight.height,
                                    flight.duration);
    // The item may be gone by the time the jump ends, so it is tested again.
    if (item) item->Land();
}

Sequence ThrowSequence(Ref<ItemObject> item, Ref<IInventoryProvider> receiver, float time) {
    co_await Seconds(time);
    // Physics ends before the flight begins; otherwise the body would go on falling while the jump
    // moves it.
    item->SetUsePhysic(false);
    if (receiver) {
        co_await item->FlyTo(receiver->CollectTransform());
    } else {
        item->Unspawn();    // nobody is there any more
    }
}

ItemObject& Spawn(const Ref<ItemData>& item, Vector3 place, const Quaternion& rotation) {
    ItemObject& object =
        GameResources::Instance().ItemObject()->Spawn(item, place, rotation, &Game::Instance().sceneObject());
    // A pickable item would be collected by a character whose collider it meets on the way,
    // through OnPickableTriggerEnter.
    object.SetIsPickable(false);
    return object;
}

}    // namespace

ItemFlight ItemFlight::FromPlayer(Vector3 end) {
    const Vector3 body = Game::Instance().Player()->Character()->sceneObject().Position();
    return {.from = Vector3Extender::Y(body, HandHeight),
            .end = end,
            .endRotation = Random::Rotation(),
            .height = 3,
            .duration = DeliveryDuration};
}

SequenceHandle ItemFlight::Start(const Ref<ItemData>& item, SceneObject& to) const {
    ItemObject& object = Spawn(item, from, rotation);
    return Run(FlySequence(object, to, *this), &object.sceneObject());
}

SequenceHandle ItemThrow::Start(const Ref<ItemData>& item, IInventoryProvider& receiver) const {
    ItemObject& object = Throw(item);
    // Given away before the flight, so that HandAllOver finds it even while it is still falling.
    object.GiveTo(receiver);
    return Run(ThrowSequence(object, receiver, time), &object.sceneObject());
}

SequenceHandle ItemThrow::Start(const Ref<ItemData>& item) const {
    ItemObject& object = Throw(item);
    // Without GiveTo the item has no receiver, and HandOver adds nothing when it is unspawned.
    return Run(ThrowSequence(object, *Game::Instance().Player(), time), &object.sceneObject());
}

ItemObject& ItemThrow::Throw(const Ref<ItemData>& item) const {
    ItemObject& object = Spawn(item, from, Random::Rotation());
    // This ends the kinematic state, so the velocity goes to a body that physics moves.
    object.SetUsePhysic(true);
    object.Rigidbody()->AddVelocity(velocity);
    return object;
}
