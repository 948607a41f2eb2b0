#pragma once
#include "Engine/Scene/Component.h"

class AudioClip;
class AudioMixerGroup;

/// Plays sounds: one of its own, which a new start restarts, and any number of one-shots beside it.
/// All run by the real clock, with or without a device to hear them on.
class AudioSource : public Component {
public:
    const Ref<AudioClip>& Clip() const { return clip; }
    /// A sound that is playing goes on.
    void SetClip(const Ref<AudioClip>& value) { clip = value; }
    const Ref<AudioMixerGroup>& Output() const { return output; }
    void SetOutput(const Ref<AudioMixerGroup>& value) { output = value; }

    float Volume() const { return volume; }
    void SetVolume(float value) { volume = value; }
    /// 2 is an octave higher, and twice as fast.
    float Pitch() const { return pitch; }
    void SetPitch(float value) { pitch = value; }
    /// -1 is left, 1 is right.
    float Pan() const { return pan; }
    void SetPan(float value) { pan = value; }
    bool Loops() const { return loop; }
    void SetLoops(bool loops) { loop = loops; }
    /// Starts its clip whenever it is activated. Creation steps may still switch it off.
    void SetPlaysWhenCreated(bool plays) { playWhenCreated = plays; }

    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    /// Over whatever else it plays, at most at full loudness. Keeps the pitch and pan of now,
    /// and rings out if the source goes.
    void PlayOneShot(const Ref<AudioClip>& sound, float volumeScale = 1);
    /// Ends its own sound; one-shots ring out.
    void Stop();
    /// Its own sound, from the start of the delay to its end.
    bool IsPlaying() const;

    /// The volume where one listens: that of a local sound falls off beyond the edge of the picture.
    float VolumeHere() const;

    FIELDS(Component, clip, output, volume, pitch, pan, loop, playWhenCreated, local)
    OPERATIONS(Play, PlayDelayed, PlayOneShot, Stop, SetVolume, SetPitch)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    /// Also from the activation of a component before this one.
    bool CanBeHeard() const;

    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> output;
    float volume = 1, pitch = 1, pan = 0;
    bool loop = false, playWhenCreated = true, local = false;
};
