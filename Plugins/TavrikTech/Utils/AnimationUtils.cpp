/*
 * Flies an object to a place on another one, turning and resizing it on the way. The public calls
 * differ in the path function that they hand to Fly, which fills in a missing rotation or scale
 * and runs FlySequence on the target. That loop asks for the reference's place anew in each frame,
 * and the lines after it set the exact end, which the loop itself does not reach.
 */
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"

#include "Engine/Time/Time.h"

namespace {

struct Pose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
};

/// Where the object is on its way from one point to another.
using Path = std::function<Vector3(Vector3 from, Vector3 to, float percent)>;

Vector3 Lerp(Vector3 from, Vector3 to, float percent) { return from + (to - from) * percent; }

Quaternion Turn(const Quaternion& from, Quaternion to, float percent) {
    if (glm::dot(from, to) < 0) to = -to;    // the short way round
    // The blend of two unit quaternions is shorter than 1 in between, so it is stretched back to a
    // pure rotation.
    return glm::normalize(from * (1 - percent) + to * percent);
}

Sequence FlySequence(Ref<SceneObject> object, Ref<SceneObject> reference, Pose end, Path path, float duration) {
    const Pose start{object->Position(), object->Rotation(), object->LocalScale()};
    // With a duration of 0.5, a frame of 0.125 seconds adds 0.25, so the end comes after four
    // frames. A duration of 0 ends after one frame.
    for (float percent = 0; percent < 1; percent += Time::Delta() / duration) {
        object->SetPlace(path(start.position, reference->ToWorld(end.position), percent),
                         Turn(start.rotation, reference->Rotation() * end.rotation, percent));
        object->SetLocalScale(Lerp(start.scale, end.scale, percent));
        co_await NextFrame();
        if (!reference) co_return;    // nowhere to go any more
    }
    // The last step may leap from 0.9 to 1.1, so the end is set outright.
    object->SetPlace(reference->ToWorld(end.position), reference->Rotation() * end.rotation);
    object->SetLocalScale(end.scale);
}

SequenceHandle Fly(SceneObject& target, SceneObject& endTarget, Vector3 offset,
                   const std::optional<Quaternion>& rotation, const std::optional<Vector3>& scale, Path path,
                   float duration) {
    const Pose end{offset, rotation.value_or(Math::Unturned), scale.value_or(target.LocalScale())};
    return Run(FlySequence(target, endTarget, end, std::move(path), duration), &target);
}

}    // namespace

namespace AnimationUtils {

SequenceHandle JumpTo(SceneObject& target, SceneObject& endTarget, Vector3 endLocalOffset,
                      std::optional<Quaternion> endLocalRotation, std::optional<Vector3> endLocalScale,
                      float jumpHeight, float duration) {
    const auto arc = [jumpHeight](Vector3 from, Vector3 to, float percent) {
        // A parabola that is 0 at both ends: for a height of 3 it adds 2.25 at a quarter of the
        // time and 3 at half.
        return Lerp(from, to, percent) + Math::Up * (4 * jumpHeight * percent * (1 - percent));
    };
    return Fly(target, endTarget, endLocalOffset, endLocalRotation, endLocalScale, arc, duration);
}

SequenceHandle MoveTo(SceneObject& target, SceneObject& endTarget, Vector3 endLocalOffset,
                      std::optional<Quaternion> endLocalRotation, std::optional<Vector3> endLocalScale,
                      float duration) {
    return Fly(target, endTarget, endLocalOffset, endLocalRotation, endLocalScale, Lerp, duration);
}

SequenceHandle MoveToWithImpulse(SceneObject& target, Vector3 impulse, SceneObject& endTarget, Vector3 endLocalOffset,
                                 std::optional<Quaternion> endLocalRotation, std::optional<Vector3> endLocalScale,
                                 float duration) {
    const auto bend = [impulse](Vector3 from, Vector3 to, float percent) {
        const Vector3 pushed = from + impulse;
        // A quadratic curve drawn towards `pushed` without stopping there. From the origin to (8,
        // 0, 0) with an impulse of (0, 4, 0), half time is at (2, 2, 0). Without an impulse the
        // way is straight but starts slowly, with a quarter done at half time.
        return Lerp(Lerp(from, pushed, percent), Lerp(pushed, to, percent), percent);
    };
    return Fly(target, endTarget, endLocalOffset, endLocalRotation, endLocalScale, bend, duration);
}

}    // namespace AnimationUtils
