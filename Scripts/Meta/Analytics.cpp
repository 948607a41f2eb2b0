/*
 * Counts play time as the saved total plus the seconds since it was loaded. Pausing saves, and
 * coming back loads again, which leaves the pause out.
 */
#include "Scripts/Meta/Analytics.h"

#include "Engine/Core/Numbers.h"
#include "Engine/System/Preferences.h"
#include "Engine/Time/Time.h"

COMPONENT(Analytics)

namespace {

std::int64_t Now() { return Time::UtcTicks() / Time::TicksPerSecond; }

}    // namespace

std::int64_t Analytics::GetTotalGameplayTime() const {
    // With 100 saved, resumed at second 5000, second 5030 gives 130.
    return _currentGameplayTime + Now() - _gameplayResumedTimestamp;
}

void Analytics::OnPause(bool isPaused) {
    if (isPaused) {
        SaveTotalGameplayTime();
    } else {
        LoadTotalGameplayTime();
    }
}

void Analytics::LoadTotalGameplayTime() {
    _currentGameplayTime = Numbers::ToWhole(Preferences::GetText(CurrentGameplayTimeKey)).value_or(0);
    _gameplayResumedTimestamp = Now();
}

void Analytics::SaveTotalGameplayTime() {
    // The fields stay unchanged, so saving twice does not add the same stretch twice.
    Preferences::SetText(CurrentGameplayTimeKey, Numbers::ToText(GetTotalGameplayTime()));
    Preferences::Flush();
}
