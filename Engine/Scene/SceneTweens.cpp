/*
 * Starts tweens that move, turn, scale, shake or punch a scene object. The plain ones go through
 * Change, which hands TweenTo a getter, a setter and the goal. Shake and PunchScale instead give
 * Swing a function of the elapsed part, and Swing writes its resting value plus that offset.
 * Swings that overlap on one property of one object find each other through a shared list, so that
 * a new one doesn't mistake a displaced value for the resting one.
 */
#include "Engine/Scene/SceneTweens.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Core/Random.h"

namespace {

/// The target is tested before each update, so a plain reference serves inside.
template <class T, class Get, class Set>
Tween Change(const Ref<SceneObject>& object, Get get, Set set, T to, float duration) {
    // The two functions below capture this reference and not the Ref, so they don't keep the
    // object alive themselves.
    SceneObject& target = *object;
    return TweenTo<T>(&target, [&target, get] { return get(target); },
                      [&target, set](T value) { set(target, value); }, to, duration);
}

/// Swings a value about where it rests. Who begins while another one is under way takes over its resting value: the
/// object itself is pushed away from it.
class Swing final : public TweenState, public std::enable_shared_from_this<Swing> {
public:
    using Get = Vector3 (SceneObject::*)() const;
    using Set = void (SceneObject::*)(Vector3);

    Swing(Get get, Set set, std::function<Vector3(float)> offset) : _get(get), _set(set), _offset(std::move(offset)) {
        // The offsets shape their own fading from an even part; a curve on top would bend the
        // timing of each vibration.
        ease = Ease::Linear;
    }

    void Begin() override {
        // Ended swings go first: one still listed would pass on a resting value that the object
        // may have left since.
        std::erase_if(*underWay, [](const auto& swing) { return swing->hasEnded; });
        const auto other = std::find_if(underWay->begin(), underWay->end(), [this](const auto& swing) {
            // The getter tells the properties apart, so a shake and a punch of the same object
            // don't exchange their resting values.
            return swing->target == target && swing->_get == _get;
        });
        // If a scale rests at 1 and stands at 1.3 when a second punch begins, that one takes over
        // 1 from the first. Reading the object would make 1.3 its resting value for good.
        _rest = other == underWay->end() ? (Object().*_get)() : (*other)->_rest;
        underWay->push_back(shared_from_this());
    }
    // This sets the whole value, so overlapping swings don't add up: the one applied last is the
    // one that shows.
    void Apply(float part) override { (Object().*_set)(_rest + _offset(part)); }

private:
    SceneObject& Object() const { return static_cast<SceneObject&>(*target); }

    static inline PerWorld<std::vector<std::shared_ptr<Swing>>> underWay;
    Get _get;
    Set _set;
    std::function<Vector3(float)> _offset;
    Vector3 _rest{0};
};

Tween StartSwing(const Ref<SceneObject>& object, Swing::Get get, Swing::Set set, std::function<Vector3(float)> offset,
                 float duration) {
    // Begin calls shared_from_this, which needs the swing to be owned by a shared_ptr already.
    return Start(std::make_shared<Swing>(get, set, std::move(offset)), &*object, duration);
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
                             // Read afresh at each update, so that changes others made to the
                             // remaining axes are kept.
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
    // Each vibration goes towards a place of its own; between them the way is smooth.
    std::vector<Vector3> places{Vector3(0)};
    // With 0.5 s and 10 vibrations a second this adds 5 random places; with the zero at either end
    // that makes 7 places and 6 stretches between them.
    for (int i = 0; i < int(std::ceil(duration * float(vibrations))); ++i) {
        places.push_back(Random::OnUnitSphere() * strength);
    }
    places.push_back(Vector3(0));
    const auto offset = [places = std::move(places)](float part) {
        const float place = part * float(places.size() - 1), whole = std::floor(place);
        // At part 1 `place` is the last index, which has no successor. The limit keeps index + 1
        // inside the list, and mix then yields the last place. With 7 places, part 0.25 gives
        // place 1.5: halfway from places[1] to places[2], times 0.75.
        const std::size_t index = std::min(std::size_t(whole), places.size() - 2);
        return glm::mix(places[index], places[index + 1], place - float(index)) * (1 - part);
    };
    return StartSwing(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, offset, duration);
}

Tween PunchScale(const Ref<SceneObject>& object, Vector3 punch, float duration, int vibrations, float elasticity) {
    // Counts half waves. At least one is needed: 0 would make the sine below 0 throughout, and a
    // short punch would not show.
    const float swings = std::max(1.0f, std::round(float(vibrations) * duration));
    const auto offset = [punch, swings, elasticity](float part) {
        // With 5 swings, part 0.1 is the first peak, 0.81 of the punch; part 0.3 is the first dip,
        // -0.49 of it, which elasticity then scales.
        const float swing = std::sin(part * Math::Pi * swings) * (1 - part) * (1 - part);
        return part < 1 ? punch * swing * (swing < 0 ? elasticity : 1) : Vector3(0);
    };
    return StartSwing(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, offset, duration);
}
