/*
 * Builds paths of objects by name or by sibling index, from the root or from an object above.
 */
#include "Plugins/TavrikTech/Extenders/TransformExtender.h"

namespace TransformExtender {

std::string GetFullPath(const SceneObject& transform) { return transform.Path().substr(1); }

std::string GetFullPathIndexes(const SceneObject& transform) {
    const std::string index = std::to_string(transform.SiblingIndex());
    const Ref<SceneObject> parent = transform.Parent();
    return parent ? GetFullPathIndexes(*parent) + "/" + index : index;
}

std::optional<std::string> GetRelativePath(const SceneObject& transform, const Ref<SceneObject>& from) {
    if (!from) return GetFullPath(transform);
    if (!transform.IsIn(*from)) return {};
    const std::string path = transform.Path(), above = from->Path();
    // Skips the slash too: "/World/Island" from "/World" gives "Island". Without the test for
    // equality, substr would throw.
    return path == above ? "" : path.substr(above.size() + 1);
}

}    // namespace TransformExtender
