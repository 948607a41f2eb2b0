#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Navigation/Ground/GroundBehaviourDetector.h"

class AudioClip;

/// How steps sound on the collider beside it. Elsewhere they are silent.
class FootstepGroundSFX : public Component, public IGroundBehaviour {
public:
    std::vector<Ref<AudioClip>> AudioClips;

    std::unique_ptr<IGroundBehaviourHandler> CreateHandler(SceneObject& character) override;

    FIELDS(Component, AudioClips)
};
