#pragma once
#include <limits>

#include "Engine/Core/Fields.h"
#include "Engine/Core/Random.h"

/// A range from which designers let chance pick, both ends included; or a single value.
template <class Number>
struct MinMax : Record {
    Number Min = 0;
    Number Max = std::numeric_limits<Number>::lowest();    // below Min: there is only Min

    MinMax() = default;
    MinMax(Number constant) : Min(constant) {}
    MinMax(Number min, Number max) : Min(min), Max(max) {}

    float GetRandom() const {
        if (!(Min < Max)) return float(Min);
        return float(Random::Range(Min, std::is_integral_v<Number> ? Max + 1 : Max));
    }

    FIELDS(Record, Min, Max)
};
using MinMaxFloat = MinMax<float>;
using MinMaxInt = MinMax<int>;
