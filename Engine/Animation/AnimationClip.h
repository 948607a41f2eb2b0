#pragma once
#include <string>
#include <vector>

#include "Engine/Core/Operations.h"
#include "Engine/Scene/Asset.h"

/// What a key holds. Moves and turns add to the joint's own place, sizes multiply its own.
enum class Channel : std::uint8_t { Move, Turn, Size, Alpha, Color };

class SceneObject;

/// How one joint moves: smooth through its keys, never beyond them.
struct AnimationTrack {
    std::string joint;
    bool isOptional = false;    // not every model has it
    Channel channel = Channel::Move;
    std::vector<Vector4> keys;    // the value, and in w the time
    float every = 0;              // starts anew after so many seconds; 0: with the clip
    float shift = 0;              // this part of its round later than written

    Vector3 At(float time, float length, bool loops) const;
};

/// Calls an operation of the animator's object by name.
struct AnimationEvent {
    float time = 0;
    std::string operation;
    bool isOptional = false;
    std::vector<Argument> arguments;
};

/// Keyed moves of a thing's joints: the objects below its animator, found by name; "." is its own object.
///
///     { "AnimationClip": { "length": 0.56, "joints": {
///         "leg.R": { "turn": [[0, -60, 0, 0], [0.24, 54, 0, 0]] },    // time, x, y, z
///         "leg.L": { "like": "leg.R", "shift": 0.5 },                 // mirrored, half a round later
///         "scarf?": { "turn": [[0, 62, 0, 10]] },                     // if the model has one
///         "chest": { "every": 0.28, "size": [[0, 1], [0.14, 1.1]] },  // a shorter round of its own
///         "Text": { "size": [[0, 0], [0.2, 1]], "alpha": [[0, 0], [0.1, 1]], "color": [[0, "Gold"]] } },
///       "events": [[0.3, "Step"]] } }
class AnimationClip : public Asset {
public:
    using Tracks = std::vector<AnimationTrack>;
    using Events = std::vector<AnimationEvent>;

    float Length() const { return length; }
    bool Loops() const { return loop; }
    /// The speed over ground that the feet are made for; 1 for clips that stay in place.
    float Pace() const { return pace; }
    const Tracks& Joints() const { return joints; }

    /// What is due between two phases, of which 1 is a whole round. More than a round at once calls nothing of a loop.
    std::vector<const AnimationEvent*> EventsBetween(double before, double after) const;
    /// On the components of the object that it is played on.
    void Call(const AnimationEvent& event, const SceneObject& object) const;

    FIELDS(Asset, length, pace, loop, joints, events)

private:
    float length = 1, pace = 1;
    bool loop = true;
    Tracks joints;
    Events events;
};

template <>
struct FieldOf<AnimationClip::Tracks> : PlainField<AnimationClip::Tracks> {
    static void Read(AnimationClip::Tracks& field, const Data& data, References&);
    static Data Write(const AnimationClip::Tracks&) { return {}; }
};
template <>
struct FieldOf<AnimationClip::Events> : PlainField<AnimationClip::Events> {
    static void Read(AnimationClip::Events& field, const Data& data, References&);
    static Data Write(const AnimationClip::Events&) { return {}; }
};
