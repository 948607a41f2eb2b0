#pragma once
#include <optional>

#include "Engine/Scene/Asset.h"

class SoundFile;

/// A recorded sound: Sounds/Knock.json describes Sounds/Knock.ogg. A missing or damaged one is told once and is silent.
class AudioClip : public Asset {
public:
    /// In seconds, at pitch 1.
    float Length() const;
    /// Music and the sea are never in memory as a whole.
    bool IsReadWhilePlaying() const { return Length() > 5; }
    /// From its start. Only if it has a length.
    SoundFile Open() const;

    /// How loud it is among the others.
    float Volume() const { return volume; }

    FIELDS(Asset, volume)

private:
    float volume = 1;

    mutable std::optional<float> _length;
};
