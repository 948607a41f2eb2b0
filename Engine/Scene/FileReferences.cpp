/*
 * Turns a reference written in a content file into the object it means. Follow finds the object,
 * through ContentFiles::Load or step by step down the tree, and Find and FindPart then pick the
 * part of it that is asked for. What does not fit is a DataError.
 */
#include "Engine/Scene/FileReferences.h"

#include <algorithm>

#include "Engine/Core/Numbers.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/ContentFiles.h"

Object& FileReferences::Find(const std::string& path, bool (*fits)(Object&), std::string_view wanted) {
    Object& found = Follow(path);
    if (Object* part = found.FindPart(fits)) return *part;
    std::string has;
    if (const auto* object = dynamic_cast<SceneObject*>(&found)) {
        for (Component* component : object->Components()) {
            has += (has.empty() ? "" : ", ") + std::string(component->GetClass().name);
        }
    }
    throw DataError("expected " + std::string(wanted) + " at \"" + path + "\", found " +
                    (has.empty() ? std::string(found.GetClass().name) : has));
}

// An empty class name takes whatever the path leads to. On a scene object, the first component of
// that class or one derived from it is the answer.
Object& FileReferences::FindPart(const std::string& path, std::string_view className) {
    Object& found = Follow(path);
    if (className.empty() || found.GetClass().name == className) return found;
    const ClassInfo* wanted = ClassInfo::Find(className);
    if (const auto* object = dynamic_cast<SceneObject*>(&found); object && wanted) {
        for (Component* component : object->Components()) {
            if (component->GetClass().Is(*wanted)) return *component;
        }
    }
    throw DataError("there is no " + std::string(className) + " at \"" + path + "\"");
}

// "Tree:2" gives the name "Tree" and index 1. "Tree:0" wraps to a huge index and so finds nothing.
// Without a number the name has to be the only one among the children.
SceneObject* FileReferences::FindChild(const SceneObject& parent, const std::string& step) {
    const std::size_t colon = step.rfind(':');
    const auto number = colon == step.npos ? std::nullopt : Numbers::ToWhole(step.substr(colon + 1));
    const std::string name = number ? step.substr(0, colon) : step;
    std::vector<SceneObject*> found;
    for (SceneObject* child : parent.Children()) {
        if (child->Name() == name) found.push_back(child);
    }
    if (!number && found.size() > 1) throw DataError("several objects are called \"" + name + "\"");
    const std::size_t index = std::size_t(number.value_or(1)) - 1;
    return index < found.size() ? found[index] : nullptr;
}

Object& FileReferences::Follow(const std::string& path) const {
    if (path.empty()) throw DataError("an empty reference");
    const bool isFromSelf = path == "." || path.starts_with("./");
    if (!isFromSelf && path[0] != '/') return ContentFiles::Load(path);
    SceneObject* object = isFromSelf ? _self : _root;
    if (!object) throw DataError("\"" + path + "\" leads into an object tree, which an asset has not");
    // Skips the first sign, "/" or "."; after a "." the loop skips the slash as well. "/A/B" takes
    // the steps A and B, while "/" and "." alone take none.
    std::size_t start = 1;
    while (start < path.size()) {
        if (path[start] == '/') ++start;
        const std::size_t end = std::min(path.find('/', start), path.size());
        const std::string name = path.substr(start, end - start);
        object = FindChild(*object, name);
        if (!object) throw DataError("there is no object \"" + path + "\"");
        start = end;
    }
    return *object;
}
