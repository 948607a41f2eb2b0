#include "Engine/Scene/SceneTweens.h"

#include <cmath>

#include "Engine/Core/Random.h"

namespace {

/// The target is tested before each update, so a plain reference serves inside.
template <class T, class Get, class Set>
Tween Change(const Ref<SceneObject>& object, Get get, Set set, T to, float duration) {
    SceneObject& target = *object;
    return TweenTo<T>(&target, [&target, get] { return get(target); },
                      [&target, set](T value) { set(target, value); }, to, duration);
}

}    // namespace

Tween MoveTo(const Ref<SceneObject>& object, Vector3 worldPosition, float duration) {
    return Change<Vector3>(object, [](SceneObject& o) { return o.Position(); },
                           [](SceneObject& o, Vector3 value) { o.SetPosition(value); }, worldPosition, duration);
}

Tween MoveLocalTo(const Ref<SceneObject>& object, Vector3 localPosition, float duration) {
    return Change<Vector3>(object, [](SceneObject& o) { return o.LocalPosition(); },
                           [](SceneObject& o, Vector3 value) { o.SetLocalPosition(value); }, localPosition, duration);
}

Tween MoveAxisTo(const Ref<SceneObject>& object, int axis, float worldValue, float duration) {
    return Change<float>(object, [axis](SceneObject& o) { return o.Position()[axis]; },
                         [axis](SceneObject& o, float value) {
                             Vector3 position = o.Position();
                             position[axis] = value;
                             o.SetPosition(position);
                         },
                         worldValue, duration);
}

Tween MoveLocalAxisTo(const Ref<SceneObject>& object, int axis, float localValue, float duration) {
    return Change<float>(object, [axis](SceneObject& o) { return o.LocalPosition()[axis]; },
                         [axis](SceneObject& o, float value) {
                             Vector3 position = o.LocalPosition();
                             position[axis] = value;
                             o.SetLocalPosition(position);
                         },
                         localValue, duration);
}

Tween TurnTo(const Ref<SceneObject>& object, const Quaternion& worldRotation, float duration) {
    return Change<Quaternion>(object, [](SceneObject& o) { return o.Rotation(); },
                              [](SceneObject& o, Quaternion value) { o.SetRotation(value); }, worldRotation, duration);
}

Tween ScaleTo(const Ref<SceneObject>& object, Vector3 localScale, float duration) {
    return Change<Vector3>(object, [](SceneObject& o) { return o.LocalScale(); },
                           [](SceneObject& o, Vector3 value) { o.SetLocalScale(value); }, localScale, duration);
}

Tween ScaleTo(const Ref<SceneObject>& object, float localScale, float duration) {
    return ScaleTo(object, Vector3(localScale), duration);
}

Tween Shake(const Ref<SceneObject>& object, float duration, Vector3 strength, int vibrations) {
    SceneObject& target = *object;
    // Each vibration goes towards a place of its own; between them the way is smooth.
    std::vector<Vector3> places{Vector3(0)};
    for (int i = 0; i < int(std::ceil(duration * float(vibrations))); ++i) places.push_back(Random::OnUnitSphere() * strength);
    places.push_back(Vector3(0));
    auto start = std::make_shared<Vector3>();
    return TweenTo<float>(&target,
                          [&target, start] {
                              *start = target.LocalPosition();
                              return 0.0f;
                          },
                          [&target, start, places = std::move(places)](float part) {
                              const float place = part * float(places.size() - 1), whole = std::floor(place);
                              const std::size_t index = std::min(std::size_t(whole), places.size() - 2);
                              const Vector3 offset = glm::mix(places[index], places[index + 1], place - float(index));
                              target.SetLocalPosition(*start + offset * (1 - part));
                          },
                          1, duration)
        .SetEase(Ease::Linear);
}

Tween PunchScale(const Ref<SceneObject>& object, Vector3 punch, float duration, int vibrations, float elasticity) {
    SceneObject& target = *object;
    auto start = std::make_shared<Vector3>();
    const float swings = std::max(1.0f, std::round(float(vibrations) * duration));
    return TweenTo<float>(&target,
                          [&target, start] {
                              *start = target.LocalScale();
                              return 0.0f;
                          },
                          [&target, start, punch, swings, elasticity](float part) {
                              float swing = std::sin(part * Math::Pi * swings) * (1 - part) * (1 - part);
                              if (swing < 0) swing *= elasticity;
                              target.SetLocalScale(*start + (part < 1 ? punch * swing : Vector3(0)));
                          },
                          1, duration)
        .SetEase(Ease::Linear);
}
