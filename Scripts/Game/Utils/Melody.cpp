#include "Scripts/Game/Utils/Melody.h"

#include <array>
#include <cmath>

float Melody::Pitch(int step) {
    constexpr std::array Semitones{0, 2, 5, 7, 9, 12, 14, 17, 19, 21, 24};    // A B D E F#, and so on
    constexpr int Top = int(Semitones.size()) - 1;
    const int place = Top - std::abs(step % (2 * Top) - Top);
    return std::exp2(float(Semitones[std::size_t(place)]) / 12);
}
