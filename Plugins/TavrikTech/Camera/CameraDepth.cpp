/*
 * Hands the chosen mode to the camera beside it, and reads the mode back from that camera, not
 * from the field.
 */
#include "Plugins/TavrikTech/Camera/CameraDepth.h"

COMPONENT(CameraDepth, {.needs = {&Camera::Class()}})

DepthTextureMode CameraDepth::Mode() const {
    return Get<Camera>()->KeepsDepth() ? DepthTextureMode::Depth : DepthTextureMode::None;
}

void CameraDepth::SetMode(DepthTextureMode mode) {
    _depthTextureMode = mode;
    Get<Camera>()->SetKeepsDepth(mode == DepthTextureMode::Depth);
}
