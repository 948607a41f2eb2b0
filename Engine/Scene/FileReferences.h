#pragma once
#include <string>

#include "Engine/Core/Fields.h"

class SceneObject;

/// Follows the references in one content file: "/…" from the root of its tree, "./…" from the object that they stand
/// in, all others to other files. An asset has no tree. Of several with one name, "/Tree:2" is the second.
class FileReferences final : public References {
public:
    FileReferences() = default;
    FileReferences(SceneObject& root, SceneObject& self) : _root(&root), _self(&self) {}

    Object& Find(const std::string& path, bool (*fits)(Object&), std::string_view wanted) override;
    Object& FindPart(const std::string& path, std::string_view className) override;

private:
    /// Null if there is none.
    static SceneObject* FindChild(const SceneObject& parent, const std::string& step);
    Object& Follow(const std::string& path) const;

    SceneObject *_root = nullptr, *_self = nullptr;
};
