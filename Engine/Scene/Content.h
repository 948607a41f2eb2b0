#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/Component.h"

/// Templates and assets from the text files under Content/. Each is loaded when first asked for, and stays.
/// What is wrong in a file is a ContentError with file, object and field. Content/README.md shows how they are written.
namespace Content {

Object& Find(std::string_view path);

/// A scene object, a component of one, or an asset.
template <class T>
T& Load(std::string_view path);

bool Exists(std::string_view path);
/// The paths of all files in a folder and those below it, in order.
std::vector<std::string> FilesIn(std::string_view folder);
/// The paths of all templates and assets. Other files have a format of their own.
std::vector<std::string> All();
/// Where a file of any other kind lies: a font, a shader, a sound.
std::string FilePath(std::string_view pathWithEnding);

/// Another folder than the game's own, for tests. It is looked into first.
void AddFolder(std::string folder);

/// Files with this ending are assets without a text file of their own: a picture is a Sprite with this "image".
bool AddPlainFile(std::string ending, std::string asset, std::string field);

/// Lets a room add a key of its own to scene objects, as "rect" is.
using KeyReader = void (*)(SceneObject& object, const Data& value);
bool AddKey(std::string_view key, KeyReader reader);

}    // namespace Content

struct ContentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

[[noreturn]] void ThrowWrongContent(std::string_view path, const Object& found, const std::type_info& wanted);

template <class T>
T& Content::Load(std::string_view path) {
    Object& object = Find(path);
    if (T* found = dynamic_cast<T*>(&object)) return *found;
    if (auto* sceneObject = dynamic_cast<SceneObject*>(&object)) {
        if (const Ref<T> part = sceneObject->Get<T>(); part.IsSet()) return *part;
    }
    ThrowWrongContent(path, object, typeid(T));
}
