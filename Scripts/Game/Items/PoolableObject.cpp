/*
 * Takes an object from the pool, gives it the model asked for and keeps a list of those in use, so
 * that all can go back at once. OnSpawn adds to this per-world list, OnUnspawn takes away from it,
 * and UnspawnAll empties it.
 */
#include "Scripts/Game/Items/PoolableObject.h"

#include "Engine/Graphics/Models/Model.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"

COMPONENT(PoolableObject)

namespace {

PerWorld<std::vector<Ref<PoolableObject>>> spawnedObjects;

}    // namespace

PoolableObject& PoolableObject::Spawn(const std::string& model, Vector3 position, const Quaternion& rotation,
                                      SceneObject* parent) {
    PoolableObject& spawned =
        Pool::Instance().Spawn(*this, position, rotation, parent, false);    // as large as its parent makes it
    spawned._model->SetShape(model);
    return spawned;
}

void PoolableObject::Preload(int count) { Pool::Instance().Preload(*this, count, true, count); }

void PoolableObject::UnspawnAll() {
    // The list is emptied before the walk: unspawning leads to OnUnspawn, which erases from it,
    // and erasing from the list being walked would break the loop.
    for (const auto& spawned : std::exchange(*spawnedObjects, {})) {
        if (spawned) spawned->Unspawn();
    }
}

const std::string& PoolableObject::Model() const { return _model->ShapePath(); }

void PoolableObject::OnSpawn() {
    PoolableBehaviour::OnSpawn();
    spawnedObjects->emplace_back(*this);
}

void PoolableObject::OnUnspawn() {
    PoolableBehaviour::OnUnspawn();
    sceneObject().SetLocalScale(1);    // the next model is another one
    std::erase(*spawnedObjects, Ref<PoolableObject>(*this));
}
