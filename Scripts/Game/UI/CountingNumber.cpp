/*
 * Stores the target at once and lets one tween carry the shown number after it. A count already
 * running is redirected from the number on display, so that nothing jumps or counts twice.
 */
#include "Scripts/Game/UI/CountingNumber.h"

void CountingNumber::JumpTo(int value) {
    _counting.Kill();
    _value = value;
    Show(value);
}

void CountingNumber::CountTo(int value, float duration, float delay) {
    _value = value;
    if (_counting.IsRunning()) {
        _counting.ChangeValues(_displayed, value, duration);
        return;
    }
    _counting = TweenTo<int>(
                    &_owner, [this] { return _displayed; }, [this](int shown) { Show(shown); }, value, duration)
                    .SetDelay(delay)
                    .SetEase(Ease::OutSine);
}

void CountingNumber::Show(int displayed) {
    _displayed = displayed;
    _show(displayed);
}
