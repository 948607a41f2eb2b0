/*
 * Plays the states of a controller on the joints below an object. Install builds layers,
 * behaviours and joints from the controller, and IsReady enters the first states once the object
 * has been switched on. In a frame, StepAll leads to Step, which takes exits, advances the phases,
 * mixes the layers into one pose, writes it to the joints and calls events last. Poses are indexed
 * by the controller's slots. While _isStill is set and nothing advances, the last mix is written
 * again; changed parameters, weights or states clear it.
 */
#include "Engine/Animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Core/Guard.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/IFadable.h"
#include "Engine/Time/Time.h"

COMPONENT(Animator)

namespace {

PerWorld<std::vector<Animator*>> running;

// The value that changes nothing: 0 for what is added to a joint, 1 for what is multiplied or set.
Vector3 Neutral(Channel channel) { return Vector3(channel == Channel::Move || channel == Channel::Turn ? 0 : 1); }

// From 0 to 350 degrees the way becomes -10, so a share of one half gives -5. From 0 to 200 it
// stays 200, though the other way round is shorter.
Vector3 Mix(Channel channel, const Vector3& from, const Vector3& to, float share) {
    Vector3 way = to - from;
    // After a somersault nobody turns back: what is over three quarters counts as a full turn.
    if (channel == Channel::Turn) way -= 360.0f * glm::trunc(way / 270.0f);
    return from + way * share;
}

// With the pace this is the ground covered in a round: 0.56 seconds at pace 4 make 2.24, which a
// state at speed 4 plays in 0.56 seconds again. At pace 1 it is plain seconds.
float LengthOf(const AnimationClip& clip) { return clip.Length() * clip.Pace(); }

/// How much of each clip a blend shows at this point: all of it at its own place, nothing at that of another.
float ShareAt(const std::vector<AnimatorMotion>& clips, std::size_t index, Vector2 point) {
    // With clips at 0, 2 and 5 and the point at 3, the one at 2 gets 2/3 and the one at 5 gets
    // 1/3, while the one at 0 falls below zero and is cut to nothing.
    float share = 1;
    for (const AnimatorMotion& other : clips) {
        const Vector2 way = other.at - clips[index].at;
        const float squared = glm::dot(way, way);
        if (squared > 0) share = std::min(share, 1 - glm::dot(point - clips[index].at, way) / squared);
    }
    return std::max(share, 0.0f);
}

/// Calls `use(motion, share)` for all that show; the shares make 1.
template <class Use>
void ForEachShown(const Animator& animator, const AnimatorState& state, Use use) {
    if (state.clips.size() == 1) return use(state.clips[0], 1.0f);
    Vector2 point{0};
    for (std::size_t i = 0; i < state.by.size(); ++i) point[int(i)] = animator.GetFloat(state.byIds[i]);
    float all = 0;
    for (std::size_t i = 0; i < state.clips.size(); ++i) all += ShareAt(state.clips, i, point);
    for (std::size_t i = 0; i < state.clips.size(); ++i) {
        // In two dimensions the shares need not add up to 1, hence the division. The clip nearest
        // to the point has at least one half, so `all` is above 0 here.
        if (const float share = ShareAt(state.clips, i, point); share > 0) use(state.clips[i], share / all);
    }
}

/// One round of the state at speed 1. An empty one takes a second.
float LengthOf(const Animator& animator, const AnimatorState& state) {
    float length = state.clips.empty() ? 1 : 0;
    ForEachShown(animator, state,
                 [&](const AnimatorMotion& motion, float share) { length += LengthOf(*motion.clip) * share; });
    return length;
}

float SpeedOf(const Animator& animator, const AnimatorState& state) {
    return state.speed * (state.speedId ? animator.GetFloat(state.speedId) : 1);
}

/// Clips that are blended run in step, so the one that shows most speaks for all.
const AnimationClip* MainClip(const Animator& animator, const AnimatorState& state) {
    const AnimationClip* main = nullptr;
    float most = 0;
    ForEachShown(animator, state, [&](const AnimatorMotion& motion, float share) {
        if (share > most) main = motion.clip.Get();
        most = std::max(most, share);
    });
    return main;
}

}    // namespace

// Parameters

float Animator::GetFloat(std::int32_t id) const {
    for (const Parameter& parameter : _parameters) {
        if (parameter.id == id) return parameter.value;
    }
    if (!controller) return 0;
    for (const auto& [name, parameter] : controller->Parameters()) {
        if (NameId(name) == id) return parameter.value;
    }
    return 0;
}

