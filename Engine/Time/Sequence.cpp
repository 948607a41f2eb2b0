/*
 * Runs coroutines side by side on one scheduler. A started sequence is wrapped in a
 * RunningSequence, and the waits below file a shared pointer to it in a list of its segment or of
 * the frame's end. Step gathers those that are due, sorts them by when they were started and
 * resumes each up to its next wait. Two linked lists, one of the world and one for each owner, let
 * EndAll and StopAll find what runs. An ended sequence may still stand in a waiting list; hasEnded
 * makes later passes skip it.
 */
#include "Engine/Time/Sequence.h"

#include <algorithm>
#include <queue>

#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Time/Time.h"

/// A place in a list of running sequences that needs no memory of its own.
struct Link {
    RunningSequence *previous = nullptr, *next = nullptr;

    void Join(RunningSequence*& first, RunningSequence& self, Link RunningSequence::*link);
    void Leave(RunningSequence** first, Link RunningSequence::*link);
};

// Handles, waiting lists and the step in progress share ownership of it, while the linked lists
// hold plain pointers that End must remove. isStopped is the request and hasEnded the fact; they
// differ only while a stopped sequence finishes its step.
struct RunningSequence : std::enable_shared_from_this<RunningSequence> {
    Sequence sequence;
    // May lie in an inner sequence that this one awaits, so resuming goes straight to the
    // innermost wait.
    Sequence::Place place;    // where it goes on
    Segment segment;
    Ref<Object> owner;
    std::int64_t order;    // sequences of one segment go on in the order in which they were started
    std::int64_t waitsSince = 0;
    TestWait* test = nullptr;
    bool isStepping = false, isStopped = false, hasEnded = false;
    Waiters waiters;
    Link all, siblings;    // those of the world, and those of the same owner

    RunningSequence(Sequence s, const Object* o, Segment segment);

    /// Its owner has gone or is inactive: it ends when it is due.
    bool IsAbandoned() const { return owner.IsSet() && !(owner && owner->IsActiveInScene()); }

    void Stop() {
        if (isStopped) return;
        isStopped = true;
        // A coroutine must not be destroyed while it runs. If it stops itself, Step ends it after
        // resume has returned.
        if (!isStepping) End();
    }

    void End();
    void Step() {
        if (isStepping || hasEnded) return;
        if (isStopped || IsAbandoned()) {
            End();
            return;
        }
        // The step may drop the last other pointer to this object, for instance by starting
        // something new in its handle.
        const RunningPointer keep = shared_from_this();
        isStepping = true;
        place.resume();
        isStepping = false;
        const auto& promise = sequence._place.promise();
        // Asks the outermost sequence, not place: an inner one that finishes goes back to its
        // caller within the same resume.
        if (sequence._place.done()) {
            if (promise.error) {
                Guarded("sequence", owner.Remains(), [&] { std::rethrow_exception(promise.error); });
            }
            End();
        } else if (isStopped) {
            End();
        }
    }
};

namespace {

// A priority queue puts the greatest on top, so the comparison is reversed: the earliest time
// comes first, and for equal times the one started first.
struct Timed {
    double until;
    RunningPointer running;
    bool operator<(const Timed& other) const {
        return until != other.until ? until > other.until : running->order > other.running->order;
    }
};

/// Sequences of one segment, by what they wait for. Only those that are due cost anything.
struct Waiting {
    std::vector<RunningPointer> frame, tests, released;
    std::priority_queue<Timed> timed;
    std::vector<RunningPointer> due;    // kept for its memory
};

struct Scheduler {
    std::int64_t lastOrder = 0;
    RunningSequence* first = nullptr;
    Waiting segments[SegmentCount];
    std::vector<RunningPointer> frameEnd;
};
PerWorld<Scheduler> scheduler;

// Sums of frames of 1/60 s fall short of round numbers by a little.
constexpr double TimeTolerance = 1e-5;

double Clock(Segment segment) { return segment == Segment::RealTime ? Time::RealNow() : Time::Now(); }

// Callers move the list out of the scheduler beforehand, because a step may file new waits there
// while this loop runs.
void StepInOrder(std::vector<RunningPointer>& due) {
    const auto inOrder = [](const RunningPointer& a, const RunningPointer& b) { return a->order < b->order; };
    if (!std::is_sorted(due.begin(), due.end(), inOrder)) std::sort(due.begin(), due.end(), inOrder);
    for (const RunningPointer& running : due) running->Step();
    due.clear();
}

// Finds the running sequence through the promise. An inner sequence was given that pointer by its
// caller when it was awaited.
RunningSequence& Pause(Sequence::Place place) {
    RunningSequence& running = *place.promise().running;
    running.place = place;
    running.waitsSince = Time::Frame();
    return running;
}

Waiting& PlaceFor(const RunningSequence& running) { return scheduler->segments[int(running.segment)]; }

}    // namespace

