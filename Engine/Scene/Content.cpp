/*
 * Turns content paths into objects and hands out the object already made when a path is asked for
 * again. Load takes the parsed text from Text and lets AssetClass choose between LoadAsset and
 * LoadTemplate. Both enter their object in the shared State before its fields are read, so files
 * can refer to each other in circles. The outermost load then calls OnLoaded on the new assets, or
 * forgets all that it led to if something threw. Start has to run before content that uses the
 * palette's colours or the layers' names.
 */
#include "Engine/Scene/Content.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Asset.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/Scene/FileReferences.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/TemplateBuilder.h"
#include "Engine/System/Files.h"

ASSET(Asset)

namespace fs = std::filesystem;

namespace {

struct PlainKind {
    std::string ending, asset, field;
};
std::vector<PlainKind>& PlainKinds() {
    static std::vector<PlainKind> kinds;
    return kinds;
}

}    // namespace

struct ContentFiles::State {
    std::vector<std::string> folders;
    // Entries are never erased or replaced: Load and LoadAsset hold references to texts while
    // nested loads add more.
    std::map<std::string, std::unique_ptr<const Data>, std::less<>> texts;
    std::map<std::string, Object*, std::less<>> loaded;
    std::vector<std::unique_ptr<Asset>> assets;
    std::vector<std::string> fresh;    // made by the loads that are under way
    bool isLoading = false;

    State() { folders.emplace_back(CONTENT_FOLDER); }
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

// Goes from the folder added last back to the game's own, so a test's file hides one of the same
// path. A directory does not count as a file.
std::string ContentFiles::PathOf(std::string_view path, std::string_view ending) {
    const auto& folders = Now().folders;
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder) {
        std::string file = *folder + "/" + std::string(path) + std::string(ending);
        if (fs::is_regular_file(file)) return file;
    }
    return {};
}

