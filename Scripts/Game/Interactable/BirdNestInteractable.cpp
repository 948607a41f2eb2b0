/*
 * Swaps each egg for an item in the player's inventory and then waits for the bird. Taking hides
 * the eggs and clears _hasEgg, which blocks further interaction until SetIsBirdInNest(true) shows
 * them again; the refill sequence only tells the bird to land.
 */
#include "Scripts/Game/Interactable/BirdNestInteractable.h"

#include "Plugins/TavrikTech/Interaction/IInteractor.h"
#include "Scripts/Game/Characters/Bird.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemObject.h"

COMPONENT(BirdNestInteractable)

void BirdNestInteractable::SetIsBirdInNest(bool isInNest) {
    _isBirdInNest = isInNest;
    // When the bird leaves, the eggs stay as they are, and now they can be taken.
    if (!isInNest) return;
    for (const Ref<SceneObject>& egg : _eggs) egg->SetActive(true);
    _hasEgg = true;
}

void BirdNestInteractable::OnBeginInteract(IInteractor& interactor) {
    const Ref<IInventoryProvider> collector = interactor.TryGetComponent<IInventoryProvider>();
    if (!GamePlayer::IsPlayer(interactor) || !collector) return;
    _hasEgg = false;
    for (const Ref<SceneObject>& egg : _eggs) {
        ItemObject& item = GameResources::Instance().ItemObject()->Spawn(_itemData, egg->Position(), egg->Rotation());
        item.SetUsePhysic(false);
        collector->GetInventory().AddItemObject(item);
        egg->SetActive(false);
    }
    ::Run(RefillSequence(), this);
}

Sequence BirdNestInteractable::RefillSequence() {
    co_await Seconds(_refillTime);
    _bird->Land();
}
