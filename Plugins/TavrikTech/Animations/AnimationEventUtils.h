/*
 * Calls wired events by their place in a list: one list goes without arguments, and four have
 * entries that carry an int, a float, a string or an object. The typed calls share one template,
 * which checks the index, chooses between the entry's own data and the list's global value, and
 * passes that on. The calls for whole lists go through the same indexed methods in list order, so
 * they follow the same rules.
 */
#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

/// Lets the events of animation clips call whatever content wires to them: the clip names an operation of this
/// component and the place of the event in its list. Arguments come from here, never from the clip.
class AnimationEventUtils : public Component {
public:
    void InvokeEventAt(int index);
    void InvokeIntEventAt(int index) { Invoke(_intEvents, index, _useGlobalIntData, _globalIntData); }
    void InvokeFloatEventAt(int index) { Invoke(_floatEvents, index, _useGlobalFloatData, _globalFloatData); }
    void InvokeStringEventAt(int index) { Invoke(_stringEvents, index, _useGlobalStringData, _globalStringData); }
    void InvokeObjectEventAt(int index) { Invoke(_objectEvents, index, _useGlobalObjectData, _globalObjectData); }

    void InvokeAllEvents() { InvokeAll(_events, &AnimationEventUtils::InvokeEventAt); }
    void InvokeAllIntEvents() { InvokeAll(_intEvents, &AnimationEventUtils::InvokeIntEventAt); }
    void InvokeAllFloatEvents() { InvokeAll(_floatEvents, &AnimationEventUtils::InvokeFloatEventAt); }
    void InvokeAllStringEvents() { InvokeAll(_stringEvents, &AnimationEventUtils::InvokeStringEventAt); }
    void InvokeAllObjectEvents() { InvokeAll(_objectEvents, &AnimationEventUtils::InvokeObjectEventAt); }

    FIELDS(Component, _events, _useGlobalIntData, _globalIntData, _intEvents, _useGlobalFloatData, _globalFloatData,
           _floatEvents, _useGlobalStringData, _globalStringData, _stringEvents, _useGlobalObjectData,
           _globalObjectData, _objectEvents)
    OPERATIONS(InvokeEventAt, InvokeIntEventAt, InvokeFloatEventAt, InvokeStringEventAt, InvokeObjectEventAt,
               InvokeAllEvents, InvokeAllIntEvents, InvokeAllFloatEvents, InvokeAllStringEvents, InvokeAllObjectEvents)

private:
    using Wires = std::vector<Wire>;
    template <class T>
    struct EventTuple : Record {
        bool UseDifferentData = false;    // than the others
        T Data{};
        Wires Event;
        FIELDS(Record, UseDifferentData, Data, Event)
    };

    bool Has(std::size_t count, int index) const;
    template <class T>
    void Invoke(const std::vector<EventTuple<T>>& events, int index, bool usesGlobal, const T& global) {
        if (!Has(events.size(), index)) return;
        const EventTuple<T>& event = events[std::size_t(index)];
        // An entry's own Data counts only in a list of at least two, and only if the entry asks
        // for it or the global value is switched off. A single entry gets the global value in any
        // case: with Data 5 and a global 3 it passes 3.
        const bool isOwn = events.size() > 1 && (event.UseDifferentData || !usesGlobal);
        const T& data = isOwn ? event.Data : global;
        // Numbers travel as double, so int and float events send the same kind of argument;
        // strings and objects keep their type.
        if constexpr (std::is_arithmetic_v<T>) {
            CallWires(event.Event, Argument(double(data)));
        } else {
            CallWires(event.Event, Argument(data));
        }
    }
    template <class Events>
    void InvokeAll(const Events& events, void (AnimationEventUtils::*invokeAt)(int)) {
        // The size is read anew each round, so the loop notices when a called wire changes the
        // list's length.
        for (int i = 0; i < int(events.size()); ++i) (this->*invokeAt)(i);
    }

    std::vector<Wires> _events;
    bool _useGlobalIntData = true, _useGlobalFloatData = true, _useGlobalStringData = true, _useGlobalObjectData = true;
    int _globalIntData = 0;
    float _globalFloatData = 0;
    std::string _globalStringData;
    Ref<Object> _globalObjectData;    // in the scene, or an asset
    std::vector<EventTuple<int>> _intEvents;
    std::vector<EventTuple<float>> _floatEvents;
    std::vector<EventTuple<std::string>> _stringEvents;
    std::vector<EventTuple<Ref<Object>>> _objectEvents;
};
