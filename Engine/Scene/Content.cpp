#include "Engine/Scene/Content.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Asset.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneLife.h"
#include "Engine/System/Files.h"

ASSET(Asset)

namespace fs = std::filesystem;

namespace {

std::map<std::string, Content::KeyReader, std::less<>>& OwnKeys() {
    static std::map<std::string, Content::KeyReader, std::less<>> keys;
    return keys;
}

struct PlainKind {
    std::string ending, asset, field;
};
std::vector<PlainKind>& PlainKinds() {
    static std::vector<PlainKind> kinds;
    return kinds;
}

/// Parts of an object to be filled once the whole tree stands.
struct Assignment {
    Component* component;
    const Data* fields;
    SceneObject* root;    // where the references of the file that says so start
    std::string file;
};

std::string Where(const std::string& file, const SceneObject& root, const SceneObject& object) {
    const std::string place = object.Path().substr(root.Path().size());
    return file + (place.empty() ? "" : " " + place);
}

bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }

Vector3 ReadVector3(const Data& data) {
    Vector3 value{0};
    FieldOf<Vector3>::Read(value, data, References::None());
    return value;
}

void ReadOwnKey(SceneObject& object, const std::string& key, const Data& value) {
    if (key == "at") {
        object.SetLocalPosition(ReadVector3(value));
    } else if (key == "turn") {
        Quaternion rotation;
        FieldOf<Quaternion>::Read(rotation, value, References::None());
        object.SetLocalRotation(rotation);
    } else if (key == "scale") {
        object.SetLocalScale(ReadVector3(value));
    } else if (key == "active") {
        object.SetActive(value.Bool());
    } else if (key == "layer") {
        const int layer = Layers::Find(value.Text());
        if (layer < 0) throw DataError::Expected("the name of a layer", value);
        object.SetLayer(layer);
    } else if (const auto reader = OwnKeys().find(key); reader != OwnKeys().end()) {
        reader->second(object, value);
    } else {
        throw DataError("an object has no key \"" + key + "\"");
    }
}

}    // namespace

struct ContentFiles::State {
    std::vector<std::string> folders;
    std::map<std::string, std::unique_ptr<const Data>, std::less<>> texts;
    std::map<std::string, Object*, std::less<>> loaded;
    std::vector<std::unique_ptr<Asset>> assets;
    std::vector<std::string> fresh;    // made by the loads that are under way
    bool isLoading = false;

    State() {
        folders.emplace_back(CONTENT_FOLDER);
    }
    /// From here on others may refer to it.
    void Add(const std::string& path, Object& object) {
        loaded[path] = &object;
        fresh.push_back(path);
    }
};

ContentFiles::State& ContentFiles::Now() {
    static PerWorld<State> state;
    return *state;
}

/// Follows the references of one file.
class ContentFiles::Scope final : public References {
public:
    Scope(SceneObject* root, SceneObject* self) : _root(root), _self(self) {}

