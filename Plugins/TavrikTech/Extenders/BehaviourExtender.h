#pragma once
#include "Engine/Time/Sequence.h"
#include "Engine/Time/Time.h"

/// Waits that give up. Tweens, other sequences and plain conditions are awaited as they are.
///
///     if (co_await BehaviourExtender::WaitUntil([this] { return _isOpen; }, 5)) Log::Warning("The door is stuck");
namespace BehaviourExtender {

/// Results in whether it gave up. Time is looked at first: what comes true in the same frame comes too late.
template <class Predicate>
class Wait final : public TestWait {
public:
    Wait(Predicate isOver, float timeout) : _isOver(std::move(isOver)), _end(Time::Now() + timeout) {}

    bool HasTimedOut() const { return _hasTimedOut; }
    bool await_resume() const { return _hasTimedOut; }
    bool Test() override {
        _hasTimedOut = Time::Now() >= _end;
        return _hasTimedOut || _isOver();
    }

private:
    Predicate _isOver;
    double _end;
    bool _hasTimedOut = false;
};

/// `timeout` counts seconds of game time from now on. As with Until, capture locals by reference.
template <class Predicate>
auto WaitUntil(Predicate predicate, float timeout) {
    static_assert(std::is_trivially_destructible_v<Predicate>, "capture it by reference");
    return Wait(std::move(predicate), timeout);
}
template <class Predicate>
auto WaitWhile(Predicate predicate, float timeout) {
    return WaitUntil([predicate = std::move(predicate)] { return !predicate(); }, timeout);
}
inline auto WaitEnd(SequenceHandle sequence, float timeout) {
    return Wait([sequence = std::move(sequence)] { return !sequence.IsRunning(); }, timeout);
}

}    // namespace BehaviourExtender