void Animator::SetFloat(std::int32_t id, float value) {
    auto found = std::find_if(_parameters.begin(), _parameters.end(), [id](const Parameter& p) { return p.id == id; });
    // Inserted with the value it has had so far, so that setting that same value again does not
    // cause a new mix.
    if (found == _parameters.end()) found = _parameters.insert(found, {id, GetFloat(id)});
    if (found->value == value) return;
    found->value = value;
    _isStill = false;
}

float Animator::GetLayerWeight(int layer) const {
    return std::size_t(layer) < _layers.size() ? _layers[std::size_t(layer)].weight : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    if (std::size_t(layer) >= _layers.size() || _layers[std::size_t(layer)].weight == weight) return;
    _layers[std::size_t(layer)].weight = weight;
    _isStill = false;
}

// Life

void Animator::OnCreated() {
    if (_layers.empty()) Install();
}

void Animator::OnActivated() {
    running->push_back(this);
    IsReady();
}

void Animator::OnDeactivated() { std::erase(*running, this); }

void Animator::SetController(const Ref<AnimatorController>& value) {
    if (value == controller) return;
    // What the last one moved goes back to where it was.
    for (std::size_t i = 0; i < _pose.size(); ++i) _pose[i] = Vector4(Neutral(controller->Slots()[i].channel), 1);
    // Must run before the new controller is set, as it reads the slots of the old one, and before
    // Install, which takes the present places of the joints as their rest. A pose left on them
    // would become part of that rest.
    WritePose();
    controller = value;
    Install();
    IsReady();
}

void Animator::Install() {
    const std::vector<Layer> old = std::exchange(_layers, {});
    _joints.clear();
    _pose.clear();
    _behaviours.clear();
    // Makes IsReady see a new count, so that it enters the first states.
    _timesActivated = 0;
    _isStill = false;
    if (!controller) return;

    for (const AnimatorController::Behaviour& behaviour : controller->Behaviours()) {
        const ClassInfo& info = behaviour.original->GetClass();
        const Object& original = *behaviour.original;
        // An animator gets its own copy, so that what a behaviour remembers is not shared with
        // other animators. The order is that of the controller's list, by which Tell pairs the
        // two.
        auto& own = *_behaviours.emplace_back(static_cast<StateBehaviour*>(info.Make()));
        CopyFields(static_cast<Object*>(&own), &original, info.Fields(original), Copies());
    }
    for (const auto& [name, layer] : controller->Layers()) {
        const std::size_t index = _layers.size();
        _layers.push_back({.weight = index < old.size() ? old[index].weight : layer.weight});
    }
    FindJoints();
}

void Animator::FindJoints() {
    for (const AnimatorController::Joint& wanted : controller->Joints()) {
        // Added even if the object is missing, because slots refer to joints by index.
        Joint& joint = _joints.emplace_back();
        joint.object = FindJoint(wanted.name);
        if (!joint.object) {
            if (wanted.isOptional) continue;
            Log::Error(wanted.clip + ": " + sceneObject().Path() + " has no joint \"" + wanted.name + "\"", *this);
            continue;
        }
        joint.look = joint.object->Get<IFadable>();
        joint.position = joint.object->LocalPosition();
        joint.rotation = joint.object->LocalRotation();
        joint.scale = joint.object->LocalScale();
    }

    const auto& slots = controller->Slots();
    _pose.resize(slots.size());
    for (std::size_t i = 0; i < _layers.size(); ++i) {
        _layers[i].pose = _layers[i].from = Pose(slots.size(), Vector4(0));
        const std::vector<std::string>& names = controller->Layers()[i].second.joints;
        for (const AnimatorController::Slot& slot : slots) {
            const Ref<SceneObject>& object = _joints[std::size_t(slot.joint)].object;
            // A layer without joint names may change all slots. Otherwise a slot needs an object
            // that was found and is in one of the named ones.
            _layers[i].mask.push_back(names.empty() ||
                                      std::any_of(names.begin(), names.end(), [&](const std::string& name) {
                                          const Ref<SceneObject> top = FindJoint(name);
                                          return object && top && object->IsIn(*top);
                                      }));
        }
    }
}

Ref<SceneObject> Animator::FindJoint(std::string_view name) const {
    if (name == ".") return sceneObject();
    // Goes depth first: what lies below a child is searched before its next sibling, and the first
    // match wins.
    const auto find = [name](const auto& self, const SceneObject& object) -> Ref<SceneObject> {
        for (SceneObject* child : object.Children()) {
            if (child->Name() == name) return child;
            if (const Ref<SceneObject> found = self(self, *child)) return found;
        }
        return {};
    };
    return find(find, sceneObject());
}

