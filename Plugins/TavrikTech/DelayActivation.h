#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Sequence.h"

ENUM(Segment, Frame, Late, Physics, RealTime, Slow)

/// Hides an object and shows it a while after its own object is activated.
class DelayActivation : public Component {
    FIELDS(Component, Delay, Target, UpdateSegment)

protected:
    void OnCreated() override;
    void OnActivated() override;

private:
    Sequence ActivationSequence();

    float Delay = 0;
    Ref<SceneObject> Target;
    Segment UpdateSegment = Segment::Frame;    // RealTime runs on while the game stands still
};