// The member pointer chooses which of the two lists is meant. New ones go to the front, where
// previous stays null.
void Link::Join(RunningSequence*& first, RunningSequence& self, Link RunningSequence::*link) {
    next = first;
    if (next) (next->*link).previous = &self;
    first = &self;
}

// A null first means that the owner holding the list's head is gone; the neighbours must still be
// joined to each other.
void Link::Leave(RunningSequence** first, Link RunningSequence::*link) {
    if (previous) {
        (previous->*link).next = next;
    } else if (first) {
        *first = next;
    }
    if (next) (next->*link).previous = previous;
}

RunningSequence::RunningSequence(Sequence s, const Object* o, Segment segment)
    : sequence(std::move(s)),
      place(sequence._place),
      segment(segment),
      owner(const_cast<Object*>(o)),
      order(++scheduler->lastOrder) {
    place.promise().running = this;
    all.Join(scheduler->first, *this, &RunningSequence::all);
    if (o) siblings.Join(LifeAccess::Of(*o).sequences, *this, &RunningSequence::siblings);
}

void RunningSequence::End() {
    if (hasEnded) return;
    const RunningPointer keep = shared_from_this();
    // Set before anything is released or destroyed, so that a Stop or End reached from there
    // returns at once.
    isStopped = hasEnded = true;
    all.Leave(&scheduler->first, &RunningSequence::all);
    if (owner.IsSet()) {
        Object* remains = owner.Remains();
        siblings.Leave(remains ? &LifeAccess::Of(*remains).sequences : nullptr, &RunningSequence::siblings);
    }
    waiters.Release();
    // Last: destroying what the sequence holds may do anything.
    const Sequence ended = std::move(sequence);
}

void Sequence::promise_type::Pin(const Object& object) {
    _pinned = &LifeAccess::Of(object);
    ++_pinned->pins;
}

Sequence::promise_type::~promise_type() {
    if (_pinned) --_pinned->pins;
}

void FrameWait::await_suspend(Sequence::Place place) const {
    RunningSequence& running = Pause(place);
    PlaceFor(running).frame.push_back(running.shared_from_this());
}

void TimeWait::await_suspend(Sequence::Place place) const {
    RunningSequence& running = Pause(place);
    PlaceFor(running).timed.push({Clock(running.segment) + seconds, running.shared_from_this()});
}

void FrameEndWait::await_suspend(Sequence::Place place) const {
    scheduler->frameEnd.push_back(Pause(place).shared_from_this());
}

void TestWait::await_suspend(Sequence::Place place) {
    RunningSequence& running = Pause(place);
    // The test lives in the suspended coroutine, so this pointer holds until that is resumed or
    // destroyed.
    running.test = this;
    PlaceFor(running).tests.push_back(running.shared_from_this());
}

void Waiters::Add(Sequence::Place place) { _sequences.push_back(Pause(place).shared_from_this()); }

void Waiters::Release() {
    // Nothing is resumed here, only queued, so the caller's code is not interrupted by that of the
    // waiting sequences.
    for (RunningPointer& running : std::exchange(_sequences, {})) {
        if (!running->hasEnded) PlaceFor(*running).released.push_back(std::move(running));
    }
}

bool SequenceHandle::IsRunning() const { return _running && !_running->isStopped; }

void SequenceHandle::Stop() {
    // The copy keeps the sequence alive even if its end changes or destroys this handle.
    if (const RunningPointer running = _running) running->Stop();
}