bool Animator::IsReady() {
    if (!sceneObject().IsActive()) return false;
    if (_layers.empty()) Install();
    // Stores the new count before the states are entered, so that a state behaviour that calls
    // Play from there does not start them again. A component that was merely disabled finds the
    // same count and goes on where it stood.
    if (std::exchange(_timesActivated, sceneObject().TimesActivated()) == sceneObject().TimesActivated()) return true;
    for (std::size_t i = 0; i < _layers.size(); ++i) {
        if (controller->Layers()[i].second.shownLayer < 0) Enter(int(i), 0, 0, 0);
    }
    return true;
}

// States

const AnimatorState& Animator::StateOf(int layer) const {
    // Callers must make sure that the layer has a state, since -1 would become a huge index.
    return controller->Layers()[std::size_t(layer)]
        .second.states[std::size_t(_layers[std::size_t(layer)].state)]
        .second;
}

std::int32_t Animator::CurrentState(int layer) const {
    return std::size_t(layer) < _layers.size() && _layers[std::size_t(layer)].state >= 0 ? StateOf(layer).id : 0;
}

float Animator::StateLength(int layer) const {
    return CurrentState(layer) ? LengthOf(*this, StateOf(layer)) / std::abs(SpeedOf(*this, StateOf(layer))) : 0;
}

void Animator::Play(std::int32_t state) {
    for (int layer = 0; layer < int(_layers.size()); ++layer) {
        const auto& states = controller->Layers()[std::size_t(layer)].second.states;
        if (std::any_of(states.begin(), states.end(), [state](const auto& s) { return s.second.id == state; })) {
            return CrossFade(state, 0, layer);
        }
    }
}

void Animator::CrossFade(std::int32_t state, float seconds, int layer, float start) {
    if (!IsReady() || std::size_t(layer) >= _layers.size()) return;
    const auto& states = controller->Layers()[std::size_t(layer)].second.states;
    const auto found =
        std::find_if(states.begin(), states.end(), [state](const auto& s) { return s.second.id == state; });
    if (found != states.end()) Enter(layer, int(found - states.begin()), seconds, start);
}

void Animator::Enter(int index, int state, float fadeTime, float start) {
    Layer& layer = _layers[std::size_t(index)];
    if (layer.state >= 0) {
        // Freezes what shows now, even the middle of another fade, so that the new fade starts
        // without a jump. This needs the old state, as does Tell, so both come before the change.
        ShowLayer(index);
        layer.from = layer.pose;
        Tell(index, false);
    } else {
        fadeTime = 0;
    }
    layer.state = state;
    layer.fadeTime = fadeTime;
    layer.faded = 0;
    // Golden steps spread a crowd evenly.
    layer.phase = StateOf(index).scatter ? std::fmod(InstanceId() * 0.618034, 1.0) : start;
    // EventsBetween leaves out an event at exactly `before`; starting a little earlier lets one at
    // time 0 be called.
    layer.called = layer.phase - 1e-6;
    _isStill = false;
    // Comes last, so that a behaviour that starts yet another state finds this one complete, and
    // nothing here overwrites its choice.
    Tell(index, true);
}

void Animator::Tell(int layer, bool hasEntered) {
    // Kept aside, since a behaviour may change the state while others are still to be told. A
    // place with a negative state belongs to the whole layer and hears of each of its states.
    const int state = _layers[std::size_t(layer)].state;
    const AnimatorState& entered = StateOf(layer);
    const AnimatorStateInfo info{entered.id, entered.tagId, LengthOf(*this, entered)};
    const auto& places = controller->Behaviours();
    for (std::size_t i = 0; i < _behaviours.size(); ++i) {
        if (places[i].layer != layer || (places[i].state >= 0 && places[i].state != state)) continue;
        Guarded("a state behaviour", this, [&] {
            if (hasEntered) {
                _behaviours[i]->StateEntered(*this, info, layer);
            } else {
                _behaviours[i]->StateExited(*this, info, layer);
            }
        });
    }
}

bool Animator::Holds(const AnimatorCondition& condition) const {
    const float value = GetFloat(condition.parameter);
    if (condition.test == '<') return value < condition.value;
    // A trigger that an exit on another layer has just reset still holds for the rest of this
    // step.
    return value > condition.value ||
           (condition.isTrigger && std::count(_usedTriggers.begin(), _usedTriggers.end(), condition.parameter));
}

