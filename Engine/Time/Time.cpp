/*
 * Keeps the clocks of one world. Advance moves game time, real time and a simulated date together,
 * and Now, Delta and their like only read what it left. The date follows the system clock until
 * SimulateDate or SkipDate makes it a simulated one.
 */
#include "Engine/Time/Time.h"

#include <chrono>
#include <optional>

#include "Engine/Core/PerWorld.h"

namespace {

struct Clocks {
    double now = 0, realNow = 0;
    float delta = 0, realDelta = 0, scale = 1;
    std::int64_t frame = 0;
    // Kept apart from the start, as a double near 6e17 ticks could only step by 128.
    std::optional<double> simulatedSeconds;    // since simulatedFrom
    std::int64_t simulatedFrom = 0;
};
PerWorld<Clocks> clocks;

constexpr std::int64_t TicksAt1970 = 621'355'968'000'000'000;

}    // namespace

namespace Time {

double Now() { return clocks->now; }
float Delta() { return clocks->delta; }
double RealNow() { return clocks->realNow; }
float RealDelta() { return clocks->realDelta; }
std::int64_t Frame() { return clocks->frame; }
float Scale() { return clocks->scale; }
// NaN fails the comparison and becomes 0, as negative scales do.
void SetScale(float scale) { clocks->scale = scale > 0 ? scale : 0; }

std::int64_t UtcTicks() {
    if (clocks->simulatedSeconds) {
        return clocks->simulatedFrom + std::int64_t(*clocks->simulatedSeconds * double(TicksPerSecond));
    }
    using HundredNanoseconds = std::chrono::duration<std::int64_t, std::ratio<1, TicksPerSecond>>;
    const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
    return TicksAt1970 + std::chrono::duration_cast<HundredNanoseconds>(since1970).count();
}

void SimulateDate(std::int64_t ticks) {
    clocks->simulatedFrom = ticks;
    clocks->simulatedSeconds = 0;
}

void SkipDate(double seconds) {
    // A real date is first frozen at this moment; from then on only frames and skips move it.
    if (!clocks->simulatedSeconds) SimulateDate(UtcTicks());
    *clocks->simulatedSeconds += seconds;
}

void Advance(float seconds) {
    Clocks& c = *clocks;
    ++c.frame;
    c.realDelta = seconds;
    c.delta = seconds * c.scale;
    c.realNow += c.realDelta;
    c.now += c.delta;
    // Unscaled, so the date runs on at scale 0.
    if (c.simulatedSeconds) *c.simulatedSeconds += seconds;
}

}    // namespace Time
