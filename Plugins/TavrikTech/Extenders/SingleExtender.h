#pragma once
#include "Plugins/TavrikTech/Extenders/NumberExtender.h"

namespace SingleExtender {

CLAMPS_FOR(float)

/// The nearest multiple of `precision`, halves to the even one.
inline float Round(float value, float precision = 1) { return std::nearbyint(value / precision) * precision; }

}    // namespace SingleExtender
