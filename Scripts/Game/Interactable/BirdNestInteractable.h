#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"

class Bird;
class ItemData;

/// A nest full of eggs. Its bird guards them until the player comes near; some time after they have been taken it comes
/// back to lay new ones.
class BirdNestInteractable : public Interactable {
public:
    /// What its eggs are to who takes them.
    const Ref<::ItemData>& ItemData() const { return _itemData; }

    bool IsBirdInNest() const { return _isBirdInNest; }
    /// Only its bird says so. There are eggs once it sits.
    void SetIsBirdInNest(bool isInNest);

    FIELDS(Interactable, _itemData, _eggs, _bird, _refillTime)

protected:
    bool CanInteract(IInteractor&) override { return !_isBirdInNest && _hasEgg; }
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor&) override {}

private:
    Sequence RefillSequence();

    Ref<::ItemData> _itemData;
    std::vector<Ref<SceneObject>> _eggs;    // an item each
    Ref<Bird> _bird;
    float _refillTime = 0;

    bool _isBirdInNest = false, _hasEgg = false;
};
