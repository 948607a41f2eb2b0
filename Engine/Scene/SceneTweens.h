#pragma once
#include "Engine/Scene/SceneObject.h"
#include "Engine/Time/Tween.h"

// Moves, turns and scales of scene objects over time. The object is the target: when it goes, they end.

Tween MoveTo(const Ref<SceneObject>& object, Vector3 worldPosition, float duration);
Tween MoveLocalTo(const Ref<SceneObject>& object, Vector3 localPosition, float duration);
/// One axis only (0 is x), so that others may move the rest meanwhile.
Tween MoveAxisTo(const Ref<SceneObject>& object, int axis, float worldValue, float duration);
Tween MoveLocalAxisTo(const Ref<SceneObject>& object, int axis, float localValue, float duration);
/// The short way round.
Tween TurnTo(const Ref<SceneObject>& object, const Quaternion& worldRotation, float duration);
Tween ScaleTo(const Ref<SceneObject>& object, Vector3 localScale, float duration);
Tween ScaleTo(const Ref<SceneObject>& object, float localScale, float duration);

/// Shakes the local place about where it is, weaker and weaker, and ends there. `vibrations` a second.
Tween Shake(const Ref<SceneObject>& object, float duration, Vector3 strength, int vibrations = 10);
/// Pushes the scale by `punch` and lets it spring back; elasticity 0 never swings past the old size.
Tween PunchScale(const Ref<SceneObject>& object, Vector3 punch, float duration, int vibrations = 10,
                 float elasticity = 1);
