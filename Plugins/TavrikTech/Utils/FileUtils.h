#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "Engine/Core/Fields.h"

/// Named files in the player's data folder. A record is one line of JSON there.
///
/// What is saved takes the old file's place only when all of it is on the disk: killed at any moment, the game finds
/// the one or the other.
namespace FileUtils {

/// Throws std::runtime_error if the disk does not tell: what is there must not pass for lost.
bool Exists(const std::string& fileName);
void DeleteFile(const std::string& fileName);
/// Takes the place of a file of the new name.
void Rename(const std::string& fileName, const std::string& newName);

void SaveText(const std::string& fileName, const std::string& text);
/// Nothing if there is no such file, or if it is not JSON.
std::optional<Data> TryLoad(const std::string& fileName);

/// Throws std::runtime_error if it cannot be written; the old file is still there then.
template <Described T>
void SaveObjectToJsonFile(const std::string& fileName, const T& obj) {
    SaveText(fileName, WriteRecord(obj).ToText());
}
/// False if there is no such file, or if it does not suit the record, which may be half read then. What the file does
/// not mention stays as it is.
template <Described T>
bool TryLoadIntoObjectFromJsonFile(const std::string& fileName, T& obj) {
    const auto data = TryLoad(fileName);
    if (!data) return false;
    try {
        ReadRecord(obj, *data);
        return true;
    } catch (const DataError&) {
        return false;
    }
}

void SaveBytes(const std::string& fileName, const Data& data);
Data LoadBytes(const std::string& fileName);

/// The class of a record and what it is derived from.
template <Described T>
Data::List KindsOf() {
    Data::List kinds;
    if constexpr (Described<typename T::FieldsBase>) kinds = KindsOf<typename T::FieldsBase>();
    kinds.push_back(TypeName(typeid(T)));
    return kinds;
}
/// Smaller than JSON, and quicker to read.
template <Described T>
void SaveObjectToBinaryFile(const std::string& fileName, const T& obj) {
    SaveBytes(fileName, Data::Members{{"is", KindsOf<T>()}, {"fields", WriteRecord(obj)}});
}
/// Nothing if a record of another class was saved. Throws if there is no such file, or if it is damaged.
template <Described T>
std::optional<T> LoadObjectFromBinaryFile(const std::string& fileName) {
    const Data saved = LoadBytes(fileName);
    const auto isWanted = [](const Data& kind) { return kind.Text() == TypeName(typeid(T)); };
    const Data::List& kinds = saved.Fields().at(0).second.Items();
    if (std::none_of(kinds.begin(), kinds.end(), isWanted)) return {};
    T obj;
    ReadRecord(obj, saved.Fields().at(1).second);
    return obj;
}

// Text files at any path, line by line.
std::vector<std::string> Load(const std::string& path);
void Save(const std::string& path, const std::vector<std::string>& lines);

}    // namespace FileUtils
