/*
 * Replaces the authored rotation by a random heading, but only multiplies the authored scale.
 */
#include "Scripts/Game/FX/RandomizeProp.h"

#include "Engine/Core/Random.h"

COMPONENT(RandomizeProp)

void RandomizeProp::OnCreated() {
    sceneObject().SetRotation(Math::FromEuler({0, Random::Range(0.0f, 360.0f), 0}));
    sceneObject().SetLocalScale(sceneObject().LocalScale() * Random::Range(0.9f, 1.1f));
}
