#pragma once
#include "Engine/Scene/Component.h"

class BuildingInteractable;
class UIEtaProgress;
class UIItemsNeeded;

/// Over a building site: what its current step still needs, or else how far it is. As long as the player lacks the card
/// for the building, there is a lock instead.
class UIBuilding : public Component {
public:
    void Refresh(const BuildingInteractable& building);

    const Ref<::UIItemsNeeded>& UIItemsNeeded() const { return _uiItemsNeeded; }
    const Ref<::UIEtaProgress>& UIEtaProgress() const { return _uiEtaProgress; }

    FIELDS(Component, _uiItemsNeeded, _uiEtaProgress, _uiLock)

private:
    Ref<::UIItemsNeeded> _uiItemsNeeded;
    Ref<::UIEtaProgress> _uiEtaProgress;
    Ref<SceneObject> _uiLock;
};
