/*
 * Plays its clip as a one-shot on the source that Audio keeps for its mixer group; without such a
 * source it logs a warning and stays silent.
 */
#include "Plugins/TavrikTech/Audio/AudioPlayer.h"

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Core/Log.h"
#include "Plugins/TavrikTech/Audio/Audio.h"

COMPONENT(AudioPlayer)

void AudioPlayer::PlayOneShot() {
    if (const Ref<AudioSource> source = Audio::Instance()[OutputAudioMixerGroup]) {
        source->PlayOneShot(AudioClip, VolumeScale);
    } else {
        Log::Warning(sceneObject().Path() + " plays to a mixer group that Moulds/[AUDIO] does not have", *this);
    }
}
