/*
 * Turns the head towards a target, smoothly and within a largest angle. LateTick lets go of a
 * destroyed target and keeps the tracking running for a while after release, so the head can glide
 * back. WantedDirection supplies the goal, and UpdateHeadTracking carries the smoothed direction
 * and its velocity from tick to tick. While procedural animations are paused the goal is the
 * face's own direction, so the head eases back to its pose.
 */
#include "Plugins/TavrikTech/Animations/CharacterHeadAnimation.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"

COMPONENT(CharacterHeadAnimation, {.needs = {&CharacterAnimation::Class()}})

namespace {

constexpr double ReleaseTime = 2;
constexpr float TrackingSmoothTime = 0.2f, ReleaseSmoothTime = 0.1f;
constexpr float TooFarBehind = 1.5f;    // times the largest angle

/// Towards another direction, by so many degrees at most, with the length of that one.
Vector3 TurnTowards(Vector3 from, Vector3 to, float maxDegrees) {
    const float angle = Math::Angle(from, to);
    if (angle <= maxDegrees) return to;
    Vector3 axis = glm::cross(from, to);
    // Opposite directions have no cross product to normalize, so the turn goes about the up axis.
    if (glm::length(axis) < 1e-5f) axis = Math::Up;
    return glm::angleAxis(glm::radians(maxDegrees), glm::normalize(axis)) * glm::normalize(from) * glm::length(to);
}

}    // namespace

void CharacterHeadAnimation::OnCreated() { _characterAnimation = Get<CharacterAnimation>(); }

void CharacterHeadAnimation::SetHeadTrackingTarget(const Ref<SceneObject>& target) {
    const Ref<SceneObject> live = target.Get();
    if (live == _headTrackingTarget) return;
    // Smoothing starts where the head points now, not at a stale direction. A change from one
    // target to another keeps the current one.
    if (live && !_headTrackingTarget.IsSet()) _headTrackingCurrentDirection = _headTransform->Forward();
    _headTrackingTarget = live;
    // Infinity makes the elapsed time negative, so LateTick goes on tracking for as long as a
    // target is set.
    _latestHeadTrackingTargetUnsetTime = live ? Math::Infinity : Time::Now();
}

void CharacterHeadAnimation::SetHeadTrackingTarget(const Ref<SceneObject>& target, Vector3 offset) {
    SetHeadTrackingTarget(target);
    _headTrackingTargetOffset = offset;
}

void CharacterHeadAnimation::LateTick() {
    if (_headTrackingTarget.IsSet() && !_headTrackingTarget) SetHeadTrackingTarget({});    // it has been destroyed
    if (Time::Now() - _latestHeadTrackingTargetUnsetTime <= ReleaseTime) UpdateHeadTracking();
}

void CharacterHeadAnimation::UpdateHeadTracking() {
    const Quaternion correction = Math::FromEuler(_headTransformEulerCorrection);
    // The correction turns the bone's axes into those of the face; its inverse is applied before
    // the rotation is written back.
    const Quaternion face = _headTransform->Rotation() * correction;
    const Vector3 facing = face * Math::Forward;

    const float smoothTime = _headTrackingTarget ? TrackingSmoothTime : ReleaseSmoothTime;
    Vector3& direction = _headTrackingCurrentDirection;
    direction =
        Math::SmoothDamp(direction, WantedDirection(facing), _smoothHeadTrackingVelocity, smoothTime, Time::Delta());
    if (glm::length(direction) < 1e-5f) return;
    // The smoothed direction lags behind, so the limit is checked again against where the face
    // points now.
    if (Math::Angle(direction, facing) > _headMaxAngle) {
        direction = TurnTowards(facing, glm::normalize(direction), _headMaxAngle);
    }
    const Quaternion look = glm::quatLookAtLH(glm::normalize(direction), face * Math::Up);
    _headTransform->SetRotation(look * glm::inverse(correction));
}

Vector3 CharacterHeadAnimation::WantedDirection(Vector3 facing) const {
    if (!_headTrackingTarget || _characterAnimation->IsProceduralAnimationsPaused()) return facing;
    Vector3 wanted = _headTrackingTarget->Position() + _headTrackingTargetOffset - _headTransform->Position();
    const float angle = Math::Angle(wanted, facing);
    if (angle <= _headMaxAngle) return wanted;
    // At the edge it looks level, and less and less aside.
    if (angle > TooFarBehind * _headMaxAngle) wanted = facing;
    wanted = Math::Flat(TurnTowards(facing, wanted, _headMaxAngle));
    // With a largest angle of 60, a target at 80 degrees is brought to 60, levelled, and moved
    // 80/180, about 0.44, of the way back to facing. Beyond 90 the target no longer counts.
    return glm::mix(wanted, facing, angle / 180);
}
