#include "Scripts/Game/Items/PoolableObjectStack.h"

#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/PoolableObject.h"

COMPONENT(PoolableObjectStack)

void PoolableObjectStack::Add(const std::string& model) {
    if (IsFull()) return;
    ++_itemsCount;
    while (int(_poolableObjects.size()) < VisibleCount()) {
        const Vector3 place = _positionStack.GetLocalPosition(int(_poolableObjects.size()));
        _poolableObjects.emplace_back(GameResources::Instance().PoolableObject()->Spawn(
            model, sceneObject().ToWorld(place), sceneObject().Rotation(), &sceneObject()));
    }
}

void PoolableObjectStack::Remove() {
    if (_itemsCount == 0) return;
    --_itemsCount;
    while (int(_poolableObjects.size()) > VisibleCount()) {
        if (_poolableObjects.back()) _poolableObjects.back()->Unspawn();
        _poolableObjects.pop_back();
    }
}

void PoolableObjectStack::RemoveAll() {
    while (_itemsCount > 0) Remove();
}
