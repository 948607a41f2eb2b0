/*
 * Keeps one level, "Master": the value set at run time if there is one, otherwise the one from the
 * file. Access by name goes through Knows, which warns about other names.
 */
#include "Engine/Audio/AudioMixer.h"

#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"

ASSET(AudioMixer)
ASSET(AudioMixerGroup)

namespace {
PerWorld<AudioMixer*> main;
}

AudioMixer* AudioMixer::Main() { return *main; }

void AudioMixer::OnLoaded() {
    // The first mixer loaded stays the main one; later ones leave it alone.
    if (!*main) *main = this;
}

bool AudioMixer::SetParameter(std::string_view name, float decibels) {
    if (!Knows(name)) return false;
    _master = decibels;
    return true;
}

bool AudioMixer::ClearParameter(std::string_view name) {
    if (!Knows(name)) return false;
    _master.reset();
    return true;
}

std::optional<float> AudioMixer::Parameter(std::string_view name) const {
    if (!Knows(name)) return {};
    return _master.value_or(master);
}

bool AudioMixer::Knows(std::string_view name) const {
    if (name == "Master") return true;
    Log::Warning(Path() + " has no parameter \"" + std::string(name) + "\"");
    return false;
}
