#include "Plugins/TavrikTech/Navigation/NavigationArea.h"

#include "Engine/Core/Random.h"

COMPONENT(NavigationArea)

void NavigationArea::OnCreated() {
    const Vector3 center = sceneObject().Position();
    _bounds = {center - _boundsSize / 2.0f, center + _boundsSize / 2.0f};
}

Vector3 NavigationArea::GetRandomPositionInArea() const {
    Vector3 position;
    for (int axis = 0; axis < 3; ++axis) position[axis] = Random::Range(_bounds.min[axis], _bounds.max[axis]);
    return position;
}
