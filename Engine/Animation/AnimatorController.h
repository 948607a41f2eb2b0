#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Animation/StateBehaviour.h"

/// A clip of a state. Several are blended by where the state's parameters stand between their places.
struct AnimatorMotion : Record {
    Ref<AnimationClip> clip;
    Vector2 at{0};

    std::vector<int> slots;    // of each track

    FIELDS(Record, clip, at)
};

/// "IsMoving", "!IsMoving" or "GroundSlope > 0.2".
struct AnimatorCondition {
    std::int32_t parameter;
    char test;    // '>' or '<'
    float value;
    bool isTrigger;
};

/// A way out of a state: when all conditions hold, and as much of the state has played.
struct AnimatorExit : Record {
    std::string to;
    std::vector<std::string> when;
    float after = 0;    // 1 is the end of the clip, 2 that of its second round
    float fade = 0.2f;

    int state = -1;
    std::vector<AnimatorCondition> conditions;

    FIELDS(Record, to, when, after, fade)
};

/// Behaviours by the names of their classes, with their fields.
struct StateBehaviours {
    std::vector<std::shared_ptr<StateBehaviour>> list;
};

/// Shows one clip, several blended "by" one or two parameters, or nothing.
struct AnimatorState : Record {
    Ref<AnimationClip> clip;
    std::vector<AnimatorMotion> clips;
    std::vector<std::string> by;
    std::string tag, speedBy;
    float speed = 1;
    bool scatter = false;    // begins somewhere: a crowd does not move in step
    bool stays = false;      // the exits that lead from every state do not lead from this one
    std::vector<AnimatorExit> exits;
    StateBehaviours behaviours;

    std::int32_t id = 0, tagId = 0, speedId = 0, byIds[2]{};

    FIELDS(Record, clip, clips, by, tag, speedBy, speed, scatter, stays, exits, behaviours)
};

template <class T>
using Named = std::vector<std::pair<std::string, T>>;

/// Layers lie on top of each other. The first state is the one it starts with.
struct AnimatorLayer : Record {
    float weight = 1;
    bool additive = false;
    std::string shows;                  // another layer, whose states it shows instead of its own
    std::vector<std::string> joints;    // only these and what is below them; empty is all
    Named<AnimatorState> states;
    std::vector<AnimatorExit> exits;    // from every state but the one they lead to
    StateBehaviours behaviours;         // for all its states

    int shownLayer = -1;

    FIELDS(Record, weight, additive, shows, joints, states, exits, behaviours)
};

/// The states of animated things and the ways between them. Files may begin as another one ("is") and change parts of
/// it; "replace" puts other clips in the place of those with these names.
class AnimatorController : public Asset {
public:
    /// A joint and what clips change of it.
    struct Slot {
        int joint;
        Channel channel;
    };
    struct Joint {
        std::string name;
        bool isOptional;
        std::string clip;    // that asks for it
    };
    struct Behaviour {
        int layer, state;    // -1: all states
        std::shared_ptr<StateBehaviour> original;
    };
    /// True or false, a number, or "trigger".
    struct Parameter {
        float value = 0;
        bool isTrigger = false;
    };

    const Named<AnimatorLayer>& Layers() const { return layers; }
    const Named<Parameter>& Parameters() const { return parameters; }
    const std::vector<Joint>& Joints() const { return _joints; }
    const std::vector<Slot>& Slots() const { return _slots; }
    const std::vector<Behaviour>& Behaviours() const { return _behaviours; }

    FIELDS(Asset, parameters, layers, replace)

protected:
    void OnLoaded() override;

private:
    void Resolve(int layer);
    void ResolveState(int layer, int state);
    void ResolveExits(std::vector<AnimatorExit>& exits, const AnimatorLayer& layer);
    std::int32_t ParameterId(const std::string& name) const;
    AnimatorCondition ReadCondition(const std::string& text) const;
    int SlotOf(const AnimationTrack& track, const AnimationClip& clip);

    Named<Parameter> parameters;
    Named<AnimatorLayer> layers;
    Named<Ref<AnimationClip>> replace;

    std::vector<Joint> _joints;
    std::vector<Slot> _slots;
    std::vector<Behaviour> _behaviours;
};

/// Members by name. What is there already keeps the rest of its fields.
template <class T>
struct FieldOf<Named<T>> : PlainField<Named<T>> {
    static void Read(Named<T>& field, const Data& data, References& references) {
        for (const auto& [name, value] : data.Fields()) {
            auto found = std::find_if(field.begin(), field.end(), [&](const auto& item) { return item.first == name; });
            if (found == field.end()) found = field.insert(field.end(), {name, T()});
            Within(name, [&] { FieldOf<T>::Read(found->second, value, references); });
        }
    }
    static Data Write(const Named<T>&) { return {}; }
};
template <>
struct FieldOf<AnimatorController::Parameter> : PlainField<AnimatorController::Parameter> {
    static void Read(AnimatorController::Parameter& field, const Data& data, References&);
    static Data Write(const AnimatorController::Parameter&) { return {}; }
};
template <>
struct FieldOf<StateBehaviours> : PlainField<StateBehaviours> {
    static void Read(StateBehaviours& field, const Data& data, References& references);
    static Data Write(const StateBehaviours&) { return {}; }
};
