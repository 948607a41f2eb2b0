/*
 * Passes the finger events that an object receives on to listeners, so that other classes can
 * react without being handlers themselves. Each handler method raises the listeners of its own
 * moment and hands them the event by reference, without a copy.
 */
#pragma once
#include <array>

#include "Engine/Core/Event.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Scene/Component.h"

// The value is the index into _listeners, whose size of 6 has to grow with this list.
enum class PointerMoment { Press, Release, Click, BeginDrag, Drag, EndDrag };

/// A touch area that tells others what fingers do on it: relay.On(PointerMoment::Drag).Add(this, &Joystick::OnMove).
class PointerRelay : public Component, public PressHandler, public ReleaseHandler, public ClickHandler, public DragHandler {
public:
    using Listeners = Event<PointerEvent&>;
    Listeners& On(PointerMoment moment) { return _listeners[std::size_t(moment)]; }
    /// Forgets all listeners.
    void Clear() {
        for (Listeners& each : _listeners) each.Clear();
    }

    void OnPress(PointerEvent& event) override { On(PointerMoment::Press).Raise(event); }
    void OnRelease(PointerEvent& event) override { On(PointerMoment::Release).Raise(event); }
    void OnClick(PointerEvent& event) override { On(PointerMoment::Click).Raise(event); }
    void OnBeginDrag(PointerEvent& event) override { On(PointerMoment::BeginDrag).Raise(event); }
    void OnDrag(PointerEvent& event) override { On(PointerMoment::Drag).Raise(event); }
    void OnEndDrag(PointerEvent& event) override { On(PointerMoment::EndDrag).Raise(event); }

    FIELDS(Component)

private:
    std::array<Listeners, 6> _listeners;
};
