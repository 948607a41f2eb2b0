/*
 * Turns the contacts of a trigger collider into calls to interactors. A listener on the trigger's
 * object passes enter and exit on to Enter and Exit, which keep _enteredInteractors and register
 * or unregister this interactable. The list also holds those that were refused, so that
 * NotifyCanInteractChanged can ask them again later.
 */
#include "Plugins/TavrikTech/Interaction/Interactable.h"

#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Interaction/IInteractor.h"

class Interactable::RemoteTriggerListener : public Component {
public:
    Ref<::Interactable> Interactable;

    FIELDS(Component, Interactable)

protected:
    void OnZoneEnter(Collider& other) override { Interactable->Enter(other); }
    void OnZoneExit(Collider& other) override { Interactable->Exit(other); }
};

COMPONENT(Interactable)
COMPONENT(Interactable::RemoteTriggerListener)

void Interactable::OnCreated() {
    if (!_trigger) _trigger = Get<Collider>();
    auto& listener = _trigger->sceneObject().Add<RemoteTriggerListener>();
    listener.Interactable = *this;
    _remoteTriggerListener = listener;
    // Brings the trigger in line with this component, since it may sit on another object with a
    // state of its own.
    _trigger->SetEnabled(IsEnabled());
}

void Interactable::OnActivated() { _trigger->SetEnabled(true); }

void Interactable::OnDeactivated() {
    // Emptied first: who leaves may turn to something else, which may ask this one again.
    for (const Ref<IInteractor>& interactor : std::exchange(_enteredInteractors, {})) {
        // The reference is tested because an interactor may be gone, for instance through the call
        // before.
        if (interactor) interactor->UnregisterInteractable(*this);
    }
    _trigger->SetEnabled(false);
}

// The listener may sit on another object, which can outlive this one.
void Interactable::OnDestroyed() { Destroy(_remoteTriggerListener); }

void Interactable::Enter(const Collider& other) {
    const Ref<IInteractor> interactor = other.Get<IInteractor>();
    if (!interactor) return;
    // Listed once, but registered at each entry: a body that was switched off and on has to be
    // taken up again.
    const bool isKnown = std::count(_enteredInteractors.begin(), _enteredInteractors.end(), interactor);
    if (!isKnown) _enteredInteractors.push_back(interactor);
    interactor->RegisterInteractable(*this);
}

void Interactable::Exit(const Collider& other) {
    const Ref<IInteractor> interactor = other.Get<IInteractor>();
    // Without an entry nobody is told, so an exit that comes after OnDeactivated has emptied the
    // list does nothing. The second test guards against colliders that have no interactor.
    if (std::erase(_enteredInteractors, interactor) && interactor) interactor->UnregisterInteractable(*this);
}

void Interactable::NotifyCanInteractChanged() {
    std::erase_if(_enteredInteractors, [](const Ref<IInteractor>& interactor) { return !interactor; });
    // Their answers may let others go.
    for (const Ref<IInteractor>& interactor : std::vector(_enteredInteractors)) {
        // Goes through the overload, which skips whoever has left the list since the copy was
        // made.
        if (interactor) NotifyCanInteractChanged(*interactor);
    }
}

void Interactable::NotifyCanInteractChanged(IInteractor& interactor) {
    const bool isHere = std::count(_enteredInteractors.begin(), _enteredInteractors.end(), Ref(interactor));
    if (isHere) interactor.OnCanInteractChanged(*this);
}

Collider& Interactable::Trigger() const { return *_trigger; }

Vector3 Interactable::TriggerPosition() const {
    const Vector3 center = _trigger->WorldBounds().Center();
    // A trigger centred at (3, 1.5, 4) on an interactable at height 0 gives (3, 0, 4).
    return {center.x, sceneObject().Position().y, center.z};
}
