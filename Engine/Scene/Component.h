#pragma once
#include "Engine/Core/ClassInfo.h"
#include "Engine/Scene/SceneObject.h"
#include "Engine/Time/Sequence.h"

class Collider;
struct ControllerHit;

/// A part of a scene object that gives it looks or behaviour. Override the moments that matter;
/// the others cost nothing.
///
/// Order of a life: OnCreated, OnActivated, then from the next frame on OnStarted and the ticks. Each runs under the
/// guard: an error ends that one call.
class Component : public Object {
public:
    SceneObject& sceneObject() const { return *_sceneObject; }

    /// The component's own switch. Changing it on an active object runs OnActivated or OnDeactivated at once.
    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return enabled; }
    /// Enabled on an active object.
    bool IsActive() const { return _isActivated; }
    bool IsActiveInScene() const override { return _sceneObject->IsActive(); }

    // The same searches as on the scene object.
    template <class T>
    Ref<T> Get() const { return sceneObject().template Get<T>(); }
    template <class T>
    Ref<T> GetInChildren(bool withInactive = false) const {
        return sceneObject().template GetInChildren<T>(withInactive);
    }
    template <class T>
    Ref<T> GetInParents(bool withInactive = false) const {
        return sceneObject().template GetInParents<T>(withInactive);
    }
    template <class T>
    std::vector<T*> AllInChildren(bool withInactive = false) const {
        return sceneObject().template AllInChildren<T>(withInactive);
    }

    FIELDS(Object, enabled)
    OPERATIONS(SetEnabled)

protected:
    /// The fields have just been read or copied. Runs on templates too, so it touches nothing but the object itself.
    virtual void OnFieldsSet() {}

    virtual void OnCreated() {}
    virtual void OnActivated() {}
    virtual void OnStarted() {}
    virtual void PhysicsTick() {}
    virtual void Tick() {}
    virtual void LateTick() {}
    virtual void OnDeactivated() {}
    virtual void OnDestroyed() {}

    // Triggers and character controllers report to disabled components too.
    virtual void OnZoneEnter(Collider&) {}
    virtual void OnZoneExit(Collider&) {}
    virtual void OnControllerHit(const ControllerHit&) {}

    /// A renderer of this object came into the view of a camera, or left that of the last one.
    virtual void OnVisible() {}
    virtual void OnInvisible() {}

    virtual void OnPause(bool) {}
    virtual void OnQuit() {}

    /// The place of the object in the world has changed: runs inside the change, so only take note of it.
    virtual void OnMoved() {}

private:
    friend class SceneObject;
    friend class SceneLife;

    bool enabled = true;
    bool _isCreated = false, _isActivated = false, _isStarted = false, _isWaitingToStart = false;
    unsigned char _listed = 0;    // the tick lists it stands in
    SceneObject* _sceneObject = nullptr;
};

/// The moments that a class can override, as ClassInfo::callbacks knows them.
namespace Moment {
enum : unsigned {
    PhysicsTick = 1, Tick = 2, LateTick = 4,
    Started = 8, ZoneEnter = 16, ZoneExit = 32, ControllerHit = 64,
    Visible = 128, Invisible = 256, Pause = 512, Quit = 1024, Moved = 2048
};
}

/// Looks at T from within, since the moments are protected.
template <class T>
struct MomentsOf : T {
    static consteval unsigned Overridden() {
        using Plain = void (Component::*)();
        using Zone = void (Component::*)(Collider&);
        using Flag = void (Component::*)(bool);
        const auto differs = []<class Inherited, class Found>(unsigned moment, Inherited, Found) {
            return std::is_same_v<Inherited, Found> ? 0 : moment;
        };
        return differs(Moment::PhysicsTick, Plain(), &MomentsOf::PhysicsTick) |
               differs(Moment::Tick, Plain(), &MomentsOf::Tick) |
               differs(Moment::LateTick, Plain(), &MomentsOf::LateTick) |
               differs(Moment::Started, Plain(), &MomentsOf::OnStarted) |
               differs(Moment::ZoneEnter, Zone(), &MomentsOf::OnZoneEnter) |
               differs(Moment::ZoneExit, Zone(), &MomentsOf::OnZoneExit) |
               differs(Moment::ControllerHit, (void (Component::*)(const ControllerHit&))(nullptr),
                       &MomentsOf::OnControllerHit) |
               differs(Moment::Visible, Plain(), &MomentsOf::OnVisible) |
               differs(Moment::Invisible, Plain(), &MomentsOf::OnInvisible) |
               differs(Moment::Pause, Flag(), &MomentsOf::OnPause) |
               differs(Moment::Quit, Plain(), &MomentsOf::OnQuit) |
               differs(Moment::Moved, Plain(), &MomentsOf::OnMoved);
    }
};