void Animator::TakeExit(int index) {
    const Layer& layer = _layers[std::size_t(index)];
    const auto isOpen = [&](const AnimatorExit& exit) {
        // An exit without conditions opens by time alone. The small margin lets an `after` of 1
        // open at a phase that rounding left just below it.
        return layer.phase >= exit.after - 1e-6 &&
               std::all_of(exit.conditions.begin(), exit.conditions.end(), [this](const auto& c) { return Holds(c); });
    };
    const auto& fromAll = controller->Layers()[std::size_t(index)].second.exits;
    const auto& fromHere = StateOf(index).exits;
    auto exit = std::find_if(fromAll.begin(), fromAll.end(), [&](const AnimatorExit& e) {
        // An exit from all states must not lead to the one that plays, or it would restart it for
        // as long as the conditions hold.
        return !StateOf(index).stays && e.state != layer.state && isOpen(e);
    });
    if (exit == fromAll.end()) {
        exit = std::find_if(fromHere.begin(), fromHere.end(), isOpen);
        if (exit == fromHere.end()) return;
    }
    for (const AnimatorCondition& condition : exit->conditions) {
        if (!condition.isTrigger) continue;
        ResetTrigger(condition.parameter);
        _usedTriggers.push_back(condition.parameter);
    }
    Enter(index, exit->state, exit->fade, 0);
}

// Frames

void Animator::StepAll() {
    // A copy, because events and behaviours may switch animators on and off, which changes
    // `running`.
    const std::vector<Animator*> animators = *running;
    for (Animator* animator : animators) {
        if (!animator->IsActive() || !animator->controller) continue;
        const float seconds = animator->mode == Mode::Unscaled ? Time::RealDelta() : Time::Delta();
        Guarded("animating", animator, [&] { animator->Step(seconds * animator->speed); });
    }
}

void Animator::Step(float seconds) {
    bool hasChanged = !_isStill;
    _usedTriggers.clear();
    for (int i = 0; i < int(_layers.size()); ++i) {
        if (_layers[std::size_t(i)].state < 0) continue;
        TakeExit(i);
        if (!IsActive()) return;    // a state behaviour switched it off
        hasChanged |= Advance(_layers[std::size_t(i)], StateOf(i), seconds);
    }
    if (hasChanged || !_isStill) MixLayers();
    _isStill = !hasChanged;
    // Also when still: others may have turned a joint after the last pose, as a head that looks around is.
    WritePose();
    CallEvents();
}

bool Animator::Advance(Layer& layer, const AnimatorState& state, float seconds) const {
    // Asked before the time is added, so that the step that ends a fade is still mixed: 0.19 of
    // 0.2 seconds plus 0.02 shows the finished pose.
    const bool isFading = layer.faded < layer.fadeTime;
    const double before = layer.phase;
    layer.phase += double(seconds) * SpeedOf(*this, state) / LengthOf(*this, state);
    layer.faded += seconds;
    if (state.clips.empty() || layer.phase == before) return isFading;
    // A clip that does not loop counts as still once a step begins at phase 1 or later. The step
    // that crosses 1 is a change, so the end pose gets mixed.
    return isFading || before < 1 || MainClip(*this, state)->Loops();
}

/// By itself, or through a layer that shows its states, and not hidden by one above.
bool Animator::IsSeen(int index) const {
    for (int i = int(_layers.size()) - 1; i >= 0; --i) {
        const float weight = _layers[std::size_t(i)].weight;
        const AnimatorLayer& rules = controller->Layers()[std::size_t(i)].second;
        const int shown = rules.shownLayer < 0 ? i : rules.shownLayer;
        if (weight <= 0) continue;
        if (shown == index) return true;
        // Hides the layers below if it covers them fully, on all joints, and the state it shows
        // has clips.
        const bool isWhole = weight >= 1 && !rules.additive && rules.joints.empty();
        if (isWhole && _layers[std::size_t(shown)].state >= 0 && !StateOf(shown).clips.empty()) return false;
    }
    return false;
}

void Animator::CallEvents() {
    std::vector<std::pair<const AnimationEvent*, const AnimationClip*>> due;
    for (int i = 0; i < int(_layers.size()); ++i) {
        Layer& layer = _layers[std::size_t(i)];
        if (layer.state < 0) continue;
        // Moved on even if the layer is not seen, so that events missed meanwhile are not called
        // once it shows.
        const double before = std::exchange(layer.called, layer.phase);
        if (!IsSeen(i)) continue;    // nobody hears the steps of a walk that does not show
        const AnimationClip* clip = MainClip(*this, StateOf(i));
        if (!clip) continue;
        for (const AnimationEvent* event : clip->EventsBetween(before, layer.phase)) due.emplace_back(event, clip);
    }
    // Collected first and called now, since an operation may enter other states or switch this
    // animator off.
    for (const auto& [event, clip] : due) {
        if (IsActive()) clip->Call(*event, sceneObject());
    }
}

