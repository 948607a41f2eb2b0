#include "Engine/Audio/AudioClip.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

#include <cstdlib>
#include <memory>

#include "Engine/Core/Log.h"
#include "Engine/Scene/Content.h"

ASSET(AudioClip)

const Samples& AudioClip::Decoded() const {
    if (_isDecoded) return _samples;
    _isDecoded = true;
    const std::string path = Path() + ".ogg";
    try {
        const std::string file = Content::FilePath(path);
        int channels = 0, rate = 0;
        short* values = nullptr;
        const int count = stb_vorbis_decode_filename(file.c_str(), &channels, &rate, &values);
        const std::unique_ptr<short, decltype(&std::free)> owner(values, std::free);
        if (count <= 0) throw ContentError(path + ": this sound is damaged");
        if (channels != 1) throw ContentError(path + ": a sound has one channel; the source places it left or right");
        _samples = {rate, {values, values + count}};
    } catch (const ContentError& error) {
        Log::Error(error.what());
    }
    return _samples;
}

float AudioClip::Length() const {
    const Samples& samples = Decoded();
    return samples.values.empty() ? 0 : float(samples.values.size()) / float(samples.rate);
}
