/*
 * Hands an interaction on to functions that the owner supplies through Set; where one is null, the
 * call passes without effect.
 */
#include "Plugins/TavrikTech/Interaction/DelegateInteractable.h"

COMPONENT(DelegateInteractable)

void DelegateInteractable::Set(CanInteractEventHandler canInteract, InteractEventHandler beginInteract,
                               InteractEventHandler endInteract) {
    // Set asks nobody in the trigger again; NotifyCanInteractChanged does that.
    _canInteract = std::move(canInteract);
    _beginInteract = std::move(beginInteract);
    _endInteract = std::move(endInteract);
}

void DelegateInteractable::OnBeginInteract(IInteractor& interactor) {
    if (_beginInteract) _beginInteract(*this, interactor);
}

void DelegateInteractable::OnEndInteract(IInteractor& interactor) {
    if (_endInteract) _endInteract(*this, interactor);
}