    Object& Find(const std::string& path, bool (*fits)(Object&), std::string_view wanted) override {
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

    Object& FindPart(const std::string& path, std::string_view className) override {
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

private:
    Object& Follow(const std::string& path) {
        if (path.empty()) throw DataError("an empty reference");
        const bool isFromSelf = path == "." || path.starts_with("./");
        if (!isFromSelf && path[0] != '/') return ContentFiles::Load(path);
        SceneObject* object = isFromSelf ? _self : _root;
        if (!object) throw DataError("\"" + path + "\" leads into an object tree, which an asset has not");
        std::size_t start = 1;
        while (start < path.size()) {
            if (path[start] == '/') ++start;
            const std::size_t end = std::min(path.find('/', start), path.size());
            const std::string name = path.substr(start, end - start);
            SceneObject* next = nullptr;
            for (SceneObject* child : object->Children()) {
                if (child->Name() != name) continue;
                if (next) throw DataError("several objects are called \"" + name + "\" in \"" + path + "\"");
                next = child;
            }
            if (!next) throw DataError("there is no object \"" + path + "\"");
            object = next;
            start = end;
        }
        return *object;
    }

    SceneObject *_root, *_self;
};

std::string ContentFiles::PathOf(std::string_view path, std::string_view ending) {
    const auto& folders = Now().folders;
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder) {
        std::string file = *folder + "/" + std::string(path) + std::string(ending);
        if (fs::is_regular_file(file)) return file;
    }
    return {};
}

const Data& ContentFiles::Text(const std::string& path) {
    auto& texts = Now().texts;
    if (const auto known = texts.find(path); known != texts.end()) return *known->second;
    const std::string file = PathOf(path, ".json");
    if (file.empty()) {
        for (const PlainKind& kind : PlainKinds()) {
            if (PathOf(path, kind.ending).empty()) continue;
            const Data::Members fields{{kind.field, path + kind.ending}};
            return *texts.emplace(path, std::make_unique<const Data>(Data::Members{{kind.asset, fields}})).first->second;
        }
        throw ContentError("There is no content file \"" + path + "\"");
    }
    try {
        auto data = std::make_unique<const Data>(Data::Parse(Files::Read(file).value_or("")));
        data->Fields();
        return *texts.emplace(path, std::move(data)).first->second;
    } catch (const DataError& error) {
        throw ContentError(path + ": " + error.what());
    }
}

Object& ContentFiles::Load(const std::string& path) {
    State& state = Now();
    if (const auto known = state.loaded.find(path); known != state.loaded.end()) return *known->second;
    const Data& text = Text(path);
    const std::size_t first = state.fresh.size();
    const bool isOutermost = !std::exchange(state.isLoading, true);
    try {
        const ClassInfo* asset = AssetClass(text);
        Object& object = asset ? LoadAsset(path, text, *asset) : LoadTemplate(path, text);
        if (isOutermost) {    // now everything stands that they refer to
            state.isLoading = false;
            for (std::size_t i = first; i < state.fresh.size(); ++i) {
                if (auto* made = dynamic_cast<Asset*>(state.loaded.at(state.fresh[i]))) made->OnLoaded();
            }
            state.fresh.resize(first);
        }
        return object;
    } catch (...) {
        // What it led to is as unfinished: the next attempt makes all of it anew, and reports the error again.
        for (std::size_t i = first; i < state.fresh.size(); ++i) state.loaded.erase(state.fresh[i]);
        state.fresh.resize(first);
        if (isOutermost) state.isLoading = false;
        throw;
    }
}

const ClassInfo* ContentFiles::AssetClass(const Data& text) {
    // A file with nothing of its own is what it begins as.
    std::set<const Data*> seen;
    for (const Data* file = &text; file && seen.insert(file).second;) {
        for (const auto& [key, value] : file->Fields()) {
            if (!IsCapital(key[0])) continue;
            const ClassInfo* info = ClassInfo::Find(key);
            return info && info->Is(Asset::Class()) ? info : nullptr;
        }
        const Data* base = file->Find("is");
        file = base ? &Text(base->Text()) : nullptr;
    }
    return nullptr;
}

Object& ContentFiles::LoadAsset(const std::string& path, const Data& text, const ClassInfo& info) {
    auto& asset = static_cast<Asset&>(*info.Make());
    asset._path = path;
    asset._name = path.substr(path.rfind('/') + 1);
    Now().assets.emplace_back(&asset);
    Now().Add(path, asset);

    std::vector<std::pair<const Data*, std::string>> layers;    // what it begins as comes first
    std::set<std::string> seen;
    std::string file = path;
    for (const Data* layer = &text;;) {
        if (!seen.insert(file).second) throw ContentError(path + ": begins as itself, through \"" + file + "\"");
        layers.emplace_back(layer, file);
        const Data* base = layer->Find("is");
        if (!base) break;
        file = base->Text();
        layer = &Text(file);
    }
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        Scope scope(nullptr, nullptr);
        for (const auto& [key, fields] : layer->first->Fields()) {
            if (key == "is") continue;
            try {
                if (key != info.name) throw DataError("an asset has one class, " + std::string(info.name) + ", and not \"" + key + "\"");
                ReadFields(static_cast<Object*>(&asset), info.Fields(asset), fields, scope, true);
            } catch (const DataError& error) {
                throw ContentError(layer->second + ": " + error.In(key).what());
            }
        }
    }
    return asset;
}

