#pragma once
#include <cstdint>

/// The three clocks: game time, which stops at scale 0; real time, which runs on; and the date.
namespace Time {

/// Seconds of game time since the start; the same during a whole frame.
double Now();
float Delta();
double RealNow();
float RealDelta();
std::int64_t Frame();

float Scale();
/// Belongs to the game: menus set 0. Fast test runs use more frames, never another scale.
void SetScale(float scale);

/// The date: ticks of 100 ns since the year 1, UTC.
constexpr std::int64_t TicksPerSecond = 10'000'000;
std::int64_t UtcTicks();
/// From now on the date moves with the frames, and only with them, from this one on.
void SimulateDate(std::int64_t ticks);
/// Moves a simulated date, as if the player had been away.
void SkipDate(double seconds);

/// Starts a frame of this length. Only the frame loop calls this.
void Advance(float seconds);

}    // namespace Time
