/*
 * Holds a switch and an event for each world; Pulse raises the event while the switch is on, but
 * never for HapticType::None.
 */
#include "Engine/System/Haptics.h"

#include "Engine/Core/PerWorld.h"

namespace {
struct State {
    bool isEnabled = true;
    Event<HapticType> pulsed;
};
PerWorld<State> state;
}    // namespace

bool Haptics::IsEnabled() { return state->isEnabled; }
void Haptics::SetEnabled(bool isEnabled) { state->isEnabled = isEnabled; }
Event<HapticType>& Haptics::Pulsed() { return state->pulsed; }

void Haptics::Pulse(HapticType type) {
    if (state->isEnabled && type != HapticType::None) state->pulsed.Raise(type);
}
