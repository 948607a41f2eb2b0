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
