/*
 * Plays voices through OpenAL, with one source for each voice that could start. Begin gives short
 * clips a shared buffer holding the whole sound and long ones a Stream, which Step keeps filled.
 * Stop only marks a voice; Step fades it, then removes whatever has ended. Sources, streams and
 * marks share the voice's id and are dropped together.
 */
#include "Engine/Audio/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/SoundFile.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Core/Log.h"

namespace {

void Fill(unsigned buffer, const SoundFile& file, const std::vector<std::int16_t>& values) {
    alBufferData(buffer, file.IsStereo() ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, values.data(),
                 ALsizei(values.size() * sizeof(values[0])), file.Rate());
}

}    // namespace

/// Pours a long sound into its source, a few pieces ahead of the listener.
class SoundDevice::Stream {
public:
    // Fills the queue at once, so the source has something to play when Begin starts it.
    Stream(unsigned source, const Voice& voice) : loops(voice.loops), _source(source), _file(voice.clip->Open()) {
        _file.Seek(voice.position);
        alGenBuffers(Pieces, _buffers.data());
        for (const unsigned buffer : _buffers) Pour(buffer);
    }
    Stream(const Stream&) = delete;
    /// The source must be gone.
    ~Stream() { alDeleteBuffers(Pieces, _buffers.data()); }

    void Continue() {
        ALint heard = 0, state = 0;
        alGetSourcei(_source, AL_BUFFERS_PROCESSED, &heard);
        alGetSourcei(_source, AL_SOURCE_STATE, &state);
        // Nothing has been played to its end, so no buffer is free to be filled.
        if (heard == 0) return;
        bool isPoured = false;
        for (; heard > 0; --heard) {
            unsigned buffer = 0;
            alSourceUnqueueBuffers(_source, 1, &buffer);
            // At the end of the sound a buffer gets nothing and stays out of the queue. The source
            // then runs dry and stops, by which Step knows that it is done.
            isPoured |= Pour(buffer);
        }
        if (isPoured && state == AL_STOPPED) alSourcePlay(_source);    // a frame took longer than all pieces
    }

    bool loops;

private:
    /// Long enough together for the longest frame, which loads an island.
    static constexpr int Pieces = 8;
    // Eight pieces of 0.25 seconds last 2 seconds at pitch 1.
    static constexpr double PieceLength = 0.25;

    bool Pour(unsigned buffer) {
        const std::vector<std::int16_t> values = loops ? _file.ReadRound(PieceLength) : _file.Read(PieceLength);
        if (values.empty()) return false;
        Fill(buffer, _file, values);
        alSourceQueueBuffers(_source, 1, &buffer);
        return true;
    }

    unsigned _source;
    SoundFile _file;
    std::array<unsigned, Pieces> _buffers{};
};

