/*
 * Plays a random clip on the source beside it, with pitch, pan and delay drawn from ranges.
 * PlayRandomized is the one way to a sound here, and drops calls that come within the cooldown.
 */
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Extenders/Vector2Extender.h"

COMPONENT(AudioSourcePlus, {.needs = {&AudioSource::Class()}})

void AudioSourcePlus::OnCreated() {
    _source = Get<AudioSource>();
    _source->SetPlaysWhenCreated(false);
}

void AudioSourcePlus::OnActivated() {
    // Must come first, or a play shortly before deactivation could swallow the one on enabling.
    ResetCooldown();
    if (PlayOnEnable) PlayRandomized();
}

void AudioSourcePlus::PlayRandomized(float volumeScale, float pitch) {
    // The clock's last digits must not drop a play that comes just in time.
    constexpr double Tolerance = 1e-6;
    if (AudioClips.empty() || Time::Now() - _lastPlayTime < Cooldown - Tolerance) return;
    // Counts from the request, not from the delayed start, so Delay does not lengthen the
    // cooldown.
    _lastPlayTime = Time::Now();

    _source->SetClip(ListExtender::GetRandom(AudioClips));
    // NaN stands for no pitch given; it equals nothing, not even itself, hence isnan.
    _source->SetPitch(std::isnan(pitch) ? Vector2Extender::GetRandom(Pitch) : pitch);
    _source->SetPan(Vector2Extender::GetRandom(StereoPan));
    if (PlayOneShot) {
        _source->PlayOneShot(_source->Clip(), volumeScale);
    } else {
        _source->PlayDelayed(Vector2Extender::GetRandom(Delay));
    }
}

Ref<AudioClip> AudioSourcePlus::AudioClip() const {
    return AudioClips.empty() ? Ref<::AudioClip>() : AudioClips.front();
}
