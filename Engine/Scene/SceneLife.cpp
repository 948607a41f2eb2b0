/*
 * Carries scene objects and components from creation to deletion and runs their callbacks. Refresh
 * finds what changed in a tree, then creates and activates its components or deactivates them;
 * Start runs OnStarted and lists them for ticks, which Run calls in class order. Destruction has
 * two stages: End marks an object dead and puts it in the graveyard, and Bury deletes it later, so
 * a loop still holding its pointer can go on. A callback may switch, create or destroy other
 * objects, which is why loops here copy lists or test flags again.
 */
#include "Engine/Scene/SceneLife.h"

#include <algorithm>

#include "Engine/Core/Guard.h"
#include "Engine/Core/PerWorld.h"

COMPONENT(Component)

namespace {
bool ComesBefore(const Component* a, const Component* b) { return a->GetClass().order < b->GetClass().order; }
}    // namespace

/// The components that want one kind of tick, in the order of their classes.
struct SceneLife::TickList {
    unsigned char bit;
    // A component stands in one of these two exactly while its _listed has this list's bit. New
    // ones wait in added, so that running does not change while Run walks it.
    std::vector<Component*> running{}, added{};
    bool hasGone = false;    // some are no longer active

    // Sorts only the newcomers and merges them in: running orders 1, 3, 5 and added 4, 3 give 1,
    // 3, 3, 4, 5, the older 3 first.
    void TakeAdded() {
        if (added.empty()) return;
        std::stable_sort(added.begin(), added.end(), ComesBefore);
        const auto middle = std::ptrdiff_t(running.size());
        running.insert(running.end(), added.begin(), added.end());
        std::inplace_merge(running.begin(), running.begin() + middle, running.end(), ComesBefore);
        added.clear();
    }
    void DropGone() {
        if (!std::exchange(hasGone, false)) return;
        // One listed and deactivated since the last run still waits in added; without this merge
        // its pointer would stay there.
        TakeAdded();
        std::erase_if(running, [this](Component* component) {
            if (component->_isActivated) return false;
            // Clearing the bit lets List enter it again later. One that was reactivated meanwhile
            // keeps both its place and its bit.
            component->_listed &= static_cast<unsigned char>(~bit);
            return true;
        });
    }
};

struct SceneLife::State {
    std::vector<SceneObject*> roots, templates;
    std::vector<Component*> starting;
    // PhysicsTick, Tick and LateTick reach these by index 0, 1 and 2, so their order here matters.
    TickList lists[3]{{Moment::PhysicsTick}, {Moment::Tick}, {Moment::LateTick}};
    std::vector<Ref<Object>> marked;
    std::vector<Object*> graveyard;
};

SceneLife::State& SceneLife::Now() {
    static PerWorld<State> state;
    return *state;
}

const std::vector<SceneObject*>& SceneLife::Roots() { return Now().roots; }

SceneObject& SceneLife::CreateTemplate(std::string name) {
    auto& object = static_cast<SceneObject&>(*SceneObject::Class().Make());
    object._name = std::move(name);
    object._isTemplate = true;
    Now().templates.push_back(&object);
    return object;
}

// Coming to life

void SceneLife::Refresh(SceneObject& object) {
    std::vector<Component*> changed;
    // Sets the flags of the whole tree before the first callback, so callbacks see the new state
    // everywhere in it.
    SetTreeActive(object, changed);
    if (object._isActive) {
        CreateAndActivate(std::move(changed));
    } else {
        for (Component* component : changed) {
            const bool isOnAgain = component->_sceneObject->_isActive;    // one of them may have done that
            if (!isOnAgain) Deactivate(*component);
        }
    }
}

void SceneLife::SetTreeActive(SceneObject& object, std::vector<Component*>& changed) {
    const bool isActive = object._isActiveSelf && !object._isTemplate && (!object._parent || object._parent->_isActive);
    // Nothing below an unchanged object can differ, so its subtree is skipped. A child that was
    // off by its own switch is not told when its parent goes off.
    if (isActive == object._isActive) return;
    object._isActive = isActive;
    if (isActive) ++object._timesActivated;
    changed.insert(changed.end(), object._components.begin(), object._components.end());
    for (SceneObject* child : object._children) SetTreeActive(*child, changed);
}

