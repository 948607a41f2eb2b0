#pragma once
#include "Engine/Animation/StateBehaviour.h"

class CharacterAnimation;

/// Keeps a CharacterAnimation and its animator in step: gives actions the speed that makes them last as long as wanted,
/// and notices when they end.
class CharacterStateMachine : public StateBehaviour {
public:
    // The layers of every character's controller.
    static constexpr int BaseLayer = 0, BaseStrafingLayer = 1, BaseSwimmingLayer = 2, BaseActionsLayer = 3,
                         UpperBodyActionsLayer = 4, BaseAdditiveLayer = 5;

    void StateEntered(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void StateExited(Animator& animator, const AnimatorStateInfo& state, int layer) override;

    FIELDS(StateBehaviour)

private:
    /// Null for an animator that has none.
    CharacterAnimation* FindAnimation(const Animator& animator);

    Ref<CharacterAnimation> _characterAnimation;
};
