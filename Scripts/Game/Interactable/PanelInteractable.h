#pragma once
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"

class CrewmateData;

/// A house of the home harbour that shows its screen to a player who stops before it. It goes on by itself from there.
class PanelInteractable : public DelegatePlayerHoldInteractable {
    FIELDS(DelegatePlayerHoldInteractable)

protected:
    void OnCreated() override;

private:
    virtual void Open() = 0;
};

/// Shows the player's collection.
class CardHouseInteractable : public PanelInteractable {
    FIELDS(PanelInteractable)

private:
    void Open() override;
};

/// From here the player sails to the islands.
class DockInteractable : public PanelInteractable {
    FIELDS(PanelInteractable)

private:
    void Open() override;
};

/// Nate's. Once he has introduced himself, he stays at his counter.
class ShopInteractable : public PanelInteractable {
    FIELDS(PanelInteractable, _natePositionTransform, _nateData)

protected:
    void OnStarted() override;

private:
    void Open() override;
    Sequence OnStartedSequence();

    Ref<SceneObject> _natePositionTransform;
    Ref<CrewmateData> _nateData;
};

/// As long as it stands, its orders can be seen from everywhere around.
class TownHallInteractable : public PanelInteractable {
    FIELDS(PanelInteractable)

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void Open() override;
};
