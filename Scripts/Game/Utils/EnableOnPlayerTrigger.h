#pragma once
#include "Engine/Scene/Component.h"

/// Switches another component on while the player stands in the trigger beside it.
class EnableOnPlayerTrigger : public Component {
public:
    Ref<Component> Behaviour;

    FIELDS(Component, Behaviour)

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;
    void OnDeactivated() override;
};
