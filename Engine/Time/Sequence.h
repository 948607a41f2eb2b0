#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "Engine/Core/Object.h"

// Things that take time, written as one function to be read from top to bottom:
//
//     Sequence Door::OpenSequence(float delay) {
//         co_await Seconds(delay);
//         co_await MoveTo(_leaf, _openPlace, 0.5f);
//         _isOpen = true;
//     }
//     _opening.Start(OpenSequence(1), this);
//
// Write them as members of an Object or as free functions, with parameters by value; never as lambdas.

/// When in a frame a sequence goes on. Slow ones do so every seventh of a second.
enum class Segment { Frame, Late, Physics, RealTime, Slow };
constexpr int SegmentCount = 5;

struct RunningSequence;
using RunningPointer = std::shared_ptr<RunningSequence>;

class [[nodiscard]] Sequence {
public:
    class promise_type;
    using Place = std::coroutine_handle<promise_type>;

    class promise_type {
    public:
        promise_type() = default;
        /// A member of an object keeps that object's memory while it runs.
        template <class First, class... Rest>
        promise_type(First& first, Rest&...) {
            // GCC 12 takes First for a reference.
            if constexpr (std::is_base_of_v<Object, std::remove_reference_t<First>>) Pin(first);
        }
        promise_type(const promise_type&) = delete;
        ~promise_type();

        Sequence get_return_object() { return Sequence(Place::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        struct BackToCaller {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(Place ended) noexcept {
                const auto caller = ended.promise().caller;
                return caller ? std::coroutine_handle<>(caller) : std::noop_coroutine();
            }
            void await_resume() noexcept {}
        };
        BackToCaller final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        RunningSequence* running = nullptr;
        Place caller;
        std::exception_ptr error;

    private:
        void Pin(const Object& object);
        Life* _pinned = nullptr;
    };

    Sequence(Sequence&& other) noexcept : _place(std::exchange(other._place, nullptr)) {}
    Sequence& operator=(Sequence&& other) noexcept {
        std::swap(_place, other._place);
        return *this;
    }
    ~Sequence() {
        if (_place) _place.destroy();
    }

    // Awaited by another one, it becomes part of that one.
    bool await_ready() const { return false; }
    Place await_suspend(Place caller) {
        _place.promise().caller = caller;
        _place.promise().running = caller.promise().running;
        return _place;
    }
    void await_resume() {
        if (_place.promise().error) std::rethrow_exception(_place.promise().error);
    }

private:
    friend struct RunningSequence;
    explicit Sequence(Place place) : _place(place) {}
    Place _place;
};

/// Sequences that wait for something to end. Whatever ends, however it ends, must release them.
class Waiters {
public:
    Waiters() = default;
    Waiters(const Waiters&) {}
    Waiters& operator=(const Waiters&) { return *this; }
    ~Waiters() { Release(); }
    void Add(Sequence::Place place);
    void Release();

private:
    std::vector<RunningPointer> _sequences;
};

/// Refers to a started sequence, and may be empty.
class SequenceHandle {
public:
    SequenceHandle() = default;
    explicit SequenceHandle(RunningPointer running) : _running(std::move(running)) {}

    bool IsRunning() const;
    /// One that stops itself goes on to its next wait, and no further.
    void Stop();
    /// Stops what the handle held, and holds the new sequence already during its first step.
    /// The owner ends it once destroyed, or if inactive when the sequence is due. Null: nobody owns it.
    void Start(Sequence sequence, const Object* owner, Segment segment = Segment::Frame);

    friend bool operator==(const SequenceHandle&, const SequenceHandle&) = default;

    bool await_ready() const { return !IsRunning(); }
    void await_suspend(Sequence::Place place) const;
    void await_resume() const {}

private:
    RunningPointer _running;
};

/// Starts a sequence; its first step runs before this returns.
SequenceHandle Run(Sequence sequence, const Object* owner, Segment segment = Segment::Frame);
/// Ends every sequence that the object owns.
void StopAll(const Object* owner);

// What a sequence can wait for, besides handles, tweens, answers and other sequences.

struct FrameWait {
    bool await_ready() const { return false; }
    void await_suspend(Sequence::Place place) const;
    void await_resume() const {}
};
/// Until the next frame; in another segment, until its next step.
inline FrameWait NextFrame() { return {}; }

struct TimeWait {
    double seconds;
    bool await_ready() const { return false; }
    void await_suspend(Sequence::Place place) const;
    void await_resume() const {}
};
/// Real seconds in the real-time segment, game time elsewhere. Even 0 costs one frame.
inline TimeWait Seconds(double seconds) { return {seconds}; }

struct FrameEndWait {
    bool await_ready() const { return false; }
    void await_suspend(Sequence::Place place) const;
    void await_resume() const {}
};
/// Until this frame has been laid out and drawn.
inline FrameEndWait EndOfFrame() { return {}; }

class TestWait {
public:
    bool await_ready() { return Test(); }
    void await_suspend(Sequence::Place place);
    void await_resume() const {}
    virtual bool Test() = 0;
    virtual ~TestWait() = default;
};
template <class Function>
class TestWaitFor final : public TestWait {
public:
    explicit TestWaitFor(Function test) : _test(std::move(test)) {}
    bool Test() override { return _test(); }

private:
    Function _test;
};
/// Tests at once, then once a frame. Costs nothing when it is true at once.
/// Capture locals by reference, they outlive the wait: GCC 12 destroys a captured Ref or string twice.
template <class Function>
TestWaitFor<Function> Until(Function test) {
    static_assert(std::is_trivially_destructible_v<Function>, "capture it by reference");
    return TestWaitFor<Function>(std::move(test));
}

/// A result that comes later, perhaps from outside the game: a popup, a service. Copies share it.
template <class T>
class Answer {
public:
    bool IsGiven() const { return _state->value.has_value(); }
    /// Only when given.
    const T& Value() const { return _state->value.value(); }
    /// The first answer counts.
    void Give(T value) {
        if (IsGiven()) return;
        _state->value = std::move(value);
        _state->waiters.Release();
    }

    bool await_ready() const { return IsGiven(); }
    void await_suspend(Sequence::Place place) const { _state->waiters.Add(place); }
    T await_resume() const { return Value(); }

private:
    struct State {
        std::optional<T> value;
        Waiters waiters;
    };
    std::shared_ptr<State> _state = std::make_shared<State>();
};

/// What the frame loop calls.
namespace Sequences {
void Step(Segment segment);
/// Lets those go on whose tween, handle or answer has ended since their step.
void StepReleased(Segment segment);
void StepFrameEnd();
void EndAll();
}    // namespace Sequences
