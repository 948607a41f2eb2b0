#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/System/Haptics.h"

/// Lets buttons and animations be felt. Switches wire their own state to it, all others `true`:
///     "clicked": [["/", "VibrationHaptic.Haptic", true]]
class VibrationHaptic : public Component {
public:
    void Haptic(bool isOn);

    FIELDS(Component, _type)
    OPERATIONS(Haptic)

private:
    HapticType _type = HapticType::Selection;
};
