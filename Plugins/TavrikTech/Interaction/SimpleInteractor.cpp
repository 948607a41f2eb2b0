/*
 * Keeps the interactables that accept this interactor and has at most one of them current.
 * Registration, leaving and changed answers alter the list, and MakeCurrent does the switch: it
 * ends the old one, begins the new one and raises InteractionChanged. While interactions are
 * disabled, the choice goes on but begin and end are held back.
 */
#include "Plugins/TavrikTech/Interaction/SimpleInteractor.h"

#include "Plugins/TavrikTech/Interaction/IInteractable.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

COMPONENT(SimpleInteractor)

bool SimpleInteractor::IsInReach(const Ref<IInteractable>& interactable) const {
    return std::count(_interactables.begin(), _interactables.end(), interactable) > 0;
}

void SimpleInteractor::SetDisableInteractions(bool isDisabled) {
    if (isDisabled == _disableInteractions) return;
    // Done while the flag is still set, so a change of the current one calls neither begin nor
    // end; the begin below then happens once, for the one that remains.
    if (!isDisabled) ForgetWhatItCannotUse();
    _disableInteractions = isDisabled;
    if (!_currentInteractable) return;
    if (isDisabled) {
        _currentInteractable->OnEndInteract(*this);
    } else {
        _currentInteractable->OnBeginInteract(*this);
    }
}

/// It may be somebody else by now: the player has left this body, or come into it.
void SimpleInteractor::ForgetWhatItCannotUse() {
    std::erase_if(_interactables, [this](const auto& each) { return !each || !each->CanInteract(*this); });
    if (!IsInReach(_currentInteractable)) MakeCurrent(FindNext(sceneObject().Position()));
}

void SimpleInteractor::MakeCurrent(Ref<IInteractable> interactable) {
    if (interactable == _currentInteractable) return;
    // Emptied before the end is called, so that calls coming back from there find nothing current
    // and may choose.
    const Ref<IInteractable> old = std::exchange(_currentInteractable, {});
    if (old && !_disableInteractions) old->OnEndInteract(*this);
    // Its end may switch off the next one, or offer something new.
    if (_currentInteractable) return;
    // The candidate may have left during that end, and then another is sought. A request for none
    // stays a request for none.
    if (interactable.IsSet() && !IsInReach(interactable)) interactable = FindNext(sceneObject().Position());
    _currentInteractable = interactable;
    if (interactable && !_disableInteractions) interactable->OnBeginInteract(*this);
    InteractionChanged.Raise(*this);
}

void SimpleInteractor::RegisterInteractable(IInteractable& interactable) {
    if (!interactable.CanInteract(*this)) return;
    // OnDeactivated clears the current one but keeps the list, so a returning interactable is
    // found there already.
    const bool isBack = IsInReach(interactable) && !_currentInteractable;    // the body was off for a moment
    if (!IsInReach(interactable)) _interactables.push_back(interactable);
    const bool isMoreImportant = _currentInteractable && _currentInteractable->Priority() < interactable.Priority();
    // Equal priority does not displace the current one: with 0 against 0 it stays, with 0 against
    // 1 the newcomer takes over.
    if (_interactables.size() == 1 || isBack || isMoreImportant) MakeCurrent(interactable);
}

void SimpleInteractor::UnregisterInteractable(IInteractable& interactable) {
    // Erased first, or FindNext could choose the one that is leaving.
    if (!std::erase(_interactables, Ref(interactable)) || _currentInteractable != Ref(interactable)) return;
    MakeCurrent(FindNext(interactable.sceneObject().Position()));
}

void SimpleInteractor::OnCanInteractChanged(IInteractable& interactable) {
    const bool isListed = IsInReach(interactable);
    if (isListed == interactable.CanInteract(*this)) return;
    if (isListed) {
        UnregisterInteractable(interactable);
    } else {
        RegisterInteractable(interactable);
    }
}

Ref<IInteractable> SimpleInteractor::FindNext(Vector3 position) const {
    const auto rank = [&](const Ref<IInteractable>& each) {
        // Pairs compare their first part first, so the negated priority decides before distance:
        // priority 5 at squared distance 9 gives (-5, 9), which beats (0, 1).
        return std::pair(-each->Priority(), Vector3Utils::SqrDistanceXZ(each->sceneObject().Position(), position));
    };
    const auto next = std::min_element(_interactables.begin(), _interactables.end(),
                                       [&](const auto& a, const auto& b) { return rank(a) < rank(b); });
    return next == _interactables.end() ? Ref<IInteractable>() : *next;
}
