#pragma once
#include "Plugins/TavrikTech/Extenders/NumberExtender.h"

namespace DoubleExtender {

CLAMPS_FOR(double)

/// From a table, for 0 to 9999 without the fraction; others count as the nearest of these.
const std::string& ToStringNoAlloc(double value);
/// The whole part, if it is 1 to 3999, or else nothing.
std::string ToRomanString(double value);
/// "1 234 568"
std::string ToSpacedString(double value);
/// "999", "1.2K", "3.4M", B, T, then "aa" to "az"; never rounded up from 1000 on, where the decimals always show.
std::string ToShortString(double value, int decimals = 1, bool hasAlwaysDecimals = false);

}    // namespace DoubleExtender