// Works in two passes: the whole batch gets OnCreated before this activates any of it, so
// OnActivated can use what its neighbours set up there.
void SceneLife::CreateAndActivate(std::vector<Component*> components) {
    std::stable_sort(components.begin(), components.end(), ComesBefore);
    // Any of these calls may switch off, destroy or create what comes later.
    for (Component* component : components) {
        if (component->_isCreated || !component->IsAlive() || !component->_sceneObject->_isActive) continue;
        // Set before the call, so that switching the object off and on inside OnCreated does not
        // create the component twice.
        component->_isCreated = true;
        Guarded("OnCreated", component, [&] { component->OnCreated(); });
    }
    for (Component* component : components) Activate(*component);
}

void SceneLife::Activate(Component& component) {
    if (component._isActivated || !component.enabled || !component._isCreated || !component.IsAlive()) return;
    if (!component._sceneObject->_isActive) return;
    component._isActivated = true;
    // A component started earlier goes straight back to the tick lists. A new one queues for
    // Start, and the waiting flag keeps it from queueing twice when it goes off and on before
    // that.
    if (component._isStarted) {
        List(component);
    } else if (!std::exchange(component._isWaitingToStart, true)) {
        Now().starting.push_back(&component);
    }
    Guarded("OnActivated", &component, [&] { component.OnActivated(); });
}

void SceneLife::Deactivate(Component& component) {
    // The exchange pairs the callbacks: one OnDeactivated for each activation, however often this
    // is called.
    if (!std::exchange(component._isActivated, false)) return;
    // Only marks the lists. Run may be walking one of them right now, so DropGone takes the
    // pointer out later.
    for (TickList& list : Now().lists) {
        if (component._listed & list.bit) list.hasGone = true;
    }
    Guarded("OnDeactivated", &component, [&] { component.OnDeactivated(); });
}

void SceneLife::List(Component& component) {
    for (TickList& list : Now().lists) {
        // A set bit means the pointer is still in that list after a quick off and on; a second
        // entry would tick it twice.
        if (!(component.GetClass().callbacks & list.bit) || component._listed & list.bit) continue;
        component._listed |= list.bit;
        list.added.push_back(&component);
    }
}

void Component::SetEnabled(bool isEnabled) {
    if (enabled == isEnabled) return;
    enabled = isEnabled;
    if (isEnabled) {
        SceneLife::Activate(*this);
    } else {
        SceneLife::Deactivate(*this);
    }
}

// Frames

void SceneLife::Start() {
    std::vector<Component*> starting = std::exchange(Now().starting, {});
    // Cleared for all before the first callback: one that is inactive at its turn is skipped below
    // and must be able to queue again, or it would never start.
    for (Component* component : starting) component->_isWaitingToStart = false;
    for (Component* component : starting) {
        if (!component->_isActivated || component->_isStarted) continue;
        component->_isStarted = true;
        if (component->GetClass().callbacks & Moment::Started) {
            Guarded("OnStarted", component, [&] { component->OnStarted(); });
        }
        if (component->_isActivated) List(*component);
    }
}

template <class Call>
void SceneLife::Run(TickList& list, const char* moment, Call call) {
    list.TakeAdded();
    const std::vector<Component*>& running = list.running;    // what is added meanwhile waits in another list
    std::size_t next = 0;
    while (next < running.size()) {
        // One guard for all, until one of them fails.
        try {
            while (next < running.size()) {
                Component& component = *running[next++];
                if (component._isActivated) call(component);
            }
        } catch (...) {
            // The index is already past the one that threw, so the outer loop goes on behind it:
            // if the third of five throws, running[2] is logged and running[3] comes next.
            LogCurrentException(moment, running[next - 1]);
        }
    }
    list.DropGone();
}

void SceneLife::PhysicsTick() {
    Run(Now().lists[0], "PhysicsTick", [](Component& component) { component.PhysicsTick(); });
}
void SceneLife::Tick() {
    Run(Now().lists[1], "Tick", [](Component& component) { component.Tick(); });
}
void SceneLife::LateTick() {
    Run(Now().lists[2], "LateTick", [](Component& component) { component.LateTick(); });
}

template <class Call>
void SceneLife::Tell(SceneObject& receiver, unsigned moment, const char* name, Call call, bool alsoInactive) {
    // A copy, as a callback may add or destroy components of the receiver. Those added meanwhile
    // do not hear this event.
    const std::vector<Component*> components = receiver._components;
    for (Component* component : components) {
        if (!(component->GetClass().callbacks & moment) || !component->IsAlive()) continue;
        if (!receiver._isActive && !alsoInactive) continue;
        Guarded(name, component, [&] { call(*component); });
    }
}

