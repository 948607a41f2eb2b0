/*
 * Turns the parsed text of a content file into a tree of template objects, in two passes. Build
 * creates the objects and components, with Describe calling itself for children and for the files
 * named by "is"; each component's fields are only noted in _fillings. FillFields, called after
 * Build, reads those fields and then reports every component of the tree to SceneLife. The noted
 * fields are pointers into the parsed data, which must therefore stay in place until FillFields is
 * done.
 */
#include "Engine/Scene/TemplateBuilder.h"

#include <algorithm>
#include <map>
#include <span>

#include "Engine/Scene/Content.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/Scene/FileReferences.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneLife.h"

namespace {

std::map<std::string, Content::KeyReader, std::less<>>& RoomKeys() {
    // Created at the first call, so AddKey also works from static initialisers, in whatever order
    // these run.
    static std::map<std::string, Content::KeyReader, std::less<>> keys;
    return keys;
}

template <class T>
T Read(const Data& data) {
    T value{};
    FieldOf<T>::Read(value, data, References::None());
    return value;
}

/// What is the object's own: its place, its switch, its layer.
void ReadOwnKey(SceneObject& object, const std::string& key, const Data& value) try {
    if (key == "at") {
        object.SetLocalPosition(Read<Vector3>(value));
    } else if (key == "turn") {
        object.SetLocalRotation(Read<Quaternion>(value));
    } else if (key == "scale") {
        object.SetLocalScale(Read<Vector3>(value));
    } else if (key == "active") {
        object.SetActive(value.Bool());
    } else if (key == "layer") {
        // The built-in keys are compared before the registered ones, so a reader registered as
        // "at" or "layer" is never reached.
        object.SetLayer(Layers::Find(value.Text()));
    } else if (const auto reader = RoomKeys().find(key); reader != RoomKeys().end()) {
        reader->second(object, value);
    } else {
        throw DataError("an object has no key \"" + key + "\"");
    }
} catch (const DataError& error) {
    throw error.In(key);
}

/// A list makes several; anything else is a list of one.
std::span<const Data> Several(const Data& value) {
    // The span refers to the caller's data and copies nothing, so pointers to its elements live as
    // long as that data.
    if (const Data::List* list = value.AsList()) return *list;
    return {&value, 1};
}

}    // namespace

// False if the key is taken already; the earlier reader stays.
bool Content::AddKey(std::string_view key, KeyReader reader) { return RoomKeys().emplace(key, reader).second; }

std::string TemplateBuilder::Source::Where(const SceneObject& object) const {
    // Cuts off the root's own path, so that messages name the place within the file. For the root
    // itself nothing is left, and the file name stands alone.
    const std::string place = object.Path().substr(root->Path().size());
    return file + (place.empty() ? "" : " " + place);
}

SceneObject& TemplateBuilder::Build(const std::string& path, const Data& text) {
    // Without a slash rfind gives npos, and npos + 1 is 0: the whole path becomes the name.
    SceneObject& root = SceneLife::CreateTemplate(path.substr(path.rfind('/') + 1));
    _whole = {path, &root};
    _beginnings = {path};
    Describe(root, text, _whole);
    return root;
}

void TemplateBuilder::Describe(SceneObject& object, const Data& data, const Source& source) {
    // Comes before all other keys, wherever it stands in the text, so that the object's own
    // entries change what it begins as and not the reverse.
    if (const Data* beginning = data.Find("is")) BeginAs(object, beginning->Text(), source);
    for (const auto& [key, value] : data.Fields()) {
        if (key == "is") continue;
        try {
            if (key.empty()) throw DataError("an empty key");
            // The first character decides: a slash means children, a capital a component, and the
            // rest are keys of the object itself.
            if (key[0] == '/') {
                AddChildren(object, key, value, source);
            } else if (key[0] >= 'A' && key[0] <= 'Z') {
                AddComponents(object, key, value, source);
            } else {
                ReadOwnKey(object, key, value);
            }
        } catch (const DataError& error) {
            throw ContentError(source.Where(object) + ": " + error.what());
        }
    }
}

void TemplateBuilder::BeginAs(SceneObject& object, const std::string& file, const Source& source) {
    // Only files still being followed are listed, so two siblings may begin as the same file. If a
    // begins as b and b as a, the message ends in "a > b > a". A child that begins as a file
    // around it is caught too.
    if (std::find(_beginnings.begin(), _beginnings.end(), file) != _beginnings.end()) {
        std::string way;
        for (const std::string& step : _beginnings) way += step + " > ";
        throw ContentError(source.Where(object) + ": begins as itself: " + way + file);
    }
    _beginnings.push_back(file);
    // The object becomes the root of the new source: places in messages and references from that
    // file count from here.
    Describe(object, ContentFiles::Text(file), {file, &object});
    _beginnings.pop_back();
}

void TemplateBuilder::AddChildren(SceneObject& object, const std::string& key, const Data& value,
                                  const Source& source) {
    // "/hips/chest/Bag" adds to an object further down.
    const std::size_t last = key.rfind('/');
    const std::string name = key.substr(last + 1);
    // For "/hips/chest/Bag" the parent is found as "hips/chest". For "/Bag" the last slash is at
    // 0, and the parent is the object itself.
    const Ref<SceneObject> parent = last ? object.Find(key.substr(1, last - 1)) : Ref(object);
    if (!parent) throw DataError("there is no object \"" + key.substr(0, last) + "\"");

    std::vector<SceneObject*> present = parent->Children();    // described further
    std::erase_if(present, [&](const SceneObject* child) { return child->Name() != name; });
    std::size_t index = 0;
    for (const Data& description : Several(value)) {
        // Descriptions are matched in order with children that already have this name. If two are
        // present and the list has three entries, the first two are described further and a third
        // is created.
        SceneObject& child = index < present.size() ? *present[index] : SceneObject::Create(name, parent.Get());
        Describe(child, description, source);
        ++index;
    }
}

void TemplateBuilder::AddComponents(SceneObject& object, const std::string& name, const Data& value,
                                    const Source& source) {
    const ClassInfo* info = ClassInfo::Find(name);
    if (!info || !info->Is(Component::Class())) throw DataError("there is no component \"" + name + "\"");
    if (!info->create) throw DataError(name + " is abstract");

    std::vector<Component*> present = object.Components();
    // Only the very same class counts; a component of a derived class is left alone and a new one
    // is added.
    std::erase_if(present, [&](const Component* component) { return &component->GetClass() != info; });
    std::size_t index = 0;
    for (const Data& fields : Several(value)) {
        Component& component = index < present.size() ? *present[index] : object.Add(*info);
        // A component may be noted more than once. What its object begins as was noted earlier, so
        // the object's own fields are read last.
        _fillings.push_back({&component, &fields, source});
        ++index;
    }
}

void TemplateBuilder::FillFields() {
    const auto guarded = [](const Source& source, const Component& component, const auto& act) {
        try {
            act();
        } catch (const DataError& error) {
            throw ContentError(source.Where(component.sceneObject()) + ": " +
                               error.In(component.GetClass().name).what());
        }
    };
    for (const auto& [component, fields, source] : _fillings) {
        FileReferences references(*source.root, component->sceneObject());
        guarded(source, *component, [&] {
            ReadFields(static_cast<Object*>(component), component->GetClass().Fields(*component), *fields, references,
                       true);
        });
    }
    // Waits until all fields are read, and so reaches each component once, however many fillings
    // it had.
    for (Component* component : _whole.root->AllInChildren<Component>(true)) {
        guarded(_whole, *component, [&] { SceneLife::FieldsSet(*component); });
    }
}
