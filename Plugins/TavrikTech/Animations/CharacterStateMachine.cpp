/*
 * Follows the animator's states and passes the news both ways. On the actions layer, entering a
 * tagged state sets the action's flags and speed; entering an untagged one clears them and tells
 * the CharacterAnimation that the action is over. Leaving Spawn on the base layer ends that
 * animation's spawn phase.
 */
#include "Plugins/TavrikTech/Animations/CharacterStateMachine.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"

STATE_BEHAVIOUR(CharacterStateMachine)

using namespace CharacterAnimatorHash;

void CharacterStateMachine::StateEntered(Animator& animator, const AnimatorStateInfo& state, int layer) {
    // A Hurt trigger still pending when the additive layer enters Blank is dropped, so that it
    // does not linger for a later transition.
    if (layer == BaseAdditiveLayer && state.id == Blank) animator.ResetTrigger(Hurt);
    CharacterAnimation* animation = layer == BaseActionsLayer ? FindAnimation(animator) : nullptr;
    if (!animation) return;

    const bool isHold = state.tag == ActionHold, isActing = isHold || state.tag == Action;
    animator.SetBool(IsActing, isActing);
    if (isActing) {
        // A clip of 1.5 seconds with an action time of 0.5 gets speed 3.
        animator.SetFloat(ActionSpeed, state.clipLength / animation->ActionTimeNormalized());
        if (isHold) animator.SetBool(IsHoldingAction, true);
        return;
    }
    // Leftover triggers would otherwise stay set and could cut the next action short.
    animator.ResetTrigger(ActionEnd);
    animator.ResetTrigger(ActionInterrupt);
    animator.SetBool(IsHoldingAction, false);
    animation->OnActionAnimationEnded();
}

void CharacterStateMachine::StateExited(Animator& animator, const AnimatorStateInfo& state, int layer) {
    if (layer != BaseLayer || state.id != Spawn) return;
    if (CharacterAnimation* animation = FindAnimation(animator)) animation->_isPlayingSpawn = false;
}

CharacterAnimation* CharacterStateMachine::FindAnimation(const Animator& animator) {
    // The first one found is kept, so one instance must not serve several animators.
    if (!_characterAnimation) _characterAnimation = animator.Get<CharacterAnimation>();
    return _characterAnimation.Get();
}
