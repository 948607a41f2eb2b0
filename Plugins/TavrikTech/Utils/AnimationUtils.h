#pragma once
#include <optional>

#include "Engine/Scene/SceneObject.h"
#include "Engine/Time/Sequence.h"

/// Brings an object to a place on another one, and exactly there even if that one moves meanwhile.
///
/// The end is written in the reference's own space, except for the scale, which is the object's own. Without a rotation
/// the object ends turned like the reference; without a scale it keeps its size. Destroyed or switched off on the way,
/// it stays as it is.
namespace AnimationUtils {

constexpr float DefaultDuration = 0.5f;
constexpr float DefaultJumpHeight = 3;

/// The arc is `jumpHeight` above the straight line at half time.
SequenceHandle JumpTo(SceneObject& target, SceneObject& endTarget, Vector3 endLocalOffset = Vector3(0),
                      std::optional<Quaternion> endLocalRotation = {}, std::optional<Vector3> endLocalScale = {},
                      float jumpHeight = DefaultJumpHeight, float duration = DefaultDuration);
SequenceHandle MoveTo(SceneObject& target, SceneObject& endTarget, Vector3 endLocalOffset = Vector3(0),
                      std::optional<Quaternion> endLocalRotation = {}, std::optional<Vector3> endLocalScale = {},
                      float duration = DefaultDuration);
/// Leaves in the direction of the impulse and bends towards the end.
SequenceHandle MoveToWithImpulse(SceneObject& target, Vector3 impulse, SceneObject& endTarget,
                                 Vector3 endLocalOffset = Vector3(0), std::optional<Quaternion> endLocalRotation = {},
                                 std::optional<Vector3> endLocalScale = {}, float duration = DefaultDuration);

}    // namespace AnimationUtils
