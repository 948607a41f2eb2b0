#pragma once
#include "Plugins/TavrikTech/Extenders/NumberExtender.h"

namespace Int64Extender {

CLAMPS_FOR(std::int64_t)
inline constexpr auto& RoundToNearest = NumberExtender::RoundToNearest<std::int64_t>;

/// From a table, for 0 to 9999; others count as the nearest of these.
inline const std::string& ToStringNoAlloc(std::int64_t value) {
    return NumberExtender::Digits(int(Range(value, 0, 9999)));
}
/// 1 to 3999, or else nothing.
inline std::string ToRomanString(std::int64_t value) { return NumberExtender::Roman(value); }
/// "1 234 567"
inline std::string ToSpaceCurrency(std::int64_t value) { return Numbers::Grouped(std::to_string(value), ' '); }
/// "1,234,567"
inline std::string ToCommaCurrency(std::int64_t value) { return Numbers::Grouped(std::to_string(value), ','); }
/// "999", "1.9k", "2.5m", then M for 10^9 and B for 10^12; never rounded up.
inline std::string ToShortString(std::int64_t value, bool twoDigits = false) {
    return NumberExtender::Short(value, twoDigits, 'B');
}

}    // namespace Int64Extender
