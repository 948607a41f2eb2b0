#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class ParticleSystem;

/// Plays once when spawned, and goes back to the pool by itself.
class PoolableParticleFX : public PoolableBehaviour {
public:
    const Ref<::ParticleSystem>& ParticleSystem() const { return _particleSystem; }

    FIELDS(PoolableBehaviour)

protected:
    void OnCreated() override;

private:
    Ref<::ParticleSystem> _particleSystem;
};
