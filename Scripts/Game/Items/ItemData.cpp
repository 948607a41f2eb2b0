/*
 * Invokes ASSET for DataAsset and for ItemData, whose members are defined inline in its header.
 */
#include "Scripts/Game/Items/ItemData.h"

#include "Engine/Graphics/SpriteRenderer.h"

ASSET(DataAsset)
ASSET(ItemData)