Object& ContentFiles::LoadTemplate(const std::string& path, const Data& text) {
    SceneObject& root = SceneLife::CreateTemplate(path.substr(path.rfind('/') + 1));
    std::vector<Assignment> assignments;
    std::vector<std::string> beginning{path};    // files that are just being built, each as the one before it
    const auto build = [&](auto& self, SceneObject& object, const Data& data, SceneObject& fileRoot,
                           const std::string& file) -> void {
        if (const Data* base = data.Find("is")) {
            const std::string begins = base->Text();
            if (std::find(beginning.begin(), beginning.end(), begins) != beginning.end()) {
                std::string way;
                for (const std::string& step : beginning) way += step + " > ";
                throw ContentError(Where(file, fileRoot, object) + ": begins as itself: " + way + begins);
            }
            beginning.push_back(begins);
            self(self, object, Text(begins), object, begins);
            beginning.pop_back();
        }
        for (const auto& [key, value] : data.Fields()) {
            if (key == "is") continue;
            try {
                if (key.empty()) throw DataError("an empty key");
                // A list makes several; a single one is a list of one.
                const std::size_t count = value.AsList() ? value.AsList()->size() : 1;
                const auto item = [&value = value](std::size_t i) -> const Data& {
                    return value.AsList() ? (*value.AsList())[i] : value;
                };
                if (key[0] == '/') {
                    // "/hips/chest/Bag" adds to an object further down.
                    const std::size_t last = key.rfind('/');
                    const std::string name = key.substr(last + 1);
                    const Ref<SceneObject> parent = last ? object.Find(key.substr(1, last - 1)) : Ref(object);
                    if (!parent) throw DataError("there is no object \"" + key.substr(0, last) + "\"");
                    std::vector<SceneObject*> present;
                    for (SceneObject* child : parent->Children()) {
                        if (child->Name() == name) present.push_back(child);
                    }
                    for (std::size_t i = 0; i < count; ++i) {
                        item(i).Fields();
                        SceneObject& child = i < present.size() ? *present[i] : SceneObject::Create(name, parent.Get());
                        self(self, child, item(i), fileRoot, file);
                    }
                } else if (IsCapital(key[0])) {
                    const ClassInfo* info = ClassInfo::Find(key);
                    if (!info || !info->Is(Component::Class())) throw DataError("there is no component \"" + key + "\"");
                    if (!info->create) throw DataError(key + " is abstract");
                    std::vector<Component*> present;
                    for (Component* component : object.Components()) {
                        if (&component->GetClass() == info) present.push_back(component);
                    }
                    for (std::size_t i = 0; i < count; ++i) {
                        item(i).Fields();
                        Component& component = i < present.size() ? *present[i] : object.Add(*info);
                        assignments.push_back({&component, &item(i), &fileRoot, file});
                    }
                } else {
                    try {
                        ReadOwnKey(object, key, value);
                    } catch (const DataError& error) {
                        throw error.In(key);
                    }
                }
            } catch (const DataError& error) {
                throw ContentError(Where(file, fileRoot, object) + ": " + error.what());
            }
        }
    };

    build(build, root, text, root, path);
    Now().Add(path, root);

    for (const Assignment& assignment : assignments) {
        Component& component = *assignment.component;
        Scope scope(assignment.root, &component.sceneObject());
        try {
            ReadFields(static_cast<Object*>(&component), component.GetClass().Fields(component), *assignment.fields, scope, true);
        } catch (const DataError& error) {
            throw ContentError(Where(assignment.file, *assignment.root, component.sceneObject()) + ": " +
                               error.In(component.GetClass().name).what());
        }
    }
    for (Component* component : root.AllInChildren<Component>(true)) SceneLife::FieldsSet(*component);
    return root;
}

void ContentFiles::Start() {
    if (Content::Exists("Palette")) {
        for (const auto& [name, value] : Text("Palette").Fields()) {
            const auto color = Color::FromText(value.Text());
            if (!color) throw ContentError("Palette: " + name + ": " + DataError::Expected("a colour", value).what());
            Color::Define(name, *color);
        }
    }
    if (Content::Exists("Layers")) {
        const Data& text = Text("Layers");
        try {
            std::vector<std::string> names;
            FieldOf<std::vector<std::string>>::Read(names, text.Find("names") ? *text.Find("names") : Data(), References::None());
            Layers::Define(names);
            const auto layer = [](const Data& name) {
                const int found = Layers::Find(name.Text());
                if (found < 0) throw DataError::Expected("the name of a layer", name);
                return found;
            };
            if (const Data* pairs = text.Find("pass")) {
                for (const Data& pair : pairs->Items()) {
                    for (std::size_t i = 1; i < pair.Items().size(); ++i) {
                        Layers::SetCollide(layer(pair.Items()[0]), layer(pair.Items()[i]), false);
                    }
                }
            }
        } catch (const DataError& error) {
            throw ContentError(std::string("Layers: ") + error.what());
        }
    }
}

void ContentFiles::Close() {
    Now().loaded.clear();
    Now().assets.clear();
}

namespace Content {

Object& Find(std::string_view path) { return ContentFiles::Load(std::string(path)); }
bool Exists(std::string_view path) { return !ContentFiles::PathOf(path, ".json").empty(); }

std::string FilePath(std::string_view path) {
    std::string file = ContentFiles::PathOf(path, "");
    if (file.empty()) throw ContentError("There is no content file \"" + std::string(path) + "\"");
    return file;
}

std::vector<std::string> FilesIn(std::string_view folder) {
    std::set<std::string> paths;
    for (const std::string& content : ContentFiles::Now().folders) {
        const fs::path start = fs::path(content) / folder;
        if (!fs::is_directory(start)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(start)) {
            if (entry.path().extension() != ".json") continue;
            paths.insert(fs::relative(entry.path(), content).replace_extension().generic_string());
        }
    }
    return {paths.begin(), paths.end()};
}

void AddFolder(std::string folder) { ContentFiles::Now().folders.push_back(std::move(folder)); }

bool AddPlainFile(std::string ending, std::string asset, std::string field) {
    PlainKinds().push_back({std::move(ending), std::move(asset), std::move(field)});
    return true;
}

bool AddKey(std::string_view key, KeyReader reader) { return OwnKeys().emplace(key, reader).second; }

}    // namespace Content

void ThrowWrongContent(std::string_view path, const Object& found, const std::type_info& wanted) {
    throw ContentError("\"" + std::string(path) + "\" should be a " + TypeName(wanted) + ", but is a " +
                       std::string(found.GetClass().name));
}
