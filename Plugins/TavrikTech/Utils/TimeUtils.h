#pragma once
#include "Engine/Time/Time.h"

namespace TimeUtils {

/// Seconds since 1970, UTC, with their fraction.
inline double CurrentTimestamp() {
    constexpr std::int64_t Epoch = 621'355'968'000'000'000;
    return double(Time::UtcTicks() - Epoch) / double(Time::TicksPerSecond);
}

}    // namespace TimeUtils
