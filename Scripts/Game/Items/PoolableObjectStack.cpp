/*
 * Keeps a count of things and shows it as a pile of pooled models, where one model may stand for
 * several things. Add and Remove both go through ChangeCount, which spawns or unspawns a model
 * only when the count crosses into another slot. The jump versions let a model fly to or from the
 * pile: an adding one counts on landing, a removing one at take-off.
 */
#include "Scripts/Game/Items/PoolableObjectStack.h"

#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/PoolableObject.h"

COMPONENT(PoolableObjectStack)

namespace {

/// It belongs to no island: whoever leaves takes it back with all others.
PoolableObject& Fly(const std::string& model, Vector3 place) {
    return GameResources::Instance().PoolableObject()->Spawn(model, place, Math::Unturned);
}

float OrElse(float value, float otherwise) { return value > 0 ? value : otherwise; }

}    // namespace

void PoolableObjectStack::Add(const std::string& model) {
    if (IsFull()) return;
    _lastModelAdded = model;
    ChangeCount(1);
}

void PoolableObjectStack::Remove() {
    if (_itemsCount > 0) ChangeCount(-1);
}

void PoolableObjectStack::RemoveAll() {
    while (_itemsCount > 0) Remove();
}

/// One thing at most comes or goes with each change: a stack with more slots than it counts leaves gaps.
void PoolableObjectStack::ChangeCount(int difference) {
    // With 10 slots for 100 things, counts 0 to 9 give index 0 and 10 gives 1, so the tenth thing
    // brings the first model, in slot 0. In between only the count changes, and _percent keeps its
    // last value.
    const int topIndex = TopIndex();
    _itemsCount += difference;
    if (TopIndex() == topIndex) return;
    _percent = float(_itemsCount) / float(_maxDataCount);
    if (difference > 0) {
        const Vector3 place = sceneObject().ToWorld(_positionStack.GetLocalPosition(TopIndex() - 1));
        _poolableObjects.emplace_back(GameResources::Instance().PoolableObject()->Spawn(
            _lastModelAdded, place, sceneObject().Rotation(), &sceneObject()));
    } else if (!_poolableObjects.empty()) {
        if (_poolableObjects.back()) _poolableObjects.back()->Unspawn();
        _poolableObjects.pop_back();
    }
}

SequenceHandle PoolableObjectStack::AddJumpTo(const SceneObject& source, const std::string& model, float jumpHeight,
                                              float duration) {
    if (IsFull()) return {};
    return ::Run(AddJumpToSequence(source.Position(), model, jumpHeight, duration), this);
}

Sequence PoolableObjectStack::AddJumpToSequence(Vector3 source, std::string model, float jumpHeight, float duration) {
    // Room is taken at take-off, as IsFull counts what is on its way: several jumps at once cannot
    // overfill the pile.
    ++_addedItemsInSequences;
    const Ref<PoolableObject> flying = Fly(model, source);
    co_await AnimationUtils::JumpTo(flying->sceneObject(), sceneObject(), _positionStack.GetLocalPosition(TopIndex()),
                                    {}, {}, OrElse(jumpHeight, AnimationUtils::DefaultJumpHeight),
                                    OrElse(duration, AnimationUtils::DefaultDuration));
    if (flying) flying->Unspawn();
    // The reserved place must be given up before Add: at 99 of 100, with this one still on its
    // way, IsFull holds and Add would drop it.
    --_addedItemsInSequences;
    Add(model);
}

SequenceHandle PoolableObjectStack::RemoveJumpTo(SceneObject& destination, float jumpHeight, float duration) {
    if (_itemsCount == 0) return {};
    return ::Run(RemoveJumpToSequence(destination, jumpHeight, duration), this);
}

Sequence PoolableObjectStack::RemoveJumpToSequence(Ref<SceneObject> destination, float jumpHeight, float duration) {
    const Ref<PoolableObject> top = _poolableObjects.empty() ? nullptr : _poolableObjects.back();
    const Ref<PoolableObject> flying =
        top ? Fly(top->Model(), top->sceneObject().Position())
            : Fly(_lastModelAdded, sceneObject().ToWorld(_positionStack.GetLocalPosition(TopIndex())));
    // Comes after the flying copy is made, since it may unspawn the top model whose looks and
    // place the copy takes.
    Remove();
    co_await AnimationUtils::JumpTo(flying->sceneObject(), *destination, Vector3(0), {}, {},
                                    OrElse(jumpHeight, AnimationUtils::DefaultJumpHeight),
                                    OrElse(duration, AnimationUtils::DefaultDuration));
    if (flying) flying->Unspawn();
}
