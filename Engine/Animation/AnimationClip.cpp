/*
 * Reads a clip's joints and events from data, then answers where a joint stands at a given time
 * and which events are due. ReadJoint and ReadLike build one flat list of tracks, one for each
 * channel that a joint uses. The checks made while reading are what At relies on: a track has a
 * key, and its times rise strictly. At works in seconds, EventsBetween in phases, and Call runs a
 * due event on the components of an object.
 */
#include "Engine/Animation/AnimationClip.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/Curve.h"
#include "Engine/Core/Guard.h"
#include "Engine/Core/Log.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/SceneObject.h"

ASSET(AnimationClip)

namespace {

// ReadJoint casts the position in this list to Channel, so the names must keep the order of the
// enum.
constexpr std::string_view ChannelNames[] = {"move", "turn", "size", "alpha", "color"};

// Moves the time from the front to w: [0.24, 54, 0, 0] becomes (54, 0, 0, 0.24). One number for a
// size or alpha fills x, y and z, so [0.14, 1.1] becomes (1.1, 1.1, 1.1, 0.14). A color's own
// alpha is left out.
Vector4 ReadKey(Channel channel, const Data& data) {
    const Data::List& parts = data.Items();
    if (parts.size() == 2) {
        const float time = float(parts[0].Number());
        if (channel == Channel::Size || channel == Channel::Alpha) return {Vector3(float(parts[1].Number())), time};
        if (channel == Channel::Color) {
            Color color;
            FieldOf<Color>::Read(color, parts[1], References::None());
            return {color.r, color.g, color.b, time};
        }
    }
    if (parts.size() != 4 || channel == Channel::Alpha || channel == Channel::Color) {
        throw DataError::Expected("a time and a value", data);
    }
    return {parts[1].Number(), parts[2].Number(), parts[3].Number(), parts[0].Number()};
}

AnimationTrack ReadTrack(Channel channel, const Data& data) {
    AnimationTrack track{.channel = channel};
    for (const Data& item : data.Items()) {
        const Vector4 key = ReadKey(channel, item);
        // At searches the keys by time and divides by the gap between two of them, so an equal
        // time would divide by zero.
        if (!track.keys.empty() && key.w <= track.keys.back().w) {
            throw DataError::Expected("a later time than the key before", item);
        }
        track.keys.push_back(key);
    }
    if (track.keys.empty()) throw DataError::Expected("at least one key", data);
    return track;
}

/// Cuts the "?" off a name that need not exist.
bool TakeOptional(std::string& name) {
    if (!name.ends_with('?')) return false;
    name.pop_back();
    return true;
}

void Mirror(AnimationTrack& track) {
    // Mirroring across the plane x = 0 flips the x of a move, but the y and z of a turn: (-60, 0,
    // 10) becomes (-60, 0, -10). The w is the time and stays.
    const Vector4 sides = track.channel == Channel::Move ? Vector4(-1, 1, 1, 1)
                        : track.channel == Channel::Turn ? Vector4(1, -1, -1, 1)
                                                         : Vector4(1);
    for (Vector4& key : track.keys) key *= sides;
}

void ReadJoint(AnimationClip::Tracks& tracks, std::string joint, const Data& data) {
    const bool isOptional = TakeOptional(joint);
    const Data* every = data.Find("every");
    for (const auto& [name, value] : data.Fields()) {
        if (&value == every) continue;
        const auto found = std::find(std::begin(ChannelNames), std::end(ChannelNames), name);
        if (found == std::end(ChannelNames)) {
            throw DataError("a joint has no \"" + name +
                            "\"; it has move, turn, size, alpha, color and every, or like and shift");
        }
        Within(name, [&] { tracks.push_back(ReadTrack(Channel(found - std::begin(ChannelNames)), value)); });
        tracks.back().joint = joint;
        tracks.back().isOptional = isOptional;
        if (every) tracks.back().every = float(every->Number());
    }
}

/// The mirrored moves of another joint, a part of the length later.
void ReadLike(AnimationClip::Tracks& tracks, std::string joint, const std::string& other, const Data& data) {
    const bool isOptional = TakeOptional(joint);
    float shift = 0;
    for (const auto& [name, value] : data.Fields()) {
        if (name == "shift") {
            shift = float(value.Number());
        } else if (name != "like") {
            throw DataError("a joint that is like another has only a shift, not \"" + name + "\"");
        }
    }
    // Gathered in a list of their own first, because pushing to `tracks` may move its elements
    // while they are being read.
    AnimationClip::Tracks copies;
    std::copy_if(tracks.begin(), tracks.end(), std::back_inserter(copies),
                 [&](const AnimationTrack& track) { return track.joint == other; });
    if (copies.empty()) throw DataError("there are no keys of \"" + other + "\" to be like");
    for (AnimationTrack& track : copies) {
        track.joint = joint;
        track.isOptional = isOptional;
        // Adds to what the copied track has: a shift of 0.5 on a joint that is itself shifted by
        // 0.25 gives 0.75.
        track.shift += shift;
        Mirror(track);
        tracks.push_back(std::move(track));
    }
}

}    // namespace

