/*
 * Copies the position of the camera's target on each axis whose bit is not set in _lockedAxis:
 * with 5, x and z stay and y follows.
 */
#include "Scripts/Game/Camera/TrackCameraTargetPosition.h"

#include "Plugins/TavrikTech/Camera/TargetCamera.h"

COMPONENT(TrackCameraTargetPosition)

void TrackCameraTargetPosition::Tick() {
    if (!TargetCamera::HasInstance()) return;
    const Vector3 target = TargetCamera::Instance().TargetTransform().Position();
    Vector3 place = sceneObject().Position();
    for (int axis = 0; axis < 3; ++axis) {
        if (!(_lockedAxis & 1 << axis)) place[axis] = target[axis];
    }
    sceneObject().SetPosition(place);
}
