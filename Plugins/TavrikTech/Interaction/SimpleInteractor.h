#pragma once
#include "Engine/Core/Event.h"
#include "Plugins/TavrikTech/Interaction/IInteractor.h"

/// Uses one of the interactables in reach: the first that it met, until that one leaves or a more important one comes.
class SimpleInteractor : public Component, public IInteractor {
public:
    /// Raised after another interactable, or none, became the current one.
    Event<SimpleInteractor&> InteractionChanged;

    SceneObject& sceneObject() const final { return Component::sceneObject(); }
    const Ref<IInteractable>& CurrentInteractable() const { return _currentInteractable; }

    /// While set, there is a current interactable, but it is not used.
    bool DisableInteractions() const { return _disableInteractions; }
    void SetDisableInteractions(bool isDisabled);

    FIELDS(Component)

protected:
    void OnDeactivated() final { MakeCurrent({}); }

private:
    void RegisterInteractable(IInteractable& interactable) final;
    void UnregisterInteractable(IInteractable& interactable) final;
    void OnCanInteractChanged(IInteractable& interactable) final;

    void ForgetWhatItCannotUse();
    bool IsInReach(const Ref<IInteractable>& interactable) const;
    void MakeCurrent(Ref<IInteractable> interactable);
    /// The most important one in reach; among equals the nearest to this point.
    Ref<IInteractable> FindNext(Vector3 position) const;

    std::vector<Ref<IInteractable>> _interactables;    // in reach, in the order of their registration
    Ref<IInteractable> _currentInteractable;
    bool _disableInteractions = false;
};
