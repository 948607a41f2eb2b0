/*
 * Casts a short ray down through the feet each tick and compares the collider it hits with the one
 * before. On a change the behaviours of the old ground are told Exit before those of the new one
 * are told Enter. This order matters, because two grounds of the same type share one handler.
 */
#include "Plugins/TavrikTech/Navigation/Ground/GroundBehaviourDetector.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Layers.h"

COMPONENT(GroundBehaviourDetector)

unsigned IGroundBehaviour::Mask() { return Layers::Mask({"Terrain.Ground"}); }

void GroundBehaviourDetector::Tick() {
    const Vector3 from = sceneObject().Position() + Math::Up * (_raycastMaxDistance / 2);
    const CastHit hit = Physics::Ray(from, -Math::Up, _raycastMaxDistance, {.layers = IGroundBehaviour::Mask()});
    // Renewed before the early return, as the hit point moves even while the collider stays the
    // same.
    _currentGroundHit = hit ? std::optional(hit) : std::nullopt;
    if (hit.collider == _currentCollider) return;
    Exit();
    _currentCollider = hit.collider;
    if (hit) Enter(hit.collider->sceneObject());
}

void GroundBehaviourDetector::OnDeactivated() {
    _currentGroundHit.reset();
    // Forgotten, so that the first Tick after activation enters the same ground again.
    _currentCollider = nullptr;
    Exit();
}

void GroundBehaviourDetector::Enter(const SceneObject& ground) {
    for (Component* component : ground.Components()) {
        auto* behaviour = dynamic_cast<IGroundBehaviour*>(component);
        if (!behaviour) continue;
        // Keyed by the actual type of the component. Handlers stay in the map, so the plain
        // pointers in the contacts remain valid.
        auto& handler = _handlers[typeid(*component)];
        if (!handler) handler = behaviour->CreateHandler(sceneObject());
        _groundBehaviours.push_back({behaviour, handler.get()});
    }
    for (const Contact& contact : _groundBehaviours) contact.handler->Enter(*contact.ground);
}

void GroundBehaviourDetector::Exit() {
    // The list is emptied first: a handler that leads back here finds nothing to end twice.
    for (const Contact& contact : std::exchange(_groundBehaviours, {})) contact.handler->Exit(contact.ground.Get());
}
