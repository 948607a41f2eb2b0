#include "Engine/Audio/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <cmath>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Core/Log.h"

std::unique_ptr<SoundDevice> SoundDevice::Open() {
    if (ALCdevice* device = alcOpenDevice(nullptr)) {
        ALCcontext* context = alcCreateContext(device, nullptr);
        if (context && alcMakeContextCurrent(context)) {
            return std::unique_ptr<SoundDevice>(new SoundDevice(device, context));
        }
        if (context) alcDestroyContext(context);
        alcCloseDevice(device);
    }
    Log::Info("No sound device was found; the game plays silently.");
    return nullptr;
}

SoundDevice::~SoundDevice() {
    for (const auto& [voice, source] : _sources) alDeleteSources(1, &source);
    for (const auto& [clip, buffer] : _buffers) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(_context);
    alcCloseDevice(_device);
}

unsigned SoundDevice::BufferOf(const Voice& voice) {
    const auto [known, isNew] = _buffers.try_emplace(voice.clip.InstanceId());
    if (isNew) {
        const Samples& samples = voice.clip->Decoded();
        alGenBuffers(1, &known->second);
        alBufferData(known->second, AL_FORMAT_MONO16, samples.values.data(),
                     ALsizei(samples.values.size() * sizeof(samples.values[0])), samples.rate);
    }
    return known->second;
}

void SoundDevice::Begin(const Voice& voice) {
    if (voice.clip->Decoded().values.empty()) return;
    unsigned source = 0;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return;    // more at once than the device can play
    _sources[voice.id] = source;
    alSourcei(source, AL_BUFFER, ALint(BufferOf(voice)));
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);
    alSourcef(source, AL_SEC_OFFSET, float(voice.position));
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
    alSourcei(source, AL_LOOPING, voice.loops);
    alSource3f(source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
}

void SoundDevice::Stop(std::int32_t voice) {
    const auto source = _sources.find(voice);
    if (source == _sources.end()) return;
    alDeleteSources(1, &source->second);
    _sources.erase(source);
}

void SoundDevice::SetPaused(bool isPaused) {
    for (const auto& [voice, source] : _sources) {
        ALint state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (isPaused && state == AL_PLAYING) alSourcePause(source);
        if (!isPaused && state == AL_PAUSED) alSourcePlay(source);
    }
}

void SoundDevice::Tidy() {
    std::erase_if(_sources, [](const auto& entry) {
        ALint state = 0;
        alGetSourcei(entry.second, AL_SOURCE_STATE, &state);
        if (state != AL_STOPPED) return false;
        alDeleteSources(1, &entry.second);
        return true;
    });
}
