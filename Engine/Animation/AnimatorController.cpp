/*
 * Turns what a loaded controller says by name into numbers that can be used without searching for
 * text. Once the fields are read, OnLoaded takes one layer after another: Resolve links the layer,
 * ResolveState its states and their clips, and ResolveExits the ways between them. Along the way,
 * one shared list of joints, slots and behaviours grows for the whole controller, and clips and
 * behaviours refer to it by index. A name that leads nowhere throws a DataError, which OnLoaded
 * passes on with the path and the layer.
 */
#include "Engine/Animation/AnimatorController.h"

#include <algorithm>

#include "Engine/Animation/NameId.h"
#include "Engine/Core/Numbers.h"
#include "Engine/Scene/Content.h"

ASSET(AnimatorController)
STATE_BEHAVIOUR(StateBehaviour)

namespace {

template <class T>
int IndexOf(const Named<T>& items, std::string_view name, std::string_view kind) {
    std::string known;
    // Names are gathered while searching, so the message can list all of them if none fits.
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (items[i].first == name) return int(i);
        known += (i ? ", " : "") + items[i].first;
    }
    throw DataError("there is no " + std::string(kind) + " \"" + std::string(name) + "\"; there are: " + known);
}

}    // namespace

void FieldOf<AnimatorController::Parameter>::Read(AnimatorController::Parameter& field, const Data& data, References&) {
    // Starts from nothing, so a parameter that was a trigger in the file this one builds on does
    // not stay one when given a number.
    field = {};
    if (const bool* truth = data.AsBool()) {
        // True becomes 1 and false 0, which is why conditions without a sign compare with 0.5.
        field.value = *truth;
    } else if (data.AsText() && *data.AsText() == "trigger") {
        field.isTrigger = true;
    } else {
        field.value = float(data.Number());
    }
}

void FieldOf<StateBehaviours>::Read(StateBehaviours& field, const Data& data, References& references) {
    // A list given anew replaces the earlier one as a whole, unlike members by name, which are
    // merged.
    field.list.clear();
    for (const auto& [name, fields] : data.Fields()) {
        const ClassInfo* info = ClassInfo::Find(name);
        if (!info || !info->Is(StateBehaviour::Class())) {
            throw DataError("there is no state behaviour \"" + name + "\"");
        }
        // The list owns the object before its fields are read, so it is freed with the list if one
        // of them throws.
        StateBehaviour& made = *field.list.emplace_back(static_cast<StateBehaviour*>(info->Make()));
        Within(name, [&] { ReadFields(static_cast<Object*>(&made), info->Fields(made), fields, references, true); });
    }
}

void AnimatorController::OnLoaded() {
    for (std::size_t i = 0; i < layers.size(); ++i) {
        try {
            Resolve(int(i));
        } catch (const DataError& error) {
            throw ContentError(Path() + ": " + error.In(layers[i].first).what());
        }
    }
}

void AnimatorController::Resolve(int index) {
    AnimatorLayer& layer = layers[std::size_t(index)].second;
    if (!layer.shows.empty()) layer.shownLayer = IndexOf(layers, layer.shows, "layer");
    // Both empty or both filled is an error: exactly one of the two must be given.
    if (layer.states.empty() == layer.shows.empty()) throw DataError("a layer has states or shows another one");
    // Exits are looked up among the layer's own states, so a layer that shows another one cannot
    // have any.
    ResolveExits(layer.exits, layer);
    for (const auto& original : layer.behaviours.list) _behaviours.push_back({index, -1, original});
    for (std::size_t i = 0; i < layer.states.size(); ++i) {
        Within(layer.states[i].first, [&] { ResolveState(index, int(i)); });
    }
}

