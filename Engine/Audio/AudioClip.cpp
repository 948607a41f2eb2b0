/*
 * Finds the sound file beside the asset and measures it on first request, keeping the result.
 */
#include "Engine/Audio/AudioClip.h"

#include "Engine/Audio/SoundFile.h"
#include "Engine/Core/Log.h"
#include "Engine/Scene/Content.h"

ASSET(AudioClip)

SoundFile AudioClip::Open() const { return SoundFile(Path() + ".ogg"); }

float AudioClip::Length() const {
    if (_length) return *_length;
    // Set before trying, so a file that fails counts as 0 seconds and is not opened again.
    _length = 0;
    try {
        _length = float(Open().Length());
    } catch (const ContentError& error) {
        Log::Error(error.what());
    }
    return *_length;
}