std::unique_ptr<SoundDevice> SoundDevice::Open() {
    if (ALCdevice* device = alcOpenDevice(nullptr)) {
        // Many sounds at once may add up to more than a loudspeaker can give.
        constexpr std::array<ALCint, 3> Attributes{ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
        ALCcontext* context = alcCreateContext(device, Attributes.data());
        if (context && alcMakeContextCurrent(context)) {
            return std::unique_ptr<SoundDevice>(new SoundDevice(device, context));
        }
        // A context may exist and still not become current, so it is given back before the device.
        if (context) alcDestroyContext(context);
        alcCloseDevice(device);
    }
    Log::Info("No sound device was found; the game plays silently.");
    return nullptr;
}

SoundDevice::SoundDevice(ALCdevice_struct* device, ALCcontext_struct* context) : _device(device), _context(context) {}

SoundDevice::~SoundDevice() {
    // Sources go first, because OpenAL does not delete buffers that a source still uses. The
    // context must stay current until the last buffer is gone.
    for (const auto& [voice, source] : _sources) alDeleteSources(1, &source);
    _streams.clear();
    for (const auto& [clip, buffer] : _buffers) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(_context);
    alcCloseDevice(_device);
}

unsigned SoundDevice::BufferOf(const Voice& voice) {
    // Voices of the same clip share one buffer, which is read on first use and kept until the
    // device closes.
    const auto [known, isNew] = _buffers.try_emplace(voice.clip.InstanceId());
    if (isNew) {
        SoundFile file = voice.clip->Open();
        alGenBuffers(1, &known->second);
        Fill(known->second, file, file.Read(file.Length()));
    }
    return known->second;
}

void SoundDevice::Begin(const Voice& voice) {
    // A length of 0 also means a file that could not be read, and opening that would throw.
    if (voice.clip->Length() <= 0) return;
    unsigned source = 0;
    // Clears any older error, so that the check below speaks only of the new source.
    alGetError();
    alGenSources(1, &source);
    // The voice stays unknown here, and Change and Stop pass over it.
    if (alGetError() != AL_NO_ERROR) return;    // more at once than the device can play
    _sources[voice.id] = source;
    if (voice.clip->IsReadWhilePlaying()) {
        _streams.try_emplace(voice.id, source, voice);
    } else {
        alSourcei(source, AL_BUFFER, ALint(BufferOf(voice)));
        alSourcef(source, AL_SEC_OFFSET, float(voice.position));
    }
    // Placed relative to the listener and without loss over distance, so the position serves for
    // panning alone.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);
    Change(voice);
    alSourcePlay(source);
}

void SoundDevice::Change(const Voice& voice) {
    const auto known = _sources.find(voice.id);
    if (known == _sources.end()) return;
    const unsigned source = known->second;
    const float pan = std::clamp(voice.pan, -1.0f, 1.0f);
    alSourcef(source, AL_GAIN, std::max(voice.Loudness(), 0.0f));
    alSourcef(source, AL_PITCH, std::max(voice.pitch, Voice::SlowestPitch));
    const auto stream = _streams.find(voice.id);
    if (stream != _streams.end()) {
        // OpenAL's own looping would repeat the queued pieces, so a stream goes round by what it
        // reads instead.
        stream->second.loops = voice.loops;
    } else {
        alSourcei(source, AL_LOOPING, voice.loops);
    }
    // A point on the half circle in front of the listener, always at distance 1: a pan of 0.6
    // gives a depth of -0.8. The clamp above keeps the root from going negative.
    alSource3f(source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
}

void SoundDevice::Stop(std::int32_t voice) {
    if (_sources.contains(voice)) _stopped.insert(voice);
}

void SoundDevice::SetPaused(bool isPaused) {
    for (const auto& [voice, source] : _sources) {
        ALint state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (isPaused && state == AL_PLAYING) alSourcePause(source);
        // Only paused sources go on; one that has ended stays stopped for Step to remove.
        if (!isPaused && state == AL_PAUSED) alSourcePlay(source);
    }
}

void SoundDevice::Step(double seconds) {
    // Must run before the removal below: a stream that ran dry in a long frame is stopped too, and
    // is started again here instead of being taken for finished.
    for (auto& [voice, stream] : _streams) stream.Continue();
    for (const std::int32_t voice : _stopped) Fade(voice, seconds);
    // Follows the fades, so a voice they silence goes in the same step, before Continue could
    // start its stream again.
    std::erase_if(_sources, [this](const auto& entry) {
        ALint state = 0;
        alGetSourcei(entry.second, AL_SOURCE_STATE, &state);
        if (state != AL_STOPPED) return false;
        // Before the stream, whose buffers can be deleted only when the source is gone.
        alDeleteSources(1, &entry.second);
        _streams.erase(entry.first);
        _stopped.erase(entry.first);
        return true;
    });
}

void SoundDevice::Fade(std::int32_t voice, double seconds) {
    constexpr double Time = 0.01, StreamTime = 0.25;    // until a third is left
    constexpr float Silence = 0.001f;
    const unsigned source = _sources.at(voice);
    ALfloat gain = 0;
    alGetSourcef(source, AL_GAIN, &gain);
    // Depends on the time passed and not on the number of steps. After 0.02 seconds a short sound
    // keeps about 0.14 of its gain; from 1 it falls below Silence after some 0.07 seconds, a
    // stream after some 1.7.
    gain *= float(std::exp(-seconds / (_streams.contains(voice) ? StreamTime : Time)));
    alSourcef(source, AL_GAIN, gain);
    if (gain < Silence) alSourceStop(source);
}
