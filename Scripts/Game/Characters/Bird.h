#pragma once
#include "Engine/Scene/Component.h"
#include "Engine/Time/Sequence.h"

class Animator;
class BirdNestInteractable;
class Collider;
class EventTriggerListener;
class Renderer;

/// Sits on its nest until the player comes near, and then flies off. The nest calls it back.
class Bird : public Component {
public:
    /// From wherever it is, onto its nest.
    void Land();

    FIELDS(Component, _birdNestInteractable, _eventTriggerListener, _meshRenderer, _animator)

protected:
    void OnCreated() override;

private:
    void EventTriggerListenerEnter(Collider& other);
    void Flee();
    Sequence LandSequence();
    Sequence FleeSequence();
    void TurnTowards(Vector3 place);

    Ref<BirdNestInteractable> _birdNestInteractable;
    Ref<EventTriggerListener> _eventTriggerListener;    // how near one may come; its object is on while the bird sits
    Ref<Renderer> _meshRenderer;
    Ref<Animator> _animator;
};
