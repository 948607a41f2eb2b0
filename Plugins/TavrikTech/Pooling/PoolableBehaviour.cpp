/*
 * Passes spawning and giving back on to the Pool, and holds the default steps of both: showing the
 * object, or stopping, hiding and parking it.
 */
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

#include "Plugins/TavrikTech/Pooling/Pool.h"

COMPONENT(PoolableBehaviour)

PoolableBehaviour& PoolableBehaviour::Spawn() { return Pool::Instance().Spawn(*this); }

void PoolableBehaviour::Unspawn() {
    if (Pool::HasInstance() && IsAlive()) Pool::Instance().Unspawn(*this);
}

void PoolableBehaviour::OnSpawn() { sceneObject().SetActive(true); }

void PoolableBehaviour::OnUnspawn() {
    StopAll(&sceneObject());    // whatever moved it must not move the next one
    sceneObject().SetActive(false);
    // Leaves the parent it was used under, so that it isn't destroyed along with it.
    sceneObject().SetParent(&Pool::Instance().sceneObject());
}

void PoolableBehaviour::OnDestroyed() {
    if (Pool::HasInstance()) Pool::Instance().NotifyItemDestroyed(*this);
}
