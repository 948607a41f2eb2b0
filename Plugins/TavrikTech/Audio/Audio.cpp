/*
 * Adds one source to its own object for each configured mixer group on waking; a lookup then
 * returns the first source whose output is the group asked for.
 */
#include "Plugins/TavrikTech/Audio/Audio.h"

#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/AudioSource.h"

COMPONENT(Audio)

void Audio::OnAwake() {
    for (const Ref<AudioMixerGroup>& group : _audioMixerGroups) {
        auto& source = sceneObject().Add<AudioSource>();
        source.SetOutput(group);
        _audioSources.push_back(source);
    }
}

Ref<AudioSource> Audio::operator[](const Ref<AudioMixerGroup>& audioMixerGroup) const {
    for (const Ref<AudioSource>& source : _audioSources) {
        if (source->Output() == audioMixerGroup) return source;
    }
    return {};
}
