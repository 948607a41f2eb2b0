#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/Items/PositionStack.h"

class PoolableObject;

/// Shows a growing pile, such as a ship's cargo. It may count more than it has slots: then each thing to see stands for
/// several.
class PoolableObjectStack : public Component {
public:
    bool IsFull() const { return _itemsCount >= _maxDataCount; }
    int LeftSpace() const { return _maxDataCount - _itemsCount; }
    /// One more, which looks like this: "Models/Items/Wood". Nothing happens if it is full.
    void Add(const std::string& model);
    /// The latest.
    void Remove();
    void RemoveAll();

    FIELDS(Component, _positionStack, _maxDataCount)

private:
    int VisibleCount() const { return int(float(_itemsCount) * float(_positionStack.Capacity()) / float(_maxDataCount)); }

    PositionStack _positionStack;
    int _maxDataCount = 100;

    std::vector<Ref<PoolableObject>> _poolableObjects;
    int _itemsCount = 0;
};
