/*
 * Finds components below or above a given one and writes the paths of its object. The searches by
 * name hand a test to GetComponentsInChildrenWhere, which gathers the components of the type and
 * drops those whose object's name fails it. The path functions pass the component's object on to
 * TransformExtender.
 */
#pragma once
#include "Plugins/TavrikTech/Extenders/ObjectExtender.h"
#include "Plugins/TavrikTech/Extenders/TransformExtender.h"

namespace ComponentExtender {

/// Those below the component, itself included, whose objects suit.
template <class T, class Test>
std::vector<T*> GetComponentsInChildrenWhere(const Component& component, Test isWanted, bool includeInactive = false) {
    std::vector<T*> found = component.AllInChildren<T>(includeInactive);
    // The test sees the name of the object that carries the part, not of the component searched
    // from.
    std::erase_if(found, [&](const T* part) { return !isWanted(part->sceneObject().Name()); });
    return found;
}
template <class T>
std::vector<T*> GetComponentsInChildrenByName(const Component& component, std::string_view name,
                                              bool includeInactive = false) {
    // The test holds only a view of the name, which is enough because the search ends before this
    // returns.
    return GetComponentsInChildrenWhere<T>(
        component, [=](const auto& own) { return own == name; }, includeInactive);
}
template <class T>
std::vector<T*> GetComponentsInChildrenByNameStartsWith(const Component& component, std::string_view name,
                                                        bool includeInactive = false) {
    // An empty name is the start of every name, so it keeps all of them.
    return GetComponentsInChildrenWhere<T>(
        component, [=](const auto& own) { return own.starts_with(name); }, includeInactive);
}
template <class T>
Ref<T> GetComponentInChildrenByName(const Component& component, std::string_view name, bool includeInactive = false) {
    // Gathers all matches before it takes the first, so it costs as much as the whole list.
    const auto found = GetComponentsInChildrenByName<T>(component, name, includeInactive);
    return found.empty() ? nullptr : found.front();
}

/// On its own object, or on the nearest one above that has such a component.
template <class T>
Ref<T> GetComponentInParent(const Component& component, bool includeInactive = false) {
    return component.GetInParents<T>(includeInactive);
}

inline std::string GetFullPath(const Component& component) {
    return TransformExtender::GetFullPath(component.sceneObject());
}
inline std::string GetFullPathIndexes(const Component& component) {
    return TransformExtender::GetFullPathIndexes(component.sceneObject());
}

using ObjectExtender::InstantiateInactive;

}    // namespace ComponentExtender
