#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Core/PerWorld.h"

/// A moment of the player's own time, which runs on while the game is closed. Empty until somebody stamps it.
struct SaveDate {
    std::int64_t Ticks = 0;    // of 100 ns since the year 1, UTC; below 1: never

    /// Or as if it had been a while ago.
    void SaveNow(std::int64_t secondsAgo = 0);
    void Clear() { Ticks = 0; }
    /// Whole seconds; 0 if it is empty, or later than now.
    std::int32_t ElapsedSeconds() const;
    /// Seconds until this long after the moment: 0 if it is empty or far in the future, below 0 once that has passed.
    double SecondsUntil(double secondsLater) const;

    /// Added to each new stamp: how the debug panel lets time pass.
    static inline PerWorld<std::int64_t> SecondsOffsetOnSave;

    FIELDS(Record, Ticks)
};
