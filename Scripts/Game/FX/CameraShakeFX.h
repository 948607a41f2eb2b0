#pragma once
#include "Plugins/TavrikTech/Camera/TargetCamera.h"

/// How something shakes the camera; a field of whatever does. By itself it shakes nothing.
class CameraShakeFX : public Record {
public:
    float Duration = -1;    // seconds; above 0 if it is used
    float Magnitude = 0.25f, Interval = 0.25f;

    bool UsesCameraShake() const { return Duration > 0; }
    void SetUsesCameraShake(bool isUsed) { Duration = isUsed ? 0.1f : -1; }
    void Play() const {
        if (UsesCameraShake()) TargetCamera::Instance().Shake(Duration, Magnitude, Interval);
    }

    FIELDS(Record, Duration, Magnitude, Interval)
};
