#pragma once
#include "Engine/Scene/Component.h"

namespace ObjectExtender {

inline SceneObject& ObjectOf(SceneObject& object) { return object; }
inline SceneObject& ObjectOf(Component& component) { return component.sceneObject(); }

/// Copies an object, or that of a component, and lets the caller set the copy up before anything in it is created.
/// `instantiateInWorldSpace` keeps the place in the world instead of the one under the parent.
template <class T>
T& Instantiate(T& source, SceneObject* parent, bool instantiateInWorldSpace,
               const std::function<void(T&)>& initialization = {}) {
    SceneObject& object = ObjectOf(source);
    const bool wasActive = object.IsActiveSelf();
    object.SetActive(false);
    T& copy = instantiateInWorldSpace ? ::Instantiate(source, object.Position(), object.Rotation(), parent)
                                      : ::Instantiate(source, parent);
    if (initialization) initialization(copy);
    object.SetActive(wasActive);
    ObjectOf(copy).SetActive(wasActive);
    return copy;
}

}    // namespace ObjectExtender
