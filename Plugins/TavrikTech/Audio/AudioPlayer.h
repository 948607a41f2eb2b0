#pragma once
#include "Engine/Scene/Component.h"

class AudioClip;
class AudioMixerGroup;

/// Plays a sound when something that is wired to it happens, such as a click.
class AudioPlayer : public Component {
public:
    Ref<::AudioClip> AudioClip;
    Ref<AudioMixerGroup> OutputAudioMixerGroup;
    float VolumeScale = 1;

    void PlayOneShot();

    FIELDS(Component, AudioClip, OutputAudioMixerGroup, VolumeScale)
    OPERATIONS(PlayOneShot)
};
