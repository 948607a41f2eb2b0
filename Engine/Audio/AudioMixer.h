#pragma once
#include <optional>
#include <string_view>

#include "Engine/Scene/Asset.h"

/// Sets how loud everything is. Levels are in decibels: 0 changes nothing, -6 is half, -80 is silence.
class AudioMixer : public Asset {
public:
    /// The only parameter is "Master", the level of everything. False for another name.
    bool SetParameter(std::string_view name, float decibels);
    /// Back to the level that the mixer itself defines.
    bool ClearParameter(std::string_view name);
    /// The level in force.
    std::optional<float> Parameter(std::string_view name) const;

    /// The one that sources without a group are heard through; null if no mixer is loaded.
    static AudioMixer* Main();

    FIELDS(Asset, master)

protected:
    void OnLoaded() override;

private:
    bool Knows(std::string_view name) const;

    float master = 0;
    std::optional<float> _master;
};

/// Sounds that share a level, such as music. Groups are told apart by identity.
class AudioMixerGroup : public Asset {
public:
    float Level() const { return level; }
    const Ref<AudioMixer>& Mixer() const { return mixer; }
    /// Sounds that begin so many seconds after another one, and are no louder, are left out.
    float Gap() const { return gap; }

    FIELDS(Asset, mixer, level, gap)

private:
    Ref<AudioMixer> mixer;
    float level = 0, gap = 0;
};
