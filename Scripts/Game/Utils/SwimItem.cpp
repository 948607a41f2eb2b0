/*
 * Water makes the item splash, then its ItemObject loses its physics.
 */
#include "Scripts/Game/Utils/SwimItem.h"

#include "Scripts/Game/Items/ItemObject.h"

COMPONENT(SwimItem)

void SwimItem::RegisterWater(SwimWater& water) {
    water.Splash(sceneObject());
    GetInParents<ItemObject>()->SetUsePhysic(false);
}
