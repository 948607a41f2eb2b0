#pragma once
#include "Engine/Scene/SceneObject.h"
#include "Engine/Time/Sequence.h"

class ItemData;

/// An item that flies from hand to hand. It is only to look at: what it stands for has been counted already.
struct ItemFlight {
    static constexpr float Height = 1.5f, Duration = 0.5f;

    Vector3 from;
    Quaternion rotation{1, 0, 0, 0};
    // Where it lands, in the space of what it flies to.
    Vector3 end{0};
    Quaternion endRotation{1, 0, 0, 0};
    float height = Height, duration = Duration;

    /// Over once the item has landed and is gone.
    SequenceHandle Start(const Ref<ItemData>& item, SceneObject& to) const;
};

/// An item that is thrown out of something, falls, and after a while flies to the player. It is only to look at, too.
struct ItemThrow {
    Vector3 from, velocity;
    float time;    // until it flies

    /// Over once it has reached the player, or has been put away with its island.
    SequenceHandle Start(const Ref<ItemData>& item) const;
};
