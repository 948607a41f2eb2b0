/*
 * Puts a listener on the animator's object and links it to the AudioSourcePlus found here, so that
 * each Step plays one randomised sound. If there is no animator here or below, no listener is
 * added.
 */
#include "Plugins/TavrikTech/SFX/FootstepSourceSFX.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"

class FootstepSourceSFX::AnimationEventListener : public Component {
public:
    Ref<::AudioSourcePlus> AudioSourcePlus;

    void Step() { AudioSourcePlus->PlayRandomized(); }

    FIELDS(Component, AudioSourcePlus)
    OPERATIONS(Step)
};

COMPONENT(FootstepSourceSFX, {.needs = {&AudioSourcePlus::Class()}})
COMPONENT(FootstepSourceSFX::AnimationEventListener)

void FootstepSourceSFX::OnCreated() {
    if (const Ref<Animator> animator = GetInChildren<Animator>()) {
        animator->sceneObject().Add<AnimationEventListener>().AudioSourcePlus = Get<AudioSourcePlus>();
    }
}
