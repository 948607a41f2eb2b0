/*
 * Calls one plain event by index and holds the range check for all indexed calls; a bad index is
 * logged with the object's path and nothing is called.
 */
#include "Plugins/TavrikTech/Animations/AnimationEventUtils.h"

#include "Engine/Core/Log.h"

COMPONENT(AnimationEventUtils)

void AnimationEventUtils::InvokeEventAt(int index) {
    if (Has(_events.size(), index)) CallWires(_events[std::size_t(index)], {});
}

bool AnimationEventUtils::Has(std::size_t count, int index) const {
    if (index >= 0 && std::size_t(index) < count) return true;
    Log::Error(sceneObject().Path() + " has no event " + std::to_string(index),
               const_cast<AnimationEventUtils&>(*this));
    return false;
}
