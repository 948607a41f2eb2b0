/*
 * Tests how an Event keeps its handlers when they are doubled, removed, changed during a raise or
 * outlived by the event. Counters raised by the handlers tell who was called, and how often.
 */
#include "Engine/Core/Event.h"

#include "Tests/TestWorld.h"

namespace {

class Bell : public Object {
public:
    void Ring(int times) { rung += times; }
    void RingOnce(int) { ++rung; }
    void RingAndLeave(int) {
        ++rung;
        event->Remove(this, &Bell::RingAndLeave);
        event->Add(this, &Bell::Ring);
    }
    int rung = 0;
    Event<int>* event = nullptr;
};

TEST(Event, TellsHandlersApartByObjectAndOperation) {
    Event<int> event;
    Bell a, b;
    event.Add(&a, &Bell::Ring);
    event.Add(&a, &Bell::Ring);
    event.Add(&b, &Bell::Ring);
    event.Add(&a, &Bell::RingOnce);

    event.Remove(&a, &Bell::Ring);    // one of the two
    // One Ring of 10 and one RingOnce make 11.
    event.Raise(10);
    EXPECT_EQ(a.rung, 11);
    EXPECT_EQ(b.rung, 10);

    event.Add(&a, &Bell::Ring);
    event.RemoveAll(&a, &Bell::Ring);
    event.Raise(10);
    EXPECT_EQ(a.rung, 12);
}

TEST(Event, MayChangeWhileItIsRaised) {
    Event<int> event;
    Bell bell;
    bell.event = &event;
    event.Add(&bell, &Bell::RingAndLeave);
    event.Raise(10);
    EXPECT_EQ(bell.rung, 1) << "what was added waits for the next raise";
    // Ring, added in the first raise, now adds its 10.
    event.Raise(10);
    EXPECT_EQ(bell.rung, 11);
}

TEST(Event, ForgetsDestroyedListeners) {
    Event<int> event;
    int others = 0;
    {
        Bell bell;
        event.Add(&bell, &Bell::Ring);
        // A null object ties the handler to no listener, so it stays when the bell goes.
        event.Add(static_cast<Object*>(nullptr), [&others](int) { ++others; });
    }
    event.Raise(1);
    EXPECT_EQ(others, 1);
}

}    // namespace