template <class Call>
void SceneLife::TellAll(unsigned moment, const char* name, Call call) {
    const std::vector<SceneObject*> roots = Now().roots;
    for (SceneObject* root : roots) {
        if (!root->IsActive()) continue;
        for (Component* component : root->AllInChildren<Component>()) {
            if (!(component->GetClass().callbacks & moment) || !component->IsAlive()) continue;
            Guarded(name, component, [&] { call(*component); });
        }
    }
}

void SceneLife::ZoneEnter(SceneObject& receiver, Collider& other) {
    Tell(receiver, Moment::ZoneEnter, "OnZoneEnter", [&](Component& component) { component.OnZoneEnter(other); });
}
void SceneLife::ZoneExit(SceneObject& receiver, Collider& other) {
    Tell(receiver, Moment::ZoneExit, "OnZoneExit", [&](Component& component) { component.OnZoneExit(other); });
}
void SceneLife::ControllerHit(SceneObject& receiver, const ::ControllerHit& hit) {
    Tell(receiver, Moment::ControllerHit, "OnControllerHit",
         [&](Component& component) { component.OnControllerHit(hit); });
}
void SceneLife::SetVisible(SceneObject& receiver, bool isVisible) {
    if (isVisible) {
        Tell(receiver, Moment::Visible, "OnVisible", [](Component& component) { component.OnVisible(); });
    } else {
        // Being switched off is one way to leave the view.
        Tell(receiver, Moment::Invisible, "OnInvisible", [](Component& component) { component.OnInvisible(); }, true);
    }
}
void SceneLife::Pause(bool isPaused) {
    TellAll(Moment::Pause, "OnPause", [&](Component& component) { component.OnPause(isPaused); });
}
void SceneLife::Quit() {
    TellAll(Moment::Quit, "OnQuit", [](Component& component) { component.OnQuit(); });
}

// The end

void SceneLife::End(Object& object) {
    StopAll(&object);
    LifeAccess::Of(object).alive = false;
    Now().graveyard.push_back(&object);
}

void SceneLife::DestroyTree(SceneObject& object) {
    if (object._isDying) return;
    std::vector<SceneObject*> objects{&object};
    std::vector<Component*> components;
    // The list grows while it is walked, hence the index. _isDying makes a nested DestroyTree on
    // one of these return at once.
    for (std::size_t i = 0; i < objects.size(); ++i) {
        objects[i]->_isDying = true;
        components.insert(components.end(), objects[i]->_components.begin(), objects[i]->_components.end());
        objects.insert(objects.end(), objects[i]->_children.begin(), objects[i]->_children.end());
    }
    for (Component* component : components) Deactivate(*component);
    // Nothing of the tree has been ended by this call yet, so OnDestroyed can still reach its
    // neighbours. A component that never got OnCreated gets no OnDestroyed either.
    for (Component* component : components) {
        if (component->_isCreated && component->IsAlive()) {
            Guarded("OnDestroyed", component, [&] { component->OnDestroyed(); });
        }
    }
    for (Component* component : components) {
        if (component->IsAlive()) End(*component);
    }
    for (SceneObject* each : objects) {
        each->_isActive = false;
        End(*each);
    }
    object.Detach();
}

void SceneLife::DestroyPart(Component& component) {
    Deactivate(component);
    if (component._isCreated && component.IsAlive()) {
        Guarded("OnDestroyed", &component, [&] { component.OnDestroyed(); });
    }
    // It may have been dead from the start or ended during its callback; a second End would bury
    // it twice.
    if (!component.IsAlive()) return;
    End(component);
    std::erase(component._sceneObject->_components, &component);
}

void SceneLife::Mark(const Ref<Object>& object) {
    Now().marked.push_back(object);
    if (auto* sceneObject = dynamic_cast<SceneObject*>(object.Get())) sceneObject->_isMarked = true;
}

void Destroy(const Ref<Object>& object) {
    if (object) SceneLife::Mark(object);
}

void DestroyNow(const Ref<Object>& object) {
    if (auto* sceneObject = dynamic_cast<SceneObject*>(object.Get())) {
        SceneLife::DestroyTree(*sceneObject);
    } else if (auto* component = dynamic_cast<Component*>(object.Get())) {
        SceneLife::DestroyPart(*component);
    }
}

