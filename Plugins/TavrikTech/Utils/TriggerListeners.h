#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Physics/Collider.h"

/// Makes its object's collider a trigger, for good.
class TriggerListener : public Component {
    FIELDS(Component)

protected:
    void OnCreated() override { _collider = Get<Collider>(); }
    void OnActivated() override { _collider->SetIsTrigger(true); }

private:
    Ref<Collider> _collider;
};

/// Tells code who enters and leaves. Disabled, it tells nothing.
class EventTriggerListener : public TriggerListener {
public:
    Event<Collider&> Enter, Exit;

    FIELDS(TriggerListener)

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;
};

/// Calls what content or code has wired to it.
class WiredEventTriggerListener : public TriggerListener {
public:
    WiredEvent<Collider&> OnEnterEvent, OnExitEvent;

    FIELDS(TriggerListener, OnEnterEvent, OnExitEvent)

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;
};
