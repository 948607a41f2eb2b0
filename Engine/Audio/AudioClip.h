#pragma once
#include <cstdint>
#include <vector>

#include "Engine/Scene/Asset.h"

/// One voice, as numbers from -32768 to 32767.
struct Samples {
    int rate = 0;    // in a second
    std::vector<std::int16_t> values;
};

/// A recorded sound: Sounds/Knock.json describes Sounds/Knock.ogg. A missing or damaged one is told once and is silent.
class AudioClip : public Asset {
public:
    /// In seconds, at pitch 1.
    float Length() const;
    /// Read when first asked for.
    const Samples& Decoded() const;

    /// How loud it is among the others.
    float Volume() const { return volume; }

    FIELDS(Asset, volume)

private:
    float volume = 1;

    mutable bool _isDecoded = false;
    mutable Samples _samples;
};
