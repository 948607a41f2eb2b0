#pragma once
#include <algorithm>

/// How fast goods change hands: one at a time at first, then ever more of them in each step.
class DeliveryRhythm {
public:
    static constexpr float StepTime = 0.075f;    // seconds from step to step

    /// How many go in this step.
    int Amount() const { return _amount; }
    void Next() {
        if (++_steps % StepsToFaster == 0) _amount = std::min(_amount * Acceleration, MaxAmount);
    }
    /// Begins anew with the next kind, but does not count its steps anew.
    void SlowDown() { _amount = 1; }

private:
    static constexpr int StepsToFaster = 10, Acceleration = 4, MaxAmount = 1 << 28;

    int _amount = 1, _steps = 0;
};
