#pragma once
#include "Plugins/TavrikTech/Utils/Singleton.h"

class AudioMixerGroup;
class AudioSource;

/// A source for each mixer group, for sounds that come from nowhere in the world: Audio::Instance()[group].
class Audio : public Singleton<Audio> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"AUDIO", true};

    /// Empty for a group that it does not know.
    Ref<AudioSource> operator[](const Ref<AudioMixerGroup>& audioMixerGroup) const;

    FIELDS(Singleton<Audio>, _audioMixerGroups)

protected:
    void OnAwake() override;

private:
    std::vector<Ref<AudioMixerGroup>> _audioMixerGroups;

    std::vector<Ref<AudioSource>> _audioSources;
};
