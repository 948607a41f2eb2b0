/*
 * Gives one pulse of the set type for true, nothing for false.
 */
#include "Scripts/Game/Utils/VibrationHaptic.h"

COMPONENT(VibrationHaptic)

void VibrationHaptic::Haptic(bool isOn) {
    if (isOn) Haptics::Pulse(_type);
}
