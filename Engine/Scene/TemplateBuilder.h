#pragma once
#include <string>
#include <vector>

#include "Engine/Core/Data.h"

class Component;
class SceneObject;

/// Makes the tree of objects that a content file describes, with all that it begins as.
class TemplateBuilder {
public:
    /// `path` is that of the file. The components are there, but still without their fields.
    SceneObject& Build(const std::string& path, const Data& text);
    /// Once others may refer to the tree: the fields may lead in a circle.
    void FillFields();

private:
    /// A file that has its say about the tree, and the object that it describes.
    struct Source {
        std::string file;
        SceneObject* root;

        std::string Where(const SceneObject& object) const;
    };
    struct Filling {
        Component* component;
        const Data* fields;
        Source source;
    };

    void Describe(SceneObject& object, const Data& data, const Source& source);
    void BeginAs(SceneObject& object, const std::string& file, const Source& source);
    void AddChildren(SceneObject& object, const std::string& key, const Data& value, const Source& source);
    void AddComponents(SceneObject& object, const std::string& name, const Data& value, const Source& source);

    Source _whole;
    std::vector<std::string> _beginnings;    // files that are just being followed, each begins as the next
    std::vector<Filling> _fillings;
};
