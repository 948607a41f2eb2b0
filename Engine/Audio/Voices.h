#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Core/Object.h"

class AudioClip;
class AudioMixerGroup;
class AudioSource;

/// One sound that is playing.
struct Voice {
    std::int32_t id;
    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> group;
    Ref<AudioSource> source;    // whose own sound it is; empty for a one-shot
    float volume = 1, pitch = 1, pan = 0;
    bool loops = false;
    double delay = 0;       // seconds until it begins
    double position = 0;    // seconds into the clip
    float loudness = 0;     // what all levels make of the volume
};

/// All that sounds at the moment. What can be heard of it is the device's business.
namespace Voices {

void Start(Voice voice);
/// Ends the source's own sound.
void Stop(const AudioSource& source);
const std::vector<Voice>& Playing();
/// Called once a frame.
void Step();

/// Opens the machine's loudspeakers, if it has any. Without this call everything stays silent.
void OpenDevice();
void CloseDevice();
/// Holds every sound where it is, while the application is paused.
void SetPaused(bool isPaused);

}    // namespace Voices
