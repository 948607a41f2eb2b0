/*
 * Fixes a box around the object once, and draws random points from it.
 */
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"

#include "Plugins/TavrikTech/Utils/RandomUtils.h"

COMPONENT(NavigationArea)

void NavigationArea::OnCreated() {
    const Vector3 center = sceneObject().Position();
    // Centre 10 and size 4 give 8 to 12.
    _bounds = {center - _boundsSize / 2.0f, center + _boundsSize / 2.0f};
}

Vector3 NavigationArea::GetRandomPositionInArea() const { return RandomUtils::InsideBounds(_bounds); }
