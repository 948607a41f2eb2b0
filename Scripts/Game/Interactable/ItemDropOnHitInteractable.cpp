#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"

#include "Scripts/Game/Items/ItemData.h"

COMPONENT(ItemDropOnHitInteractable)
