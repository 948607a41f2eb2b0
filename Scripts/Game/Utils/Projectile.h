#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class Collider;
class CrewmateCharacter;
class ParticleSystem;
class TrailRenderer;

/// Flies straight ahead until it hits somebody or something high, and then goes back to the pool. It passes through
/// whoever fired it: set Source at once.
class Projectile : public PoolableBehaviour {
public:
    Ref<CrewmateCharacter> Source;

    FIELDS(PoolableBehaviour, _speed, _damage, _bulletTrailRenderer, _hitFX)

protected:
    void OnCreated() override;
    void OnSpawn() override;
    void OnUnspawn() override;
    void Tick() override;
    void OnZoneEnter(Collider& other) override;

private:
    float _speed = 5;
    int _damage = 10;
    Ref<TrailRenderer> _bulletTrailRenderer;
    Ref<ParticleSystem> _hitFX;    // plays when its object is switched on

    bool _hasHit = false;
};
