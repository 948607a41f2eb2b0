/*
 * Moves a shot forward until it touches a layer that stops it. The hit then ends the flight, swaps
 * the trail for the hit effect and deals the damage. The shot goes back to the pool only when that
 * effect has stopped, and OnUnspawn prepares the parts for the next flight.
 */
#include "Scripts/Game/Utils/Projectile.h"

#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Utils/Damageable.h"

COMPONENT(Projectile)

namespace {

constexpr float HitDepth = 0.2f;    // behind the trail's object

}    // namespace

void Projectile::OnCreated() { _hitFX->Stopped.Add(this, &Projectile::Unspawn); }

void Projectile::OnSpawn() {
    PoolableBehaviour::OnSpawn();
    // Otherwise the trail could stretch from the end of the last flight to the new start.
    _bulletTrailRenderer->Clear();
    // The last hit switched the component off, and Tick has to move it again.
    SetEnabled(true);
}

void Projectile::OnUnspawn() {
    PoolableBehaviour::OnUnspawn();
    _hasHit = false;
    _bulletTrailRenderer->sceneObject().SetActive(true);
    _hitFX->sceneObject().SetActive(false);
    Source = nullptr;
}

void Projectile::Tick() {
    sceneObject().SetPosition(sceneObject().Position() + sceneObject().Forward() * (_speed * Time::Delta()));
}

void Projectile::OnZoneEnter(Collider& other) {
    const SceneObject& touched = other.sceneObject();
    const bool stops =
        touched.Layer() == Layer::CharacterPhysicDefault() || touched.Layer() == Layer::ObstaclePhysicHigh();
    // _hasHit makes one shot count once, even if it touches several colliders.
    if (_hasHit || !stops || (Source && &touched == &Source->sceneObject())) return;
    _hasHit = true;
    SetEnabled(false);
    const SceneObject& trail = _bulletTrailRenderer->sceneObject();
    _bulletTrailRenderer->sceneObject().SetActive(false);
    _hitFX->sceneObject().SetActive(true);
    // An obstacle without a Damageable just stops the shot.
    if (const auto target = touched.Get<Damageable>()) {
        target->ApplyDamage(_damage, trail.Position() - HitDepth * trail.Forward());
    }
}
