#include "Plugins/TavrikTech/Navigation/NavigationNavMeshPit.h"

#include "Engine/Physics/Colliders.h"

COMPONENT(NavigationNavMeshPit)

void NavigationNavMeshPit::OnCreated() {
    constexpr float Rim = 0.5f;    // of both sides together, whatever the scale of the pit
    const Vector3 scale = sceneObject().LocalScale();
    _groundTransform->Get<BoxCollider>()->SetSize({1 + Rim / scale.x, 1, 1 + Rim / scale.z});
}
