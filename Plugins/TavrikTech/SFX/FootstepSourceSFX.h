#pragma once
#include "Engine/Scene/Component.h"

/// Plays the AudioSourcePlus beside it whenever the character's clips say "Step".
class FootstepSourceSFX : public Component {
public:
    /// Sits beside the animator, which may be below.
    class AnimationEventListener;

    FIELDS(Component)

protected:
    void OnCreated() override;
};
