/*
 * Gets the manager that Singleton::Instance asks for when it knows none. The scene is searched
 * first; failing that, the options decide between a new object and a template from Moulds.
 */
#include "Plugins/TavrikTech/Utils/Singleton.h"

#include "Engine/Core/Guard.h"
#include "Engine/Scene/Content.h"
#include "Engine/Scene/SceneLife.h"
#include "Engine/System/Application.h"

namespace {

Component* FindOf(const SceneObject& object, const ClassInfo& type) {
    for (Component* component : object.AllInChildren<Component>()) {
        // An object that is leaving is passed over, as its manager would be gone soon after.
        if (component->GetClass().Is(type) && !component->sceneObject().IsLeaving()) return component;
    }
    return nullptr;
}

Component* FindInScene(const ClassInfo& type) {
    for (const SceneObject* root : SceneLife::Roots()) {
        if (!root->IsActive()) continue;
        if (Component* found = FindOf(*root, type)) return found;
    }
    return nullptr;
}

// An empty name in the options gives "[POOL]" for a class named Pool.
std::string NameOf(const ClassInfo& type, const SingletonOptionsAttribute& options) {
    std::string name(options.Name.empty() ? type.name : options.Name);
    // toupper is undefined for negative values, which a plain char can have.
    for (char& letter : name) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    return "[" + name + "]";
}

}    // namespace

Component& SingletonBase::FindOrCreate(const ClassInfo& type, const SingletonOptionsAttribute& options) {
    // Comes before the search, so during shutdown not even a manager still in the scene is
    // returned.
    if (Application::IsQuitting()) throw NullReferenceError("no " + std::string(type.name) + " any more");

    // Its turn to be created may come later in this very call of the engine, but it is needed now.
    const auto create = [](Component& component) -> Component& {
        auto& manager = static_cast<SingletonBase&>(component);
        // A later call by the engine does nothing more: Singleton::OnCreated finds the instance
        // already set and returns before OnAwake.
        Guarded("OnCreated", &manager, [&] { manager.OnCreated(); });
        return manager;
    };
    if (Component* found = FindInScene(type)) return create(*found);

    const std::string name = NameOf(type, options);
    if (!options.IsTemplate) return SceneObject::Create(name).Add(type);

    Component* original = FindOf(Content::Load<SceneObject>("Moulds/" + name), type);
    if (!original) throw NullReferenceError("Moulds/" + name + " has no " + std::string(type.name));
    return static_cast<SingletonBase*>(original)->DontInstantiate() ? create(*original) : Instantiate(*original);
}
