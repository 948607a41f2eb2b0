#pragma once
#include <limits>

#include "Engine/Scene/Component.h"

class AudioClip;
class AudioSource;

/// Plays the source beside it a little differently each time.
class AudioSourcePlus : public Component {
public:
    std::vector<Ref<::AudioClip>> AudioClips;    // chance picks one
    bool PlayOnEnable = false;
    bool PlayOneShot = false;    // over what still sounds, instead of starting anew
    Vector2 Delay{0};            // seconds, from and to, as are the next; not for one-shots
    Vector2 Pitch{1};
    Vector2 StereoPan{0};
    float Cooldown = 0.15f;    // seconds of game time between two plays; those in between are dropped

    /// Only one-shots heed the volume. Without a pitch, chance picks it.
    void PlayRandomized(float volumeScale = 1, float pitch = std::numeric_limits<float>::quiet_NaN());
    void ResetCooldown() { _lastPlayTime = -Math::Infinity; }

    const Ref<AudioSource>& Source() const { return _source; }
    /// The first one; empty if there is none.
    Ref<::AudioClip> AudioClip() const;
    /// From now on the only one.
    void SetAudioClip(const Ref<::AudioClip>& clip) { AudioClips = {clip}; }

    FIELDS(Component, AudioClips, PlayOnEnable, PlayOneShot, Delay, Pitch, StereoPan, Cooldown)

protected:
    void OnCreated() override;
    void OnActivated() override;

private:
    Ref<AudioSource> _source;
    double _lastPlayTime = -Math::Infinity;
};
