#pragma once
#include "Engine/Animation/StateBehaviour.h"
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Utils/MinMax.h"

/// Freezes the animator in its state, for a while or for good.
class SetDisableStateMachine : public StateBehaviour {
public:
    void StateEntered(Animator& animator, const AnimatorStateInfo& state, int layer) override;

    FIELDS(StateBehaviour, _durationMinMax)

private:
    static Sequence EnableSequence(Ref<Animator> animator, float delay);

    MinMaxFloat _durationMinMax{-1};    // seconds; for good unless above 0
};

/// Switches the animator's object off.
class SetInactiveStateMachine : public StateBehaviour {
public:
    void StateEntered(Animator& animator, const AnimatorStateInfo& state, int layer) override;

    FIELDS(StateBehaviour)
};
