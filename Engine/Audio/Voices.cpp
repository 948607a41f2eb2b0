/*
 * Keeps the list of playing voices and moves it on by the real time of each step, with or without
 * a device. Start adds a voice, Step ages it and drops it at its end, and Stop takes it out early.
 * The device hears what begins, changes or is stopped, but not that a voice has run to its end: it
 * finds that out by itself.
 */
#include "Engine/Audio/Voices.h"

#include <algorithm>
#include <cmath>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Audio/SoundDevice.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Time/Time.h"

namespace {

constexpr float Silence = -80;    // decibels

struct State {
    std::vector<Voice> voices;
    std::int32_t lastId = 0;
    // Null until OpenDevice, and afterwards too if there are no loudspeakers, so each use checks
    // it.
    std::unique_ptr<SoundDevice> device;
};
PerWorld<State> state;

auto OwnVoice(const AudioSource& source) {
    return std::find_if(state->voices.begin(), state->voices.end(),
                        [&](const Voice& voice) { return voice.source.Remains() == &source; });
}

/// Its group has just begun another one.
bool ComesTooSoon(const Voice& voice) {
    if (!voice.group) return false;
    // A voice that still waits has age 0 and counts as well. A louder newcomer gets through: 0.8
    // is not held back by 0.5.
    return std::ranges::any_of(state->voices, [&](const Voice& other) {
        return other.group == voice.group && other.age < voice.group->Gap() && other.volume >= voice.volume;
    });
}

/// False once it has ended.
bool Advance(Voice& voice, double seconds) {
    if (!voice.clip) return false;
    // Without its source a voice goes on with the values copied last.
    if (const AudioSource* source = voice.source.Get()) {
        voice.volume = source->VolumeHere();
        voice.pitch = source->Pitch();
        voice.pan = source->Pan();
        voice.loops = source->Loops();
        voice.group = source->Output();
    }
    // What the step has left after the delay. 0.02 s against a delay of 0.05 gives -0.03, so 0.03
    // remain; against 0.005 the sound is already 0.015 s old.
    const double late = seconds - voice.delay;
    voice.delay = std::max(0.0, -late);
    if (late <= 0) return true;
    voice.age += late;
    voice.position += late * std::max(voice.pitch, Voice::SlowestPitch);
    const double length = voice.clip->Length();
    if (voice.position < length) return true;
    if (!voice.loops || length <= 0) return false;
    // Keeps what ran past the end: 5.5 s into a clip of 2 s becomes 1.5.
    voice.position = std::fmod(voice.position, length);
    return true;
}

}    // namespace

float Voice::Loudness() const {
    float level = 0;
    const AudioMixer* mixer = AudioMixer::Main();
    if (group) {
        level = group->Level();
        if (group->Mixer()) mixer = group->Mixer().Get();
    }
    if (mixer) level += *mixer->Parameter("Master");
    // Turns decibels into a factor: -20 gives 0.1, while -80 and below give exactly 0.
    return level <= Silence ? 0 : volume * clip->Volume() * std::pow(10.0f, level / 20);
}

void Voices::Start(Voice voice) {
    if (ComesTooSoon(voice)) return;
    // The device needs the id, and the voice is moved away below, so the order matters. One with a
    // delay is left to Step.
    voice.id = ++state->lastId;
    if (state->device && voice.delay <= 0) state->device->Begin(voice);
    state->voices.push_back(std::move(voice));
}

void Voices::Stop(const AudioSource& source) {
    const auto voice = OwnVoice(source);
    if (voice == state->voices.end()) return;
    // Must come before the erase, which ends the iterator.
    if (state->device) state->device->Stop(voice->id);
    state->voices.erase(voice);
}

bool Voices::IsPlaying(const AudioSource& source) { return OwnVoice(source) != state->voices.end(); }

const std::vector<Voice>& Voices::Playing() { return state->voices; }

void Voices::OpenDevice() {
    state->device = SoundDevice::Open();
    if (!state->device) return;
    for (const Voice& voice : state->voices) {
        if (voice.delay <= 0) state->device->Begin(voice);
    }
}

void Voices::Step() {
    const double seconds = Time::RealDelta();
    SoundDevice* device = state->device.get();
    std::erase_if(state->voices, [&](Voice& voice) {
        // Taken before Advance counts the delay down: a voice whose wait ends in this very step
        // needs Begin, not Change.
        const bool hasBegun = voice.delay <= 0;
        if (!Advance(voice, seconds)) return true;
        if (device && hasBegun) device->Change(voice);
        if (device && !hasBegun && voice.delay <= 0) device->Begin(voice);
        return false;
    });
    if (device) device->Step(seconds);
}

void Voices::SetPaused(bool isPaused) {
    if (state->device) state->device->SetPaused(isPaused);
}
