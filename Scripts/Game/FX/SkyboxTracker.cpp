/*
 * Copies the camera rig's position and yaw to the sky in each late tick. While there is no rig,
 * the sky stays as it is.
 */
#include "Scripts/Game/FX/SkyboxTracker.h"

#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"

// Follows the camera rig within the same frame.
COMPONENT(SkyboxTracker, {.order = 10001})

void SkyboxTracker::LateTick() {
    if (!TargetCamera::HasInstance()) return;
    const TargetCamera& rig = TargetCamera::Instance();
    sceneObject().SetPosition(rig.CurrentPosition());
    sceneObject().SetLocalEuler(Vector3Extender::Y(sceneObject().LocalEuler(), rig.Yaw()));
}