void FieldOf<AnimationClip::Tracks>::Read(AnimationClip::Tracks& field, const Data& data, References&) {
    field.clear();
    // Joints with keys of their own go first, so that a "like" finds them wherever they stand in
    // the data.
    for (const bool isLike : {false, true}) {
        for (const auto& [joint, value] : data.Fields()) {
            const Data* other = value.Find("like");
            if (isLike != bool(other)) continue;
            Within(joint, [&] {
                if (other) {
                    ReadLike(field, joint, other->Text(), value);
                } else {
                    ReadJoint(field, joint, value);
                }
            });
        }
    }
}

void FieldOf<AnimationClip::Events>::Read(AnimationClip::Events& field, const Data& data, References&) {
    field.clear();
    for (const Data& item : data.Items()) {
        const Data::List& parts = item.Items();
        if (parts.size() < 2) throw DataError::Expected("[time, \"Operation\", argument…]", item);
        AnimationEvent event{.time = float(parts[0].Number()), .operation = parts[1].Text()};
        event.isOptional = TakeOptional(event.operation);
        for (std::size_t i = 2; i < parts.size(); ++i) {
            if (const std::string* text = parts[i].AsText()) {
                event.arguments.emplace_back(*text);
            } else {
                event.arguments.emplace_back(parts[i].Number());
            }
        }
        field.push_back(std::move(event));
    }
}

Vector3 AnimationTrack::At(float time, float length, bool loops) const {
    const int count = int(keys.size());
    if (every > 0) {
        length = every;
        loops = true;
    }
    // The shift is a part of the round, which is `every` if the track has one. With a length of
    // 0.56 and a shift of 0.5, time 0.1 becomes -0.18, which a loop wraps to 0.38.
    time -= shift * length;
    if (loops) time -= std::floor(time / length) * length;
    if (count == 1 || (!loops && time <= keys.front().w)) return keys.front();
    if (!loops && time >= keys.back().w) return keys.back();

    // In a loop, the keys of the rounds before and after go on at either end.
    const auto key = [&](int index) {
        if (!loops) return keys[std::size_t(std::clamp(index, 0, count - 1))];
        const int round = index < 0 ? -1 : index / count;
        Vector4 found = keys[std::size_t(index - round * count)];
        found.w += float(round) * length;
        return found;
    };
    const auto later = [](float t, const Vector4& k) { return t < k.w; };
    // In a loop of 0.56 with keys at 0 and 0.24, time 0.5 gives next = 2. key(2) is the first key
    // a round later, at 0.56, so step is 0.32 and t is 0.8125. Without a loop, the returns above
    // leave next between 1 and count - 1.
    const int next = int(std::upper_bound(keys.begin(), keys.end(), time, later) - keys.begin());
    const Vector4 before = key(next - 2), from = key(next - 1), to = key(next), after = key(next + 1);

    const float step = to.w - from.w, t = (time - from.w) / step;
    Vector3 value;
    for (int i = 0; i < 3; ++i) {
        const auto slope = [i](const Vector4& a, const Vector4& b) {
            return a.w == b.w ? 0 : (b[i] - a[i]) / (b.w - a.w);
        };
        const float here = slope(from, to);
        value[i] = SmoothBetween(from[i], SmoothSlope(slope(before, from), here), to[i],
                                 SmoothSlope(here, slope(to, after)), step, t);
    }
    return value;
}

std::vector<const AnimationEvent*> AnimationClip::EventsBetween(double before, double after) const {
    std::vector<const AnimationEvent*> due;
    for (const AnimationEvent& event : events) {
        const double part = event.time / length;
        // From 0.4 to 0.6, an event at part 0.5 takes floor from -1 to 0 and is due. One at
        // exactly `before` is left out and one at `after` is due, so steps that follow one another
        // call it once.
        const bool hasPassed = loop ? after - before < 1 && std::floor(after - part) > std::floor(before - part)
                                    : before < part && part <= after;
        if (hasPassed) due.push_back(&event);
    }
    return due;
}

void AnimationClip::Call(const AnimationEvent& event, const SceneObject& object) const {
    bool isHeard = event.isOptional;
    // A copy, so that an operation that adds or removes components does not change the list during
    // the loop.
    const std::vector<Component*> components = object.Components();
    for (Component* component : components) {
        const Operation* operation = component->GetClass().FindOperation(event.operation);
        if (!operation || operation->arguments != int(event.arguments.size())) continue;
        Guarded(event.operation, component, [&] { operation->call(*component, event.arguments); });
        isHeard = true;
    }
    if (isHeard) return;
    Log::Error(Path() + ": " + object.Path() + " has no operation \"" + event.operation + "\" with " +
                   std::to_string(event.arguments.size()) + " arguments",
               const_cast<SceneObject&>(object));
}
