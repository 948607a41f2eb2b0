#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

/// Calls what is wired to it whenever it is switched on or off.
class EnableListener : public Component {
public:
    WiredEvent<> OnActivatedEvent, OnDeactivatedEvent;

protected:
    void OnActivated() override { OnActivatedEvent.Raise(); }
    void OnDeactivated() override { OnDeactivatedEvent.Raise(); }

    FIELDS(Component, OnActivatedEvent, OnDeactivatedEvent)
};

/// Lets another component work only while this object is in view.
class EnableWhenVisible : public Component {
protected:
    void OnVisible() override { _targetScript->SetEnabled(true); }
    void OnInvisible() override { _targetScript->SetEnabled(false); }

private:
    Ref<Component> _targetScript;

    FIELDS(Component, _targetScript)
};

/// Something to wire: switches an object off, or its own if none is set.
class DeactivateObject : public Component {
public:
    void Execute();

private:
    Ref<SceneObject> ObjectToDeactivate;

    FIELDS(Component, ObjectToDeactivate)
    OPERATIONS(Execute)
};
