/*
 * Stamps moments in UTC ticks and measures seconds from them.
 */
#include "Scripts/Game/Utils/SaveDate.h"

#include "Engine/Time/Time.h"

void SaveDate::SaveNow(std::int64_t secondsAgo) {
    Ticks = Time::UtcTicks() + (*SecondsOffsetOnSave - secondsAgo) * Time::TicksPerSecond;
}

std::int32_t SaveDate::ElapsedSeconds() const {
    return Ticks < 1 ? 0 : std::max(Numbers::ToInt(double(Time::UtcTicks() - Ticks) * 1e-7), 0);
}

double SaveDate::SecondsUntil(double secondsLater) const {
    if (Ticks < 1) return 0;
    const double left = secondsLater - double(Time::UtcTicks() - Ticks) * 1e-7;
    // For a wait of 100 s, a stamp 150 s ahead leaves 250 and gives 0; one 50 s ahead leaves 150,
    // which is kept.
    return left > 2 * secondsLater ? 0 : left;    // the clock was wrong: nobody waits for that day to come
}