// A .json file wins over a plain file of the same path. For a plain one the text is made up, such
// as {"Sprite": {"image": "Items/Wood.png"}}, so that it loads like any other asset.
const Data& ContentFiles::Text(const std::string& path) {
    auto& texts = Now().texts;
    if (const auto known = texts.find(path); known != texts.end()) return *known->second;
    const std::string file = PathOf(path, ".json");
    if (file.empty()) {
        for (const PlainKind& kind : PlainKinds()) {
            if (PathOf(path, kind.ending).empty()) continue;
            const Data::Members fields{{kind.field, path + kind.ending}};
            return *texts.emplace(path, std::make_unique<const Data>(Data::Members{{kind.asset, fields}}))
                        .first->second;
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
    // Marks where this load's share of the list begins. If A refers to B, A starts at 0 and B at
    // 1, so a failing B takes back only itself, and A then the rest.
    const std::size_t first = state.fresh.size();
    const bool isOutermost = !std::exchange(state.isLoading, true);
    try {
        const ClassInfo* asset = AssetClass(text);
        Object& object = asset ? LoadAsset(path, text, *asset) : LoadTemplate(path, text);
        if (isOutermost) {    // now everything stands that they refer to
            // Reset before the calls: an OnLoaded that loads more content then starts an outermost
            // load of its own, whose new assets get their OnLoaded too. The list can grow and
            // shrink meanwhile, hence the index.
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

// The first key with a capital letter decides: an asset class gives that class, anything else
// null, which means a template. Without such a key the search goes on in the file named by "is"; a
// circle ends it with null.
const ClassInfo* ContentFiles::AssetClass(const Data& text) {
    // A file with nothing of its own is what it begins as.
    std::set<const Data*> seen;
    for (const Data* file = &text; file && seen.insert(file).second;) {
        for (const auto& [key, value] : file->Fields()) {
            if (key[0] < 'A' || key[0] > 'Z') continue;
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
    // Owned from here on. A failed load forgets the path but leaves the object here until Close,
    // so pointers already taken to it stay valid.
    Now().assets.emplace_back(&asset);
    Now().Add(path, asset);

    std::vector<std::pair<const Data*, std::string>> layers;    // what it begins as comes first
    std::set<std::string> seen;
    std::string file = path;
    // Collects the chain from the file itself to its last base: if A is B and B is C, the list is
    // A, B, C.
    for (const Data* layer = &text;;) {
        if (!seen.insert(file).second) throw ContentError(path + ": begins as itself, through \"" + file + "\"");
        layers.emplace_back(layer, file);
        const Data* base = layer->Find("is");
        if (!base) break;
        file = base->Text();
        layer = &Text(file);
    }
    // Read backwards, C, B, A, so that a file's own fields overwrite those of what it begins as.
    // Each layer keeps its path to name the right file in an error.
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        FileReferences references;
        for (const auto& [key, fields] : layer->first->Fields()) {
            if (key == "is") continue;
            try {
                if (key != info.name) {
                    throw DataError("an asset has one class, " + std::string(info.name) + ", and not \"" + key + "\"");
                }
                ReadFields(static_cast<Object*>(&asset), info.Fields(asset), fields, references, true);
            } catch (const DataError& error) {
                throw ContentError(layer->second + ": " + error.In(key).what());
            }
        }
    }
    return asset;
}

Object& ContentFiles::LoadTemplate(const std::string& path, const Data& text) {
    TemplateBuilder builder;
    SceneObject& root = builder.Build(path, text);
    // The tree stands but its fields are not read yet: a reference back to this path now finds the
    // root, where it would otherwise load the file again.
    Now().Add(path, root);
    builder.FillFields();
    return root;
}

namespace {

void ReadPalette(const Data& text) {
    for (const auto& [name, value] : text.Fields()) {
        Within(name, [&] {
            Color color;
            FieldOf<Color>::Read(color, value, References::None());
            Color::Define(name, color);
        });
    }
}

void ReadLayers(const Data& text) {
    std::vector<std::string> names;
    FieldOf<std::vector<std::string>>::Read(names, text.Find("names") ? *text.Find("names") : Data(),
                                            References::None());
    // Comes before the pairs, which look their layers up by name.
    Layers::Define(names);
    const auto layer = [](const Data& name) { return Layers::Find(name.Text()); };
    const Data* passing = text.Find("pass");
    if (!passing) return;
    // The group "A", "B", "C" lets A pass through B and C, and changes nothing between B and C. A
    // group of one or none has no effect.
    for (const Data& group : passing->Items()) {    // the first passes through each of the others
        for (std::size_t i = 1; i < group.Items().size(); ++i) {
            Layers::SetCollide(layer(group.Items()[0]), layer(group.Items()[i]), false);
        }
    }
}

}    // namespace

void ContentFiles::Start() {
    const auto readIfThere = [](const std::string& path, void (*read)(const Data&)) {
        if (!Content::Exists(path)) return;
        try {
            read(Text(path));
        } catch (const DataError& error) {
            throw ContentError(path + ": " + error.what());
        }
    };
    readIfThere("Palette", ReadPalette);
    readIfThere("Layers", ReadLayers);
}

// The pointers go before the assets that they point to. Texts stay, so a later Load builds new
// objects without reading the files again.
void ContentFiles::Close() {
    Now().loaded.clear();
    Now().assets.clear();
}

namespace Content {

Object& Find(std::string_view path) { return ContentFiles::Load(std::string(path)); }
bool Exists(std::string_view path) {
    const auto hasFile = [path](std::string_view ending) { return !ContentFiles::PathOf(path, ending).empty(); };
    return hasFile(".json") || std::any_of(PlainKinds().begin(), PlainKinds().end(),
                                           [&](const PlainKind& kind) { return hasFile(kind.ending); });
}

std::string FilePath(std::string_view path) {
    std::string file = ContentFiles::PathOf(path, "");
    if (file.empty()) throw ContentError("There is no content file \"" + std::string(path) + "\"");
    return file;
}

// Paths are taken relative to the content folder, not to the one searched: Items/Wood.json gives
// "Items/Wood". The set sorts them and keeps one of those that lie in several content folders.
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

std::vector<std::string> All() {
    std::vector<std::string> paths = FilesIn("");
    std::erase_if(paths, [](const std::string& path) {
        return path.starts_with("Models/") || path == "Palette" || path == "Layers" || path == "BuildInfos";
    });
    return paths;
}

// Texts and objects already known stay as they are, since both are looked up before the folders.
void AddFolder(std::string folder) { ContentFiles::Now().folders.push_back(std::move(folder)); }

bool AddPlainFile(std::string ending, std::string asset, std::string field) {
    PlainKinds().push_back({std::move(ending), std::move(asset), std::move(field)});
    return true;
}

}    // namespace Content

void ThrowWrongContent(std::string_view path, const Object& found, const std::type_info& wanted) {
    throw ContentError("\"" + std::string(path) + "\" should be a " + TypeName(wanted) + ", but is a " +
                       std::string(found.GetClass().name));
}
