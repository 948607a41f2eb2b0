/*
 * Hands sounds to Voices, with the settings the source has at that moment. Its own sound carries
 * the source, by which Stop and IsPlaying find it again.
 */
#include "Engine/Audio/AudioSource.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/System/Screen.h"

COMPONENT(AudioSource)

namespace {
constexpr float Reach = 0.5f;    // beyond the edge, in heights of the picture
}

void AudioSource::OnActivated() {
    if (playWhenCreated) Play();
}

void AudioSource::OnDeactivated() { Stop(); }

void AudioSource::PlayDelayed(float seconds) {
    // Comes before the checks, so the old sound ends even if no new one can start.
    Stop();
    if (!clip || !CanBeHeard()) return;
    Voices::Start({.clip = clip, .group = output, .source = this, .volume = VolumeHere(), .pitch = pitch, .pan = pan,
                   .loops = loop, .delay = seconds});
}

void AudioSource::PlayOneShot(const Ref<AudioClip>& sound, float volumeScale) {
    if (!sound || !CanBeHeard()) return;
    const float volumeHere = VolumeHere();
    if (volumeHere <= 0) return;
    // Without a source, so Stop does not reach it.
    Voices::Start({.clip = sound, .group = output, .volume = volumeHere * volumeScale, .pitch = pitch, .pan = pan});
}

void AudioSource::Stop() { Voices::Stop(*this); }

bool AudioSource::IsPlaying() const { return Voices::IsPlaying(*this); }

float AudioSource::VolumeHere() const {
    const Ref<Camera> camera = local ? Camera::Main() : nullptr;
    if (!camera) return volume;
    const Vector3 seen = camera->ToScreen(sceneObject().Position());
    // Behind the camera.
    if (seen.z <= 0) return 0;
    // How far the point lies outside the picture, negative within. At 1920 by 1080, a sound at x
    // 2190 is 270 beyond the edge, a quarter of the height, and with a reach of 0.5 it keeps half
    // its volume.
    const Vector2 half = Screen::Size() * 0.5f, beyond = glm::abs(Vector2(seen) - half) - half;
    const float distance = std::max(beyond.x, beyond.y) / float(Screen::Height());
    return volume * std::clamp(1 - distance / Reach, 0.0f, 1.0f);
}

bool AudioSource::CanBeHeard() const { return IsEnabled() && IsActiveInScene(); }
