#pragma once
#include "Engine/Scene/Component.h"

class IInteractable;

/// Who uses interactables. Its component sits beside the collider that touches their triggers.
class IInteractor {
public:
    virtual SceneObject& sceneObject() const = 0;

    // Interactables call these.

    /// Again, if the body was switched off and on in the trigger.
    virtual void RegisterInteractable(IInteractable& interactable) = 0;
    virtual void UnregisterInteractable(IInteractable& interactable) = 0;
    /// It may answer CanInteract differently from now on.
    virtual void OnCanInteractChanged(IInteractable& interactable) = 0;

    /// Another component of the same object; empty if there is none.
    template <class T>
    Ref<T> TryGetComponent() const { return sceneObject().template Get<T>(); }

protected:
    ~IInteractor() = default;
};
