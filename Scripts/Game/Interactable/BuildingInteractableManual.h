#pragma once
#include "Scripts/Game/Interactable/BuildingInteractable.h"

/// A building site of the islands. The player brings the items by standing still there; then whoever comes hammers.
class BuildingInteractableManual : public BuildingInteractable {
public:
    /// The crew has nothing to do there until the items have come.
    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

    FIELDS(BuildingInteractable)

protected:
    void Tick() override;
    void OnCollectFinished() override;
    void OnBuildStepFinished() override;

private:
    void AddBuilder(CrewmateCharacter& character);
    void RemoveBuilder(CrewmateCharacter& character);
    void OnStruck(CrewmateCharacter& builder);
    Sequence BuildCoroutine();
    /// Of those where the crew builds.
    Vector3 PlaceNear(const CrewmateCharacter& builder) const;

    Ref<CrewmateCharacter> _player;    // its body, while it is there
    PlayerDelivery _collecting;
    SequenceHandle _building;
    std::vector<Ref<CrewmateCharacter>> _builders;
};
