/*
 * Acts the moment a state is entered: one behaviour disables the animator, perhaps until a random
 * delay has passed, the other deactivates the whole object.
 */
#include "Plugins/TavrikTech/Animations/AnimatorSwitches.h"

#include "Engine/Animation/Animator.h"

STATE_BEHAVIOUR(SetDisableStateMachine)
STATE_BEHAVIOUR(SetInactiveStateMachine)

void SetDisableStateMachine::StateEntered(Animator& animator, const AnimatorStateInfo&, int) {
    animator.SetEnabled(false);
    if (_durationMinMax.Min <= 0) return;
    // Indexed by the animator's update mode, so the order must match that enum.
    static constexpr Segment SegmentOf[] = {Segment::Frame, Segment::Physics, Segment::RealTime};
    Run(EnableSequence(animator, _durationMinMax.GetRandom()), nullptr, SegmentOf[int(animator.UpdateMode())]);
}

Sequence SetDisableStateMachine::EnableSequence(Ref<Animator> animator, float delay) {
    co_await Seconds(delay);
    // The animator may be destroyed during the wait.
    if (animator) animator->SetEnabled(true);
}

void SetInactiveStateMachine::StateEntered(Animator& animator, const AnimatorStateInfo&, int) {
    animator.sceneObject().SetActive(false);
}
