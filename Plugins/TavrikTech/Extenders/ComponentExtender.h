#pragma once
#include "Engine/Scene/Component.h"

namespace ComponentExtender {

/// Those below the component, itself included, whose objects suit.
template <class T, class Test>
std::vector<T*> GetComponentsInChildrenWhere(const Component& component, Test isWanted, bool includeInactive = false) {
    std::vector<T*> found = component.AllInChildren<T>(includeInactive);
    std::erase_if(found, [&](const T* part) { return !isWanted(part->sceneObject().Name()); });
    return found;
}
template <class T>
std::vector<T*> GetComponentsInChildrenByName(const Component& component, std::string_view name,
                                              bool includeInactive = false) {
    return GetComponentsInChildrenWhere<T>(
        component, [=](const auto& own) { return own == name; }, includeInactive);
}
template <class T>
std::vector<T*> GetComponentsInChildrenByNameStartsWith(const Component& component, std::string_view name,
                                                        bool includeInactive = false) {
    return GetComponentsInChildrenWhere<T>(
        component, [=](const auto& own) { return own.starts_with(name); }, includeInactive);
}
template <class T>
Ref<T> GetComponentInChildrenByName(const Component& component, std::string_view name, bool includeInactive = false) {
    const auto found = GetComponentsInChildrenByName<T>(component, name, includeInactive);
    return found.empty() ? nullptr : found.front();
}

/// A copy that is switched off: nothing in it is created before it is switched on. `place` is what Instantiate takes.
template <class T, class... Place>
T& InstantiateInactive(const T& source, const Place&... place) {
    SceneObject& object = source.sceneObject();
    const bool wasActive = object.IsActiveSelf();
    object.SetActive(false);
    T& copy = Instantiate(source, place...);
    object.SetActive(wasActive);
    return copy;
}

}    // namespace ComponentExtender
