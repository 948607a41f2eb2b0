#pragma once
#include "Engine/Scene/Component.h"

namespace ObjectExtender {

inline SceneObject& ObjectOf(SceneObject& object) { return object; }
inline SceneObject& ObjectOf(Component& component) { return component.sceneObject(); }

/// A copy of an object, or of that of a component, that is switched off: nothing in it is created before it is switched
/// on. `place` is what Instantiate takes.
template <class T, class... Place>
T& InstantiateInactive(T& source, const Place&... place) {
    SceneObject& object = ObjectOf(source);
    const bool wasActive = object.IsActiveSelf();
    object.SetActive(false);
    T& copy = ::Instantiate(source, place...);
    object.SetActive(wasActive);
    return copy;
}

/// Lets the caller set the copy up before anything in it is created.
/// `instantiateInWorldSpace` keeps the place in the world instead of the one under the parent.
template <class T>
T& Instantiate(T& source, SceneObject* parent, bool instantiateInWorldSpace,
               const std::function<void(T&)>& initialization = {}) {
    const SceneObject& object = ObjectOf(source);
    T& copy = instantiateInWorldSpace ? InstantiateInactive(source, object.Position(), object.Rotation(), parent)
                                      : InstantiateInactive(source, parent);
    if (initialization) initialization(copy);
    ObjectOf(copy).SetActive(object.IsActiveSelf());
    return copy;
}

}    // namespace ObjectExtender