void SceneLife::DestroyMarked() {
    auto& marked = Now().marked;
    // OnDestroyed may mark more, and reading the size anew takes them in this same pass. The Ref
    // is copied because such a push_back can move the vector's storage.
    for (std::size_t i = 0; i < marked.size(); ++i) DestroyNow(Ref<Object>(marked[i]));
    marked.clear();
}

void SceneLife::Bury() {
    State& state = Now();
    if (state.graveyard.empty()) return;
    // The lists and the starting queue read components through their pointers, so both must let go
    // of the dead before the delete below.
    for (TickList& list : state.lists) list.DropGone();
    std::erase_if(state.starting, [](const Component* component) { return !component->IsAlive(); });
    std::vector<Object*> dead = std::move(state.graveyard);
    state.graveyard.clear();
    for (Object* object : dead) {
        if (LifeAccess::Of(*object).pins > 0) {
            state.graveyard.push_back(object);
        } else {
            delete object;
        }
    }
}

// Takes roots from the back until none is left, so roots that callbacks create on the way go too.
// Templates are ended without OnDestroyed.
void SceneLife::Close() {
    State& state = Now();
    while (!state.roots.empty()) DestroyTree(*state.roots.back());
    Sequences::EndAll();
    for (SceneObject* root : std::exchange(state.templates, {})) {
        for (Component* component : root->AllInChildren<Component>(true)) End(*component);
        std::vector<SceneObject*> objects{root};
        for (std::size_t i = 0; i < objects.size(); ++i) {
            objects.insert(objects.end(), objects[i]->_children.begin(), objects[i]->_children.end());
            End(*objects[i]);
        }
    }
    state.marked.clear();
    Bury();
}

// Copies

SceneObject& SceneLife::CopyTree(const SceneObject& original, Copies& copies) {
    auto& copy = static_cast<SceneObject&>(*SceneObject::Class().Make());
    copies.Add(original, copy);
    copy._name = original._name;
    copy._layer = original._layer;
    copy._isActiveSelf = original._isActiveSelf;
    copy._position = original._position;
    copy._rotation = original._rotation;
    copy._scale = original._scale;
    copy._tellsMoves = original._tellsMoves;
    copy._components.reserve(original._components.size());
    for (const Component* component : original._components) {
        auto& part = static_cast<Component&>(*component->GetClass().Make());
        part._sceneObject = &copy;
        copy._components.push_back(&part);
        copies.Add(*component, part);
    }
    copy._children.reserve(original._children.size());
    for (const SceneObject* child : original._children) {
        // A child being destroyed stays in this list until its DestroyTree ends, and must not come
        // back in the copy.
        if (child->_isDying) continue;
        SceneObject& childCopy = CopyTree(*child, copies);
        childCopy._parent = &copy;
        copy._children.push_back(&childCopy);
    }
    return copy;
}

SceneObject& SceneLife::CopyWithFields(const SceneObject& original) {
    Copies copies;
    SceneObject& copy = CopyTree(original, copies);
    // Needs the whole tree built first: a reference to a part of the original can only be led to
    // its copy once copies knows that pair.
    for (const Life* life : copies.Originals()) {
        CopyFields(life->copy, life->object, life->object->GetClass().Fields(*life->object), copies);
    }
    // A second pass, so that OnFieldsSet finds the fields of the other parts copied already.
    for (const Life* life : copies.Originals()) {
        if (auto* component = dynamic_cast<Component*>(life->copy)) component->OnFieldsSet();
    }
    return copy;
}

SceneObject& SceneLife::Copy(const SceneObject& original, SceneObject* parent, const WorldPlace* place) {
    SceneObject::RequireParent(parent);
    SceneObject& copy = CopyWithFields(original);
    copy._name += "(Clone)";
    copy.Attach(parent);
    if (place) {
        copy.SetPlace(place->position, place->rotation);
    } else if (!parent && original._parent) {
        // A copy that becomes a root loses the parent its local values counted from: local (1, 0,
        // 0) below an unturned, unscaled parent at (10, 0, 0) becomes (11, 0, 0).
        copy.SetPlace(original.Position(), original.Rotation());
    }
    // Comes last, so that OnCreated and OnActivated find the final name, parent and place.
    Refresh(copy);
    return copy;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
    return SceneLife::Copy(original, parent, nullptr);
}

SceneObject& Instantiate(const SceneObject& original, Vector3 position, const Quaternion& rotation,
                         SceneObject* parent) {
    const SceneLife::WorldPlace place{position, rotation};
    return SceneLife::Copy(original, parent, &place);
}
