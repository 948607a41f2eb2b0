#pragma once
#include "Engine/Scene/Component.h"

class ChestInteractable;

/// The end of the game: once the player has opened the last chest, they are asked how they liked it.
class SurveyPopupTrigger : public Component {
    FIELDS(Component, _nearbyChest)

protected:
    void OnStarted() override;
    void OnZoneEnter(Collider& other) override;

private:
    Sequence WaitForOpenCoroutine();

    Ref<ChestInteractable> _nearbyChest;

    SequenceHandle _openCoroutine;
};
