#pragma once
#include "Engine/Scene/SceneObject.h"
#include "Engine/Time/Sequence.h"

class IInventoryProvider;
class ItemData;
class ItemObject;

/// An item that flies from hand to hand. It is only to look at: what it stands for has been counted already.
struct ItemFlight {
    static constexpr float Height = 1.5f, Duration = 0.5f, DeliveryDuration = 0.75f;
    // Where people hold and carry things, in their own space.
    static constexpr float HandHeight = 0.5f;
    static constexpr Vector3 Rucksack{0, 0.75f, -0.35f};

    Vector3 from;
    Quaternion rotation = Math::Unturned;
    // Where it lands, in the space of what it flies to.
    Vector3 end{0};
    Quaternion endRotation = Math::Unturned;
    float height = Height, duration = Duration;

    /// What the player hands over goes in a high arc.
    static ItemFlight FromPlayer(Vector3 end);

    /// Over once the item has landed and is gone.
    SequenceHandle Start(const Ref<ItemData>& item, SceneObject& to) const;
};

/// An item that is thrown out of something, falls, and after a while flies to somebody.
struct ItemThrow {
    Vector3 from, velocity;
    float time;    // until it flies

    /// It belongs to that character, and counts when it gets there. Over then, or when it is put away with its island.
    SequenceHandle Start(const Ref<ItemData>& item, IInventoryProvider& receiver) const;
    /// To the player, and only to look at, too.
    SequenceHandle Start(const Ref<ItemData>& item) const;

private:
    ItemObject& Throw(const Ref<ItemData>& item) const;
};