void Animator::ShowLayer(int index) {
    Layer& layer = _layers[std::size_t(index)];
    std::fill(layer.pose.begin(), layer.pose.end(), Vector4(0));
    ForEachShown(*this, StateOf(index), [&](const AnimatorMotion& motion, float share) {
        const AnimationClip& clip = *motion.clip;
        const double phase = clip.Loops() ? layer.phase - std::floor(layer.phase) : std::min(layer.phase, 1.0);
        for (std::size_t i = 0; i < motion.slots.size(); ++i) {
            const Vector3 value = clip.Joints()[i].At(float(phase) * clip.Length(), clip.Length(), clip.Loops());
            // Turns of 10 and 30 at shares 0.75 and 0.25 sum to 15 with a w of 1. If the second
            // clip lacks the slot, the sum is 7.5 with a w of 0.75, and the division below gives
            // 10 again.
            layer.pose[std::size_t(motion.slots[i])] += Vector4(value * share, share);
        }
    });
    for (Vector4& value : layer.pose) {
        if (value.w > 0) value = Vector4(Vector3(value) / value.w, value.w);
    }

    if (layer.faded >= layer.fadeTime) return;
    const float part = layer.faded / layer.fadeTime, share = part * part * (3 - 2 * part);
    for (std::size_t i = 0; i < layer.pose.size(); ++i) {
        const Vector4 &from = layer.from[i], to = layer.pose[i];
        const float weight = Math::Lerp(from.w, to.w, share);
        if (weight <= 0) continue;
        // If the new state alone moves a slot, the share given to Mix is 1 and the weight grows
        // from 0; if the old one alone does, it is 0 and the weight shrinks. So the value itself
        // does not slide from or to zero.
        layer.pose[i] = Vector4(Mix(controller->Slots()[i].channel, from, to, to.w * share / weight), weight);
    }
}

void Animator::MixLayers() {
    const auto& slots = controller->Slots();
    for (std::size_t i = 0; i < slots.size(); ++i) _pose[i] = Vector4(Neutral(slots[i].channel), 1);
    for (std::size_t index = 0; index < _layers.size(); ++index) {
        const Layer& layer = _layers[index];
        const AnimatorLayer& rules = controller->Layers()[index].second;
        const int shown = rules.shownLayer < 0 ? int(index) : rules.shownLayer;
        if (layer.weight <= 0) continue;
        ShowLayer(shown);
        const Pose& pose = _layers[std::size_t(shown)].pose;
        for (std::size_t i = 0; i < slots.size(); ++i) {
            const float share = layer.mask[i] ? pose[i].w * layer.weight : 0;
            if (share <= 0) continue;
            const Channel channel = slots[i].channel;
            const Vector3 below = _pose[i], neutral = Neutral(channel);
            Vector3 value = pose[i];
            // Additive layers add moves and turns but multiply the rest: a size of 1.5 over 1.2
            // gives 1.8, and at a share of 0.5 the mix ends at 1.5.
            if (rules.additive) value = neutral == Vector3(0) ? below + value : below * value;
            _pose[i] = Vector4(Mix(channel, below, value, share), 1);
        }
    }
}

void Animator::WritePose() {
    for (std::size_t i = 0; i < _pose.size(); ++i) {
        const auto [index, channel] = controller->Slots()[i];
        const Joint& joint = _joints[std::size_t(index)];
        if (!joint.object) continue;
        // Moves, turns and sizes start from the stored rest of the joint, so writing the pose
        // again does not add up. Alpha and color have no such rest and are set as they are.
        const Vector3 value = _pose[i];
        switch (channel) {
            case Channel::Move: joint.object->SetLocalPosition(joint.position + value); break;
            case Channel::Turn: joint.object->SetLocalRotation(joint.rotation * Math::FromEuler(value)); break;
            case Channel::Size: joint.object->SetLocalScale(joint.scale * value); break;
            case Channel::Alpha:
                if (joint.look) joint.look->SetAlpha(value.x);
                break;
            case Channel::Color:
                if (joint.look) joint.look->SetColor({value.x, value.y, value.z});
                break;
        }
    }
}
