#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Items/PositionStack.h"

class PoolableObject;

/// Shows a growing pile, such as a ship's cargo. It may count more than it has slots:
/// then each thing to see stands for several.
class PoolableObjectStack : public Component {
public:
    // What is on its way counts too.
    bool IsFull() const { return LeftSpace() <= 0; }
    int LeftSpace() const { return _maxDataCount - _itemsCount - _addedItemsInSequences; }
    /// How full it looks, from 0 to 1.
    float Percent() const { return _percent; }

    /// One more, which looks like this: "Models/Items/Wood". Nothing happens if it is full.
    void Add(const std::string& model);
    /// The latest.
    void Remove();
    void RemoveAll();

    // The same, but one sees it fly. An empty handle if there is no room, or nothing there.

    SequenceHandle AddJumpTo(const SceneObject& source, const std::string& model,
                             float jumpHeight = AnimationUtils::DefaultJumpHeight,
                             float duration = AnimationUtils::DefaultDuration);
    SequenceHandle RemoveJumpTo(SceneObject& destination, float jumpHeight = AnimationUtils::DefaultJumpHeight,
                                float duration = AnimationUtils::DefaultDuration);

    FIELDS(Component, _positionStack, _maxDataCount)

private:
    int TopIndex() const { return int(float(_itemsCount) * float(_positionStack.Capacity()) / float(_maxDataCount)); }
    void ChangeCount(int difference);
    Sequence AddJumpToSequence(Vector3 source, std::string model, float jumpHeight, float duration);
    Sequence RemoveJumpToSequence(Ref<SceneObject> destination, float jumpHeight, float duration);

    PositionStack _positionStack;
    int _maxDataCount = 100;

    std::vector<Ref<PoolableObject>> _poolableObjects;
    std::string _lastModelAdded;
    int _itemsCount = 0, _addedItemsInSequences = 0;
    float _percent = 0;
};
