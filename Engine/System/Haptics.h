#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Fields.h"

enum class HapticType {
    Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact, RigidImpact, SoftImpact, None
};
ENUM(HapticType, Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact, RigidImpact, SoftImpact,
     None)

/// Short pulses to be felt in the hand.
namespace Haptics {

bool IsEnabled();
void SetEnabled(bool isEnabled);

void Pulse(HapticType type);
/// For the motor of the device. Desktops have none, so that nobody listens there.
Event<HapticType>& Pulsed();

}    // namespace Haptics
