#pragma once
#include "Engine/Scene/Component.h"

class CrewmateAI;

/// A trigger round a crewmate: tells the player whom it stands beside. Only a collider of the player's own object
/// counts, not the body that the player moves.
class CrewmateInteractable : public Component {
public:
    FIELDS(Component)

protected:
    void OnCreated() override;
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;

private:
    Ref<CrewmateAI> _crewmateAI;
};
