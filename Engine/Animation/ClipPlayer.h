#pragma once
#include "Engine/Scene/Component.h"

class AnimationClip;

/// Plays single clips on the joints below its object, over what an animator beside it shows.
class ClipPlayer : public Component {
public:
    /// From the pose of now. A clip that plays already starts anew.
    void CrossFade(const Ref<AnimationClip>& clip, float seconds, float speed = 1);
    /// At once.
    void Stop();
    const Ref<AnimationClip>& Clip() const { return _clip; }

    FIELDS(Component)

protected:
    void OnCreated() override;
    void LateTick() override;

private:
    struct Pose {
        Vector3 position, scale;
        Quaternion rotation;
    };
    struct Joint {
        Ref<SceneObject> object;
        Pose rest, from;    // without any clip, and when the fade began
    };
    void Collect(SceneObject& object);

    std::vector<Joint> _joints;
    Ref<AnimationClip> _clip;
    float _speed = 1, _time = 0, _faded = 0, _fadeTime = 0;
    double _called = 0;    // events up to here, in rounds
};
