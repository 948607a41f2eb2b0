#pragma once
#include <functional>
#include <memory>

#include "Engine/Core/Curve.h"
#include "Engine/Time/Sequence.h"

enum class Ease {
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InBack, OutBack, InOutBack,
    Flash    // back and forth, `strength` times
};
enum class LoopType { Restart, Yoyo };

class TweenState;

/// Changes values over time. Refers to a running tween, and may be empty; what is set on an ended one is ignored.
///
///     ScaleTo(_flame, 0, 0.3f).SetEase(Ease::InBack).OnComplete([this] { … });
///     co_await MoveTo(_leaf, place, 0.5f);
///
/// Tweens run in the order in which they were made, so the last writer of a value wins. They read their start at their
/// first update, in the frame in which they were made. If the target has gone, they end silently.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

    // Quadratic out unless set. Strength is the overshoot of Back and the count of Flash.
    Tween& SetEase(Ease ease, float strength = 1.70158f);
    Tween& SetEase(Curve curve);
    Tween& SetDelay(float seconds);
    /// -1 is without end.
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);
    /// The goal counts from the start value.
    Tween& SetRelative();
    /// Runs by the real clock, also at time scale 0.
    Tween& SetRealTime();
    /// For KillTagged and CompleteTagged.
    Tween& SetTag(const Object* tag);
    /// Starts from this value, which is set at once.
    template <class T>
    Tween& From(T value);
    Tween& OnUpdate(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    /// Runs at every end except a silent one: completed or killed.
    Tween& OnKill(std::function<void()> callback);

    bool IsRunning() const;
    void Pause();
    void Play();
    /// To a time after the delay, without ending it.
    void GoTo(float seconds);
    void Kill();
    /// Jumps to the end; completion callbacks run.
    void Complete();
    /// Runs anew from one value to another; no new delay. A negative duration keeps the old one.
    template <class T>
    void ChangeValues(T from, T to, float duration = -1);

    bool await_ready() const { return !IsRunning(); }
    void await_suspend(Sequence::Place place) const;
    void await_resume() const {}

    const std::shared_ptr<TweenState>& State() const { return _state; }

private:
    std::shared_ptr<TweenState> _state;
};

/// Several tweens in one: one after the other, or at given times. Loops, delays and callbacks are set on the whole.
class TweenGroup : public Tween {
public:
    TweenGroup();
    TweenGroup& Append(const Tween& tween);
    /// Beside the one added last.
    TweenGroup& Join(const Tween& tween);
    TweenGroup& Insert(float seconds, const Tween& tween);
    TweenGroup& AppendPause(float seconds);
    TweenGroup& AppendCall(std::function<void()> call);
};

void KillTagged(const Object* tag);
void CompleteTagged(const Object* tag);

namespace Tweens {
void Step();
}

/// One running tween. Derived by TweenOf for each type of value.
class TweenState {
public:
    virtual ~TweenState() = default;

    Ref<Object> target;
    Ref<Object> tag;
    float duration = 0, delay = 0, strength = 1.70158f;
    double elapsed = 0;    // the delay included
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::OutQuad;
    std::unique_ptr<Curve> curve;
    bool isRelative = false, isRealTime = false, isPaused = false, isInGroup = false;
    bool hasStarted = false, isCompleting = false, hasEnded = false;
    std::int64_t madeIn = 0;
    std::function<void()> onUpdate, onComplete, onKill;
    Waiters waiters;

    /// Reads the start value.
    virtual void Begin() = 0;
    /// `part` is eased, and may go beyond 0 and 1.
    virtual void Apply(float part) = 0;
    /// Sets the values of this time after the delay.
    virtual void Show(double seconds);
    virtual float Length() const { return duration; }
    /// Ends it without its completion callback; silently, nobody hears of it but those who wait for it.
    virtual void End(bool isSilent);

    double FullLength() const { return loops < 0 ? Math::Infinity : double(Length()) * loops; }
    float Eased(float part) const;
};

/// How values go from one to another. Whole numbers are rounded.
template <class T>
T Between(const T& from, const T& to, float part) {
    if constexpr (std::is_integral_v<T>) {
        return T(Numbers::ToLong(std::nearbyint(double(from) + (double(to) - double(from)) * part)));
    } else if constexpr (std::is_same_v<T, Color>) {
        return Color::Mix(from, to, part);
    } else if constexpr (std::is_same_v<T, Quaternion>) {
        return glm::slerp(from, to, part);
    } else {
        return from + (to - from) * part;
    }
}

template <class T>
class TweenOf : public TweenState {
public:
    std::function<T()> get;
    std::function<void(T)> set;
    T from{}, to{}, goal{};
    bool hasFrom = false;

    void Begin() override {
        if (!hasFrom) from = get();
        if constexpr (requires(T a) { a + a; }) {
            goal = isRelative ? T(from + to) : to;
        } else {
            goal = to;
        }
    }
    void Apply(float part) override { set(Between(from, goal, part)); }
};

Tween Start(std::shared_ptr<TweenState> state, const Object* target, float duration);

/// Changes any value that can be read and set. The target ends it when it goes; it may be null.
template <class T>
Tween TweenTo(const Object* target, std::type_identity_t<std::function<T()>> get,
              std::type_identity_t<std::function<void(T)>> set, std::type_identity_t<T> to, float duration) {
    auto state = std::make_shared<TweenOf<T>>();
    state->get = std::move(get);
    state->set = std::move(set);
    state->to = to;
    return Start(std::move(state), target, duration);
}

template <class T>
Tween& Tween::From(T value) {
    if (auto* state = dynamic_cast<TweenOf<T>*>(_state.get())) {
        state->from = value;
        state->hasFrom = true;
        state->set(value);
    }
    return *this;
}

template <class T>
void Tween::ChangeValues(T from, T to, float duration) {
    auto* state = dynamic_cast<TweenOf<T>*>(_state.get());
    if (!state || state->hasEnded) return;
    state->from = from;
    state->to = to;
    state->hasFrom = true;
    state->hasStarted = false;
    if (duration >= 0) state->duration = duration;
    state->elapsed = std::min<double>(state->elapsed, state->delay);
}