template <class T, class Base>
ClassInfo DescribeComponent(std::string_view name, ClassInfo::Options options = {}) {
    ClassInfo info = DescribeClass<T, Base>(name, std::move(options));
    info.callbacks = MomentsOf<T>::Overridden();
    return info;
}

/// In the .cpp of a component: compiles its fields and makes it known to content files. Options may follow:
///     COMPONENT(GameUI, { .order = -1, .needs = {&PlayerInput::Class()} })
#define COMPONENT(T, ...)                                                                                 \
    const ClassInfo& T::Class() {                                                                         \
        static const ClassInfo info = DescribeComponent<T, T::FieldsBase>(#T __VA_OPT__(, ) __VA_ARGS__); \
        return info;                                                                                      \
    }                                                                                                     \
    REGISTER_CLASS(T, __LINE__)

/// Has FIELDS of its own, and so a description of its own.
template <class T>
concept DescribedComponent =
    std::derived_from<T, Component> &&
    std::is_same_v<decltype(&T::template Describe<FieldCollector>), void (T::*)(FieldCollector&)>;

/// Null if it is none. Descriptions answer many times faster than a cast, but interfaces have none.
template <class T>
T* CastTo(Component& component) {
    if constexpr (DescribedComponent<T>) {
        return component.GetClass().Is(T::Class()) ? static_cast<T*>(&component) : nullptr;
    } else {
        return dynamic_cast<T*>(&component);
    }
}

template <class T>
Ref<T> SceneObject::Get() const {
    for (Component* component : _components) {
        if (T* found = CastTo<T>(*component)) return found;
    }
    return {};
}

template <class T>
Ref<T> SceneObject::GetInChildren(bool withInactive) const {
    if (Ref<T> found = Get<T>(); found.IsSet()) return found;
    for (const SceneObject* child : _children) {
        if (!withInactive && !child->IsSearched()) continue;
        if (Ref<T> found = child->GetInChildren<T>(withInactive); found.IsSet()) return found;
    }
    return {};
}

template <class T>
Ref<T> SceneObject::GetInParents(bool withInactive) const {
    for (const SceneObject* object = this; object; object = object->_parent) {
        if (!withInactive && object != this && !object->IsSearched()) continue;
        if (Ref<T> found = object->Get<T>(); found.IsSet()) return found;
    }
    return {};
}

template <class T>
void SceneObject::Collect(std::vector<T*>& found, bool withInactive) const {
    for (Component* component : _components) {
        if (T* part = CastTo<T>(*component)) found.push_back(part);
    }
    for (const SceneObject* child : _children) {
        if (withInactive || child->IsSearched()) child->Collect(found, withInactive);
    }
}

template <class T>
std::vector<T*> SceneObject::AllInChildren(bool withInactive) const {
    std::vector<T*> found;
    Collect(found, withInactive);
    return found;
}

template <class T, class... Place>
    requires std::derived_from<T, Component>
T& Instantiate(const T& original, const Place&... place) {
    const auto& siblings = original.sceneObject().Components();
    const auto index = std::find(siblings.begin(), siblings.end(), &original) - siblings.begin();
    return static_cast<T&>(*Instantiate(original.sceneObject(), place...).Components()[std::size_t(index)]);
}
