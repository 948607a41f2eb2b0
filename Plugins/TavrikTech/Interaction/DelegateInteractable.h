#pragma once
#include <functional>

#include "Plugins/TavrikTech/Interaction/Interactable.h"

/// Lets its owner decide: a storage or a factory does so for its triggers.
class DelegateInteractable : public Interactable {
public:
    using CanInteractEventHandler = std::function<bool(DelegateInteractable& sender, IInteractor& interactor)>;
    using InteractEventHandler = std::function<void(DelegateInteractable& sender, IInteractor& interactor)>;

    /// Any of them may be null: everybody may interact, and nothing happens.
    void Set(CanInteractEventHandler canInteract, InteractEventHandler beginInteract, InteractEventHandler endInteract);
    using Interactable::NotifyCanInteractChanged;

    FIELDS(Interactable)

protected:
    bool CanInteract(IInteractor& interactor) override { return !_canInteract || _canInteract(*this, interactor); }
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

private:
    CanInteractEventHandler _canInteract;
    InteractEventHandler _beginInteract, _endInteract;
};