void SequenceHandle::Start(Sequence sequence, const Object* owner, Segment segment) {
    Stop();
    const auto running = std::make_shared<RunningSequence>(std::move(sequence), owner, segment);
    _running = running;    // the first step may already start another one in this handle, or destroy it
    running->Step();
}

// An empty handle never gets here, since await_ready is true for it.
void SequenceHandle::await_suspend(Sequence::Place place) const { _running->waiters.Add(place); }

SequenceHandle Run(Sequence sequence, const Object* owner, Segment segment) {
    SequenceHandle handle;
    handle.Start(std::move(sequence), owner, segment);
    return handle;
}

void StopAll(const Object* owner) {
    if (!owner) return;
    // Collected first, because Stop unlinks the entries that the loop walks along.
    std::vector<RunningPointer> owned;
    for (RunningSequence* running = LifeAccess::Of(*owner).sequences; running; running = running->siblings.next) {
        owned.push_back(running->shared_from_this());
    }
    for (const RunningPointer& running : owned) running->Stop();
}

namespace Sequences {

void Step(Segment segment) {
    Waiting& waiting = scheduler->segments[int(segment)];
    const std::int64_t frame = Time::Frame();
    std::vector<RunningPointer> due = std::move(waiting.due);

    // Those that began to wait in this frame have to wait for the next one.
    const auto take = [&](std::vector<RunningPointer>& from, auto isDue) {
        std::vector<RunningPointer> looked = std::move(from);    // a test may start others
        from.clear();
        std::size_t kept = 0;
        for (RunningPointer& running : looked) {
            if (running->hasEnded) continue;
            // Seconds(0) awaited in frame 7 is due by the clock at once, yet this rule for all
            // waits holds it until frame 8.
            if (running->waitsSince < frame && isDue(*running)) {
                due.push_back(std::move(running));
            } else {
                // Moves those that stay to the front in their order; resize then cuts off the
                // rest.
                std::swap(looked[kept++], running);
            }
        }
        looked.resize(kept);
        looked.insert(looked.end(), from.begin(), from.end());
        from = std::move(looked);
    };
    take(waiting.frame, [](RunningSequence&) { return true; });
    // A wait until 1.0 is due at a clock of 0.999995, since the tolerance makes that 1.000005.
    const double now = Clock(segment) + TimeTolerance;
    std::vector<Timed> early;
    while (!waiting.timed.empty() && waiting.timed.top().until <= now) {
        const Timed& next = waiting.timed.top();
        if (!next.running->hasEnded) {
            if (next.running->waitsSince < frame) {
                due.push_back(next.running);
            } else {
                // Set aside and pushed back after the loop; left on top, it would hide the others
                // that are due.
                early.push_back(next);
            }
        }
        waiting.timed.pop();
    }
    for (Timed& timed : early) waiting.timed.push(std::move(timed));
    take(waiting.tests, [](RunningSequence& running) {
        if (running.IsAbandoned()) return true;    // what the test looks at may have gone with the owner
        bool isTrue = true;    // a failing test ends the wait; the sequence goes on or fails by itself
        Guarded("waiting", running.owner.Remains(), [&] { isTrue = running.test->Test(); });
        return isTrue;
    });

    // One sort over all three kinds of wait, so the order of starting counts whatever each waited
    // for.
    StepInOrder(due);
    waiting.due = std::move(due);
    StepReleased(segment);
}

void StepReleased(Segment segment) {
    Waiting& waiting = scheduler->segments[int(segment)];
    // A step may end a sequence for which others wait. Such a chain runs out within this one call.
    while (!waiting.released.empty()) {
        std::vector<RunningPointer> due = std::exchange(waiting.released, {});
        StepInOrder(due);
    }
}

void StepFrameEnd() {
    // One that waits for the frame's end again during these steps lands in the emptied list, for
    // the next call.
    std::vector<RunningPointer> due = std::exchange(scheduler->frameEnd, {});
    StepInOrder(due);
}

// Call it from outside any step: a stepping sequence is only marked by Stop and would stay first
// in the list. Sequences started while others end are stopped too.
void EndAll() {
    while (RunningSequence* running = scheduler->first) running->Stop();
}

}    // namespace Sequences
