/*
 * Moves and scales decorations, two by the clock and one by an endless tween.
 */
#include "Scripts/Game/FX/DecorAnimations.h"

#include "Engine/Scene/SceneTweens.h"
#include "Engine/Time/Time.h"

COMPONENT(ReflectionAnimation)
COMPONENT(ScaleYoyoAnimation)
COMPONENT(TileArrowAnimation)

void ReflectionAnimation::OnCreated() { _startPosition = sceneObject().LocalPosition(); }

void ReflectionAnimation::LateTick() {
    // Counts durations, not seconds: with 2 and a delay of 3, second 9 gives 4.5, wrapped to 1.5,
    // half a way past the end. Both must be above zero.
    const double way = std::fmod(Time::Now() / double(_duration), double(_delay));
    sceneObject().SetLocalPosition(_startPosition + (_endPosition - _startPosition) * float(way));
}

void ScaleYoyoAnimation::OnCreated() { _startScale = sceneObject().LocalScale(); }

void ScaleYoyoAnimation::LateTick() {
    // With a loop of 1, second 1.5 gives -0.5, thus 0.5, halfway between the scales.
    const double swing = std::abs(std::remainder(Time::Now() / double(_loopDuration), 2.0));    // 0 to 1 and back
    sceneObject().SetLocalScale(_startScale * std::lerp(_minScale, _maxScale, float(swing)));
}

void TileArrowAnimation::OnActivated() {
    const Vector3 place = sceneObject().Position();
    sceneObject().SetPosition({place.x, _minY, place.z});
    // Loops without end, so OnDeactivated has to kill it.
    _tween = MoveAxisTo(sceneObject(), 1, _maxY, _duration).SetEase(Ease::InOutQuad).SetLoops(-1, LoopType::Yoyo);
}

void TileArrowAnimation::OnDeactivated() { _tween.Kill(); }
