/*
 * Turns reported particle collisions into sounds for a limited time after each activation. Reports
 * are switched on only for that time.
 */
#include "Plugins/TavrikTech/Audio/AudioFromParticleCollision.h"

#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"

COMPONENT(AudioFromParticleCollision)

void AudioFromParticleCollision::OnCreated() {
    _particleSystem = Get<ParticleSystem>();
    _audioSourcePlus = Get<AudioSourcePlus>();
    _particleSystem->Collided.Add(this, &AudioFromParticleCollision::OnCollided);
}

void AudioFromParticleCollision::OnActivated() {
    _startTime = Time::Now();
    _particleSystem->SetReportsCollisions(true);
}

void AudioFromParticleCollision::OnDeactivated() { _particleSystem->SetReportsCollisions(false); }

void AudioFromParticleCollision::OnCollided(float speed) {
    constexpr float SlowestHeard = 1, FullVolume = 10;
    if (Time::Now() - _startTime > _duration) {
        // The first hit after the time is up ends the reports until the next activation.
        _particleSystem->SetReportsCollisions(false);
    } else if (speed >= SlowestHeard) {
        // Volume grows with the square of the speed: 5 gives 0.25, 10 gives 1, and faster hits go
        // beyond 1.
        _audioSourcePlus->PlayRandomized(speed * speed / (FullVolume * FullVolume));
    }
}
