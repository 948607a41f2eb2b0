#pragma once
#include "Engine/Core/Curve.h"

/// A curve that code may also treat as a number: then it is the same at all times.
struct AnimationCurvePlus : Record {
    Curve AnimationCurve{0};

    AnimationCurvePlus() = default;
    AnimationCurvePlus(Curve curve) : AnimationCurve(std::move(curve)) {}
    operator const Curve&() const { return AnimationCurve; }

    /// That of the first key.
    float Value() const { return AnimationCurve.Keys().empty() ? 0 : AnimationCurve.Keys().front().value; }
    void SetValue(float value) { AnimationCurve = Curve(value); }
    float Evaluate(float time) const { return AnimationCurve.At(time); }

    FIELDS(Record, AnimationCurve)
};
