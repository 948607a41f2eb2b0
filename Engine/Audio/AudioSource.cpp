#include "Engine/Audio/AudioSource.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/Voices.h"

COMPONENT(AudioSource)

void AudioSource::OnActivated() {
    if (playWhenCreated) Play();
}

void AudioSource::OnDeactivated() { Stop(); }

void AudioSource::PlayDelayed(float seconds) {
    Stop();
    if (!clip || !CanBeHeard()) return;
    Voices::Start({.clip = clip, .group = output, .source = this, .volume = volume, .pitch = pitch, .pan = pan,
                   .loops = loop, .delay = seconds});
}

void AudioSource::PlayOneShot(const Ref<AudioClip>& sound, float volumeScale) {
    if (!sound || !CanBeHeard()) return;
    Voices::Start({.clip = sound, .group = output, .volume = volume * volumeScale, .pitch = pitch, .pan = pan});
}

void AudioSource::Stop() { Voices::Stop(*this); }

bool AudioSource::IsPlaying() const { return Voices::IsPlaying(*this); }

bool AudioSource::CanBeHeard() const { return IsEnabled() && IsActiveInScene(); }
