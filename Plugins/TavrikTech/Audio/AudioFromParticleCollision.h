#pragma once
#include "Engine/Scene/Component.h"

class AudioSourcePlus;
class ParticleSystem;

/// Lets the particles beside it sound when they hit the ground, the faster the louder.
class AudioFromParticleCollision : public Component {
    FIELDS(Component, _duration)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void OnCollided(float speed);

    float _duration = 2;    // silent after so many seconds

    Ref<ParticleSystem> _particleSystem;
    Ref<AudioSourcePlus> _audioSourcePlus;
    double _startTime = 0;
};
