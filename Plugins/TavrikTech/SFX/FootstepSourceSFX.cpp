#include "Plugins/TavrikTech/SFX/FootstepSourceSFX.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"

namespace {
PerWorld<double> lastStep;
}

class FootstepSourceSFX::AnimationEventListener : public Component {
public:
    Ref<::AudioSourcePlus> AudioSourcePlus;

    /// Of a party that walks in step, one is heard.
    void Step() {
        constexpr double ShortestGap = 0.05;
        if (AudioSourcePlus->Source()->VolumeHere() <= 0 || Time::Now() - *lastStep < ShortestGap) return;
        *lastStep = Time::Now();
        AudioSourcePlus->PlayRandomized();
    }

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
