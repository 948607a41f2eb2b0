#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Physics/Collider.h"

/// Makes its object's collider a trigger, for good.
class TriggerListener : public Component {
protected:
    void OnCreated() override { _collider = Get<Collider>(); }
    void OnActivated() override { _collider->SetIsTrigger(true); }

private:
    Ref<Collider> _collider;

    FIELDS(Component)
};

/// Tells code who enters and leaves. Disabled, it tells nothing.
class EventTriggerListener : public TriggerListener {
public:
    Event<Collider&> Enter, Exit;

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;

    FIELDS(TriggerListener)
};

/// Calls what content or code has wired to it.
class WiredEventTriggerListener : public TriggerListener {
public:
    WiredEvent<Collider&> OnEnterEvent, OnExitEvent;

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;

    FIELDS(TriggerListener, OnEnterEvent, OnExitEvent)
};
