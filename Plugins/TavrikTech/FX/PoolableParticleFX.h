#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class ParticleSystem;

/// Plays once when spawned, and goes back to the pool by itself.
class PoolableParticleFX : public PoolableBehaviour {
public:
    const Ref<::ParticleSystem>& ParticleSystem() const { return _particleSystem; }

protected:
    void OnCreated() override;

private:
    Ref<::ParticleSystem> _particleSystem;

    FIELDS(PoolableBehaviour)
};
