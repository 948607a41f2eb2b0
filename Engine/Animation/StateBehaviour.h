#pragma once
#include <cstdint>

#include "Engine/Core/ClassInfo.h"

class Animator;

/// The state that an animator enters or leaves.
struct AnimatorStateInfo {
    std::int32_t id = 0, tag = 0;    // see NameId
    /// At speed 1. Divide it by the seconds that the state is to last, and you have the speed to set.
    float clipLength = 0;
};

/// Reacts to what an animator does. A controller lists it for a layer or a single state; every animator has its own.
/// The .cpp of each needs STATE_BEHAVIOUR(Name).
class StateBehaviour : public Object {
public:
    /// Runs when the cross-fade to the state begins, inside the call that began it.
    virtual void StateEntered(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void StateExited(Animator&, const AnimatorStateInfo&, int /*layer*/) {}

    FIELDS(Object)
};

#define STATE_BEHAVIOUR(T) ASSET(T)
