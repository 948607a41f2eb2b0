/*
 * Gives its object the direction in which the camera looks, rather than aiming it at the camera's
 * place.
 */
#include "Plugins/TavrikTech/FX/Billboard.h"

#include "Engine/Graphics/Camera.h"

COMPONENT(Billboard)

void Billboard::LateTick() {
    if (!_camera) {
        _camera = Camera::Main();
        if (!_camera) return;
        // Taken only when a camera is found, so Static has no direction before that.
        _initialForward = sceneObject().Forward();
    }
    Vector3 forward = _mode == ModeType::Static ? _initialForward : _camera->sceneObject().Forward();
    if (_mode == ModeType::Vertical) forward = Math::Flat(forward);
    sceneObject().SetRotation(Math::LookRotation(forward, sceneObject().Rotation()));
}
