#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Interaction/IInteractable.h"

/// Something that characters use while they stand in its trigger: tells them when they come and go. They choose one of
/// those in reach, and begin and end it.
///
/// Whoever overrides OnCreated, OnActivated, OnDeactivated or OnDestroyed calls the one here, too.
class Interactable : public Component, public IInteractable {
public:
    SceneObject& sceneObject() const final { return Component::sceneObject(); }
    Collider& Trigger() const final;
    /// Above the middle of the trigger, at the interactable's own height.
    Vector3 TriggerPosition() const;

    int Priority() const override { return 0; }
    float MaxAngle() const override { return Math::Infinity; }
    Vector3 UITargetPosition() const override { return sceneObject().Position() + Math::Up; }
    Ref<SceneObject> HeadTrackingTarget() const override { return {}; }

    /// Relays what happens in the trigger, which may be on another object.
    class RemoteTriggerListener;

    FIELDS(Component, _trigger)

protected:
    /// Call it when CanInteract may answer somebody in the trigger differently: it lets them in or drops them.
    void NotifyCanInteractChanged();
    /// The same for one alone, wherever it is.
    void NotifyCanInteractChanged(IInteractor& interactor);

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnDestroyed() override;

private:
    void Enter(const Collider& other);
    void Exit(const Collider& other);

    Ref<Collider> _trigger;    // empty: one of its own object

    std::vector<Ref<IInteractor>> _enteredInteractors;    // also those that it refused
    Ref<Component> _remoteTriggerListener;
};
