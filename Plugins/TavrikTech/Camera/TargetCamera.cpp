/*
 * Moves the camera rig's pivot smoothly after a target. Each LateTick brings the current position
 * closer to the target position, which is kept within the scroll bounds, then writes it to the
 * pivot with the shake on top. A bare point is followed through an internal object placed there,
 * so objects and points share one path. Fields of view are scaled for tall screens on their way to
 * the cameras.
 */
#include "Plugins/TavrikTech/Camera/TargetCamera.h"

#include "Engine/System/Screen.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"

// Moves after whatever it may follow.
COMPONENT(TargetCamera, {.order = 10000})

namespace {
// The weakest shake lies just above the unseen limit, so that any shake asked for shows for its
// duration.
constexpr float WeakestShake = 0.1f, UnseenShake = 0.099f;
constexpr float WidestView = 2;    // times the written one: no phone is taller, but a window may be a mere strip
}

void TargetCamera::OnAwake() {
    _trackedTargetTransformInternal = SceneObject::Create("CameraTrackedTarget", &sceneObject());
    if (!_trackedTargetTransform) _trackedTargetTransform = _trackedTargetTransformInternal;
    FitScreen();
    Screen::Changed().Add(this, &TargetCamera::FitScreen);
}

void TargetCamera::FitScreen() {
    // The angle must be read before the coefficient changes, since FOV divides by the old one. A
    // 20:9 phone held upright gets 2.22 / 1.78 = 1.25, so a written 40 degrees becomes 50; screens
    // wider than the reference keep 1.
    const float fov = FOV(), aspectRatio = float(Screen::Height()) / float(Screen::Width());
    _fovAspectCoefficient = SingleExtender::Range(aspectRatio / ReferenceAspectRatio, 1, WidestView);
    SetFOV(fov);
}

void TargetCamera::OnActivated() {
    _smoothPositionVelocity = Vector3(0);
    _currentPosition = TargetPosition();
}

void TargetCamera::LateTick() {
    if (_normalizedSpeed == Math::Infinity || _positionSmoothTime <= 0) {
        _currentPosition = TargetPosition();
        // Old velocity would make the camera lurch once smoothing resumes.
        _smoothPositionVelocity = Vector3(0);
    } else if (_normalizedSpeed > 0) {
        // Half the speed doubles the smoothing time: 0.1 / 0.5 = 0.2 seconds. At speed 0 this is
        // skipped and the position holds, while the shake goes on.
        _currentPosition = Math::SmoothDamp(_currentPosition, TargetPosition(), _smoothPositionVelocity,
                                            _positionSmoothTime / _normalizedSpeed, Time::Delta());
    }
    UpdateCameraTransforms();
}

void TargetCamera::UpdateCameraTransforms() {
    _targetTransform->SetLocalPosition(_currentPosition + Math::Up * NextShakeOffset());
}

float TargetCamera::NextShakeOffset() {
    if (_shakeTimeLeft > 0) {
        _shakeTimeLeft -= Time::Delta();
    } else {
        // After its time the shake fades by 1 a second: from 0.25 it is unseen after about 0.15
        // seconds.
        _shakeMagnitude -= Time::Delta();
    }
    if (_shakeMagnitude <= UnseenShake) return 0;
    // Rises evenly from 0 to 1 and falls back within one interval.
    const float wave = 1 - std::abs(float(std::fmod(2 * Time::Now() / _shakeInterval, 2.0)) - 1);
    // Smoothstep rounds the turns, and the 0.5 centres the swing: a magnitude of 0.25 moves the
    // pivot between -0.125 and 0.125.
    return _shakeMagnitude * (wave * wave * (3 - 2 * wave) - 0.5f);
}

void TargetCamera::Shake(float duration, float magnitude, float interval) {
    _shakeTimeLeft = _shakeTimeLeft > 0 ? std::min(duration, _shakeTimeLeft) : duration;
    _shakeMagnitude = std::max(magnitude, WeakestShake);
    _shakeInterval = interval > 0 ? interval : DefaultShakeInterval;
}

void TargetCamera::SetTrackedTargetTransform(const Ref<SceneObject>& target) {
    if (target) {
        _trackedTargetTransform = target;
    } else {
        // The old target is still set while its position is read; if it was destroyed, the
        // camera's current position takes its place.
        SetTargetPosition(TargetPosition());
    }
}

Vector3 TargetCamera::TargetPosition() const {
    return GetClosestPointInBound(_trackedTargetTransform ? _trackedTargetTransform->Position() : _currentPosition);
}

void TargetCamera::SetTargetPosition(Vector3 position) {
    _trackedTargetTransformInternal->SetPosition(position);
    _trackedTargetTransform = _trackedTargetTransformInternal;
}

Vector3 TargetCamera::GetClosestPointInBound(Vector3 position) const {
    return _scrollBounds ? _scrollBounds->ClosestPoint(position) : position;
}

void TargetCamera::ForceRecenterPosition() {
    _currentPosition = TargetPosition();
    _smoothPositionVelocity = Vector3(0);
    UpdateCameraTransforms();
}

void TargetCamera::Teleport(Vector3 position) {
    // The target has to move first, because recentering jumps to wherever it is.
    SetTargetPosition(GetClosestPointInBound(position));
    ForceRecenterPosition();
}

void TargetCamera::SetPitch(float degrees) {
    _targetTransform->SetLocalEuler(Vector3Extender::X(_targetTransform->LocalEuler(), degrees));
}

void TargetCamera::SetYaw(float degrees) {
    _targetTransform->SetLocalEuler(Vector3Extender::Y(_targetTransform->LocalEuler(), degrees));
}

void TargetCamera::SetDistance(float distance) {
    // The arm reaches backwards from the pivot, so a positive distance is a negative z.
    _positionTransform->SetLocalPosition(Vector3Extender::Z(_positionTransform->LocalPosition(), -distance));
}

void TargetCamera::SetTargetHeight(float height) {
    _targetTransform->SetLocalPosition(Vector3Extender::Y(_targetTransform->LocalPosition(), height));
}

void TargetCamera::SetFOV(float degrees) {
    for (const Ref<Camera>& camera : {_reflectionCamera, _mainCamera, _uiCamera}) {
        camera->SetFieldOfView(degrees * _fovAspectCoefficient);
    }
}
