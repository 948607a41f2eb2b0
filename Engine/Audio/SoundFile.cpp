/*
 * Decodes an Ogg Vorbis file piece by piece through stb_vorbis. The constructor opens it and
 * settles channels, rate and length; after that the reads move one shared position forward, which
 * Seek sets.
 */
#include "Engine/Audio/SoundFile.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

#include <cmath>

#include "Engine/Scene/Content.h"

SoundFile::SoundFile(const std::string& path)
    : _file(stb_vorbis_open_filename(Content::FilePath(path).c_str(), nullptr, nullptr), stb_vorbis_close) {
    // A file that did not open counts as empty, so both cases end in the same error before the
    // handle is used.
    const unsigned count = _file ? stb_vorbis_stream_length_in_samples(_file.get()) : 0;
    if (count == 0) throw ContentError(path + ": this sound is damaged");
    const stb_vorbis_info info = stb_vorbis_get_info(_file.get());
    if (info.channels > 2) throw ContentError(path + ": a sound has one channel or two");
    _channels = info.channels;
    _rate = int(info.sample_rate);
    _length = double(count) / _rate;
}

void SoundFile::Seek(double seconds) { stb_vorbis_seek(_file.get(), unsigned(seconds * _rate)); }

std::vector<std::int16_t> SoundFile::Read(double seconds) {
    std::vector<std::int16_t> values(std::size_t(std::lround(seconds * _rate)) * std::size_t(_channels));
    const int count =
        stb_vorbis_get_samples_short_interleaved(_file.get(), _channels, values.data(), int(values.size()));
    // The decoder counts samples per channel: 100 of them in stereo are 200 values.
    values.resize(std::size_t(count * _channels));
    return values;
}

std::vector<std::int16_t> SoundFile::ReadRound(double seconds) {
    std::vector<std::int16_t> values = Read(seconds);
    const double missing = seconds - double(values.size()) / (_channels * _rate);
    // Less than half a sample is a rounding difference, which Read would round to nothing anyway.
    if (missing * _rate < 0.5) return values;
    stb_vorbis_seek_start(_file.get());
    const std::vector<std::int16_t> start = Read(missing);
    values.insert(values.end(), start.begin(), start.end());
    return values;
}
