#pragma once
#include <memory>
#include <vector>

#include "Engine/Animation/NameId.h"
#include "Engine/Scene/Component.h"

class AnimatorController;
class IFadable;
class StateBehaviour;
struct AnimatorCondition;
struct AnimatorState;

/// Moves the joints below its object as a controller file says. Parameters, states and tags go by their NameId.
///
/// Disabled, it is frozen: time and pose stand still, while parameters and states can be changed as ever. An object
/// that was switched off starts with the first state of each layer; parameters and weights stay.
class Animator : public Component {
public:
    enum class Mode { Normal, Physics, Unscaled };

    // Parameters. A trigger stays set until an exit uses it, on all layers that wait for it, or until it is reset.

    bool GetBool(std::int32_t id) const { return GetFloat(id) != 0; }
    void SetBool(std::int32_t id, bool value) { SetFloat(id, value); }
    float GetFloat(std::int32_t id) const;
    void SetFloat(std::int32_t id, float value);
    void SetTrigger(std::int32_t id) { SetFloat(id, 1); }
    void ResetTrigger(std::int32_t id) { SetFloat(id, 0); }

    // States. Both restart one that is playing already, and call state behaviours before they return.

    /// At once, on the first layer that has the state.
    void Play(std::int32_t state);
    /// Within these seconds, from this part of the state on.
    void CrossFade(std::int32_t state, float seconds, int layer = 0, float start = 0);
    /// The state that a layer plays or fades to; 0 before the first.
    std::int32_t CurrentState(int layer = 0) const;
    /// Seconds that it takes, at its own speed; 0 before the first.
    float StateLength(int layer = 0) const;

    float GetLayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }
    Mode UpdateMode() const { return mode; }

    const Ref<AnimatorController>& Controller() const { return controller; }
    /// Starts with the first states of the new one. Parameters keep their values.
    void SetController(const Ref<AnimatorController>& value);

    /// Poses everything that is animated. The frame calls it, between tweens and LateTick.
    static void StepAll();

    FIELDS(Component, controller, speed, mode)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    struct Joint {
        Ref<SceneObject> object;
        Ref<IFadable> look;
        Vector3 position{0}, scale{1};    // as they are without any clip
        Quaternion rotation = Math::Unturned;
    };
    using Pose = std::vector<Vector4>;    // a value for each slot of the controller; w tells how much of it there is
    struct Layer {
        int state = -1;
        double phase = 0;    // rounds of the state played so far, and those whose events have been called
        double called = 0;
        float weight = 1, faded = 0, fadeTime = 0;
        Pose pose, from;     // shown now, and when the fade began
        std::vector<bool> mask;    // the slots that it may change
    };
    struct Parameter {
        std::int32_t id;
        float value;
    };

    void Install();
    void FindJoints();
    Ref<SceneObject> FindJoint(std::string_view name) const;
    /// False while the object is off. Starts the states if it was off since.
    bool IsReady();

    void Step(float seconds);
    void TakeExit(int layer);
    bool Holds(const AnimatorCondition& condition) const;
    /// True if what it shows has changed.
    bool Advance(Layer& layer, const AnimatorState& state, float seconds) const;
    void Enter(int layer, int state, float fadeTime, float start);
    void Tell(int layer, bool hasEntered);
    bool IsSeen(int layer) const;
    void CallEvents();

    const AnimatorState& StateOf(int layer) const;
    void ShowLayer(int layer);
    void MixLayers();
    void WritePose();

    Ref<AnimatorController> controller;
    float speed = 1;
    Mode mode = Mode::Normal;

    std::vector<Parameter> _parameters;
    std::vector<std::int32_t> _usedTriggers;    // in this step
    std::vector<Layer> _layers;
    std::vector<Joint> _joints;
    std::vector<std::shared_ptr<StateBehaviour>> _behaviours;
    Pose _pose;
    int _timesActivated = 0;    // of the object, when its states began
    bool _isStill = false;      // the pose is the last frame's
};

ENUM(Animator::Mode, Normal, Physics, Unscaled)
