#pragma once
#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class Collider;
class IInteractor;
class SceneObject;

/// What characters can use, as they see it.
class IInteractable {
public:
    virtual SceneObject& sceneObject() const = 0;
    /// Among several in reach, the highest is used.
    virtual int Priority() const = 0;
    virtual float MaxAngle() const = 0;
    /// Who stands in it may use the interactable.
    virtual Collider& Trigger() const = 0;
    /// Where arrows and the like point at.
    virtual Vector3 UITargetPosition() const = 0;
    /// What a character looks at meanwhile; may be empty.
    virtual Ref<SceneObject> HeadTrackingTarget() const = 0;

    virtual bool CanInteract(IInteractor& interactor) = 0;
    virtual void OnBeginInteract(IInteractor& interactor) = 0;
    virtual void OnEndInteract(IInteractor& interactor) = 0;

protected:
    ~IInteractable() = default;
};