void AnimatorController::ResolveState(int layerIndex, int stateIndex) {
    AnimatorLayer& layer = layers[std::size_t(layerIndex)].second;
    auto& [name, state] = layer.states[std::size_t(stateIndex)];
    state.id = NameId(name);
    // 0 stands for "none" here and for the speed, as NameId never gives 0.
    state.tagId = state.tag.empty() ? 0 : NameId(state.tag);
    state.speedId = state.speedBy.empty() ? 0 : ParameterId(state.speedBy);
    // Must come before the loop, since byIds has room for two.
    if (state.by.size() > 2) throw DataError("clips are blended by one or two parameters");
    for (std::size_t i = 0; i < state.by.size(); ++i) state.byIds[i] = ParameterId(state.by[i]);
    // A single clip becomes a list of one and takes the place of any list given, so what follows
    // handles only lists.
    if (state.clip.IsSet()) state.clips = {{.clip = state.clip}};
    for (AnimatorMotion& motion : state.clips) {
        if (!motion.clip) throw DataError("a blended clip is missing");
        // Has to happen before the slots are collected, which belong to the tracks of the final
        // clip. Each entry compares with the clip as it stands by then, so A to B followed by B to
        // C ends at C.
        for (const auto& [replaced, clip] : replace) {
            if (replaced == motion.clip->Name()) motion.clip = clip;
        }
        for (const AnimationTrack& track : motion.clip->Joints()) motion.slots.push_back(SlotOf(track, *motion.clip));
    }
    ResolveExits(state.exits, layer);
    for (const auto& original : state.behaviours.list) _behaviours.push_back({layerIndex, stateIndex, original});
}

void AnimatorController::ResolveExits(std::vector<AnimatorExit>& exits, const AnimatorLayer& layer) {
    for (AnimatorExit& exit : exits) {
        exit.state = IndexOf(layer.states, exit.to, "state");
        // Without a condition or a time, nothing would hold the state back from leaving at once.
        if (exit.when.empty() && exit.after <= 0) {
            throw DataError("the way to \"" + exit.to + "\" needs \"when\" or \"after\"");
        }
        for (const std::string& text : exit.when) exit.conditions.push_back(ReadCondition(text));
    }
}

std::int32_t AnimatorController::ParameterId(const std::string& name) const {
    // Called only for its error when the parameter does not exist; the index is not needed.
    IndexOf(parameters, name, "parameter");
    return NameId(name);
}

AnimatorCondition AnimatorController::ReadCondition(const std::string& text) const {
    // "!IsMoving" becomes IsMoving < 0.5, which holds for false, stored as 0.
    if (text.starts_with('!')) return {ParameterId(text.substr(1)), '<', 0.5f, false};
    const std::size_t test = text.find_first_of("<>");
    if (test == text.npos) {
        const int index = IndexOf(parameters, text, "parameter");
        return {NameId(text), '>', 0.5f, parameters[std::size_t(index)].second.isTrigger};
    }
    // In "GroundSlope > 0.2" the sign is at 12, the name ends at 10 and the number starts at 14,
    // so the spaces around the sign fall away.
    const std::size_t nameEnd = text.find_last_not_of(' ', test - 1),
                      valueStart = text.find_first_not_of(' ', test + 1);
    const auto value = valueStart == text.npos ? std::nullopt : Numbers::ToNumber(text.substr(valueStart));
    if (!value) throw DataError::Expected("a number after the sign", text);
    return {ParameterId(text.substr(0, nameEnd + 1)), text[test], float(*value), false};
}

int AnimatorController::SlotOf(const AnimationTrack& track, const AnimationClip& clip) {
    const auto joint =
        std::find_if(_joints.begin(), _joints.end(), [&](const Joint& j) { return j.name == track.joint; });
    // Taken before push_back, which invalidates the iterator. For a new joint this is the old
    // size, the very place it is about to get.
    const int index = int(joint - _joints.begin());
    if (joint == _joints.end()) {
        _joints.push_back({track.joint, track.isOptional, clip.Path()});
    } else if (!track.isOptional && joint->isOptional) {
        *joint = {track.joint, false, clip.Path()};
    }
    // Clips that change the same channel of the same joint share a slot.
    const auto slot = std::find_if(_slots.begin(), _slots.end(),
                                   [&](const Slot& s) { return s.joint == index && s.channel == track.channel; });
    if (slot != _slots.end()) return int(slot - _slots.begin());
    _slots.push_back({index, track.channel});
    return int(_slots.size()) - 1;
}
