#pragma once
#include <algorithm>
#include <string>

#include "Engine/Core/Numbers.h"

/// What screens tell of things that come back after hours: "7h 59m". A minute that has begun counts.
namespace Countdown {

constexpr double PollTime = 5;    // real seconds after which an open screen looks again

inline std::string ToText(double seconds) {
    const int minutes = Numbers::ToInt((std::max(seconds, 0.0) + 59.94) / 60);
    return std::to_string(minutes / 60 % 24) + "h " + std::to_string(minutes % 60) + "m";
}

}    // namespace Countdown
