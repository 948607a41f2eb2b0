#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"
#include "Engine/Time/Sequence.h"

/// Calls what is wired to it after a while.
class DelayAction : public Component {
public:
    WiredEvent<> Action;

    /// Does nothing while a delay is under way.
    void StartDelay() { StartDelayOf(Delay); }
    void StartDelayOf(float seconds) { Run(DelaySequence(seconds), this); }
    bool IsRunning() const { return _isRunning; }

    FIELDS(Component, AutoPlay, Delay, Action)
    OPERATIONS(StartDelay, StartDelayOf)

protected:
    void OnActivated() override;
    void OnDeactivated() override { _isRunning = false; }

private:
    Sequence DelaySequence(float delay);

    bool AutoPlay = true;    // each time it is activated
    float Delay = 1;         // seconds of game time
    bool _isRunning = false;
};
