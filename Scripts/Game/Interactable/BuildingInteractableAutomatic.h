#pragma once
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

class Sprite;
class UIEtaDuration;

/// A building of the home harbour: the player hands over all that its step needs at once, and from then on it grows by
/// itself, also while nobody is there. The harbour has hands for one at a time.
class BuildingInteractableAutomatic : public BuildingInteractable {
public:
    /// For all of the island: makes up for the time away, in which tools don't count.
    static void FastForward(int elapsedSeconds);

    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

    FIELDS(BuildingInteractable, _buildIcon, _uiBuilDuration, _workingFX)

protected:
    void OnStarted() override;
    void OnDeactivated() override;
    void Tick() override;
    void OnBuildStepFinished() override;

private:
    bool HasItems() const;
    void CollectAllItems();
    Sequence ShowItemsSequence(Items items);

    Ref<Sprite> _buildIcon;
    Ref<UIEtaDuration> _uiBuilDuration;    // what the board shows meanwhile
    Ref<SceneObject> _workingFX;           // there while it grows

    float _work = 0;    // done, but too little to count among hours yet
    TextNotice _notice;
};
