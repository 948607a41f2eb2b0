#pragma once
#include <optional>
#include <string>

#include "Engine/Scene/SceneObject.h"

namespace TransformExtender {

/// "World/Island/Tree"
std::string GetFullPath(const SceneObject& transform);
/// The same by places among siblings: "0/1/3"
std::string GetFullPathIndexes(const SceneObject& transform);
/// From below `from` down to it. Nothing if it does not stand there; the full path if `from` is empty.
std::optional<std::string> GetRelativePath(const SceneObject& transform, const Ref<SceneObject>& from);

}    // namespace TransformExtender
