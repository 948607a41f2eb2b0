#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Core/Object.h"

class AudioClip;
class AudioMixerGroup;
class AudioSource;

/// One sound that is playing.
struct Voice {
    static constexpr float SlowestPitch = 0.01f;

    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> group;
    Ref<AudioSource> source;    // whose own sound it is: it follows that source. Empty for a one-shot
    float volume = 1, pitch = 1, pan = 0;
    bool loops = false;
    double delay = 0;       // seconds until it begins
    double position = 0;    // seconds into the clip
    double age = 0;         // seconds since it began, however often it has started over
    std::int32_t id = 0;    // given by Start

    /// What the volume becomes by the levels of clip, group and mixer.
    float Loudness() const;
};

/// All that sounds at the moment, by the real clock. Whether anybody hears it is the device's business.
namespace Voices {

void Start(Voice voice);
/// The source's own sound.
void Stop(const AudioSource& source);
bool IsPlaying(const AudioSource& source);
const std::vector<Voice>& Playing();

// What the window and the frame loop call.

/// Lets the machine's loudspeakers play along, if it has any. Without this call everything stays silent.
void OpenDevice();
void Step();
/// Holds every sound where it is.
void SetPaused(bool isPaused);

}    // namespace Voices
