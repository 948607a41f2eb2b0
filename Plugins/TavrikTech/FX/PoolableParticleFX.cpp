/*
 * Passes the particle system's Stopped event on to Unspawn, hooked up once at creation.
 */
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"

#include "Engine/Graphics/ParticleSystem.h"

COMPONENT(PoolableParticleFX, {.needs = {&::ParticleSystem::Class()}})

void PoolableParticleFX::OnCreated() {
    _particleSystem = Get<::ParticleSystem>();
    _particleSystem->Stopped.Add(this, &PoolableParticleFX::Unspawn);
}
