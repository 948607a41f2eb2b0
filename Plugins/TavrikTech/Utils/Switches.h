#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

/// Calls what is wired to it whenever it is switched on or off.
class EnableListener : public Component {
public:
    WiredEvent<> OnActivatedEvent, OnDeactivatedEvent;

    FIELDS(Component, OnActivatedEvent, OnDeactivatedEvent)

protected:
    void OnActivated() override { OnActivatedEvent.Raise(); }
    void OnDeactivated() override { OnDeactivatedEvent.Raise(); }
};

/// Lets another component work only while this object is in view.
class EnableWhenVisible : public Component {
    FIELDS(Component, _targetScript)

protected:
    void OnVisible() override { _targetScript->SetEnabled(true); }
    void OnInvisible() override { _targetScript->SetEnabled(false); }

private:
    Ref<Component> _targetScript;
};

/// Something to wire: switches an object off, or its own if none is set.
class DeactivateObject : public Component {
public:
    void Execute();

    FIELDS(Component, ObjectToDeactivate)
    OPERATIONS(Execute)

private:
    Ref<SceneObject> ObjectToDeactivate;
};
