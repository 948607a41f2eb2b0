#include "Scripts/Game/Items/ItemObject.h"

#include "Scripts/Game/Items/ItemData.h"

COMPONENT(ItemObject)
