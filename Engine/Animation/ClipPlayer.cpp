/*
 * Moves the joints below an object along one clip at a time. OnCreated records the pose of each
 * joint as its rest, CrossFade records where the joints are when a clip begins, and LateTick
 * blends from there to the rest pose changed by the clip. Events are called last in the tick, once
 * the joints are in place.
 */
#include "Engine/Animation/ClipPlayer.h"

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Time/Time.h"

COMPONENT(ClipPlayer)

void ClipPlayer::OnCreated() { Collect(sceneObject()); }

void ClipPlayer::Collect(SceneObject& object) {
    for (SceneObject* child : object.Children()) {
        const Pose pose{child->LocalPosition(), child->LocalScale(), child->LocalRotation()};
        // Parents come before their children, and both poses start as the one found at creation.
        _joints.push_back({*child, pose, pose});
        Collect(*child);
    }
}

void ClipPlayer::CrossFade(const Ref<AnimationClip>& clip, float seconds, float speed) {
    for (Joint& joint : _joints) {
        if (joint.object) {
            joint.from = {joint.object->LocalPosition(), joint.object->LocalScale(), joint.object->LocalRotation()};
        }
    }
    _clip = clip;
    _speed = speed;
    _fadeTime = seconds;
    _time = _faded = 0;
    // Just below 0, so that an event at exactly 0 still lies ahead.
    _called = -1e-6;    // an event may come right at the start
}

void ClipPlayer::Stop() {
    if (!_clip) return;
    _clip = nullptr;
    // Joints that the animator moves get its pose in the next frame, before anybody sees them.
    for (const Joint& joint : _joints) {
        if (!joint.object) continue;
        joint.object->SetLocalPosition(joint.rest.position);
        joint.object->SetLocalRotation(joint.rest.rotation);
        joint.object->SetLocalScale(joint.rest.scale);
    }
}

void ClipPlayer::LateTick() {
    if (!_clip) return;
    _time += Time::Delta() * _speed;
    // The fade ignores the speed of the clip.
    _faded += Time::Delta();
    // A fade of 0 seconds gives 1 at once and never divides by it.
    const float share = _faded < _fadeTime ? _faded / _fadeTime : 1;
    const float length = _clip->Length();
    // With a length of 2 and a time of 5, a looping clip is at 1 and another one holds its end at
    // 2.
    const float time = _clip->Loops() ? std::fmod(_time, length) : std::min(_time, length);
    for (const AnimationTrack& track : _clip->Joints()) {
        for (const Joint& joint : _joints) {
            // Joints are matched by name, so several with the same name all move.
            if (!joint.object || joint.object->Name() != track.joint) continue;
            const Vector3 value = track.At(time, length, _clip->Loops());
            if (track.channel == Channel::Move) {
                joint.object->SetLocalPosition(glm::mix(joint.from.position, joint.rest.position + value, share));
            } else if (track.channel == Channel::Turn) {
                const Quaternion goal = joint.rest.rotation * Math::FromEuler(value);
                joint.object->SetLocalRotation(glm::slerp(joint.from.rotation, goal, share));
            } else if (track.channel == Channel::Size) {
                joint.object->SetLocalScale(glm::mix(joint.from.scale, joint.rest.scale * value, share));
            }
        }
    }
    const Ref<AnimationClip> clip = _clip;    // an event may end it
    // Counts whole rounds from the time before wrapping: 5 seconds of a clip of 2 are 2.5, so
    // events of a round that ended between two frames are not lost.
    const double before = std::exchange(_called, _time / length);
    for (const AnimationEvent* event : clip->EventsBetween(before, _called)) clip->Call(*event, sceneObject());
}
