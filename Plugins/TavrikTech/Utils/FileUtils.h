#pragma once
#include <string>
#include <vector>

#include "Engine/Core/Fields.h"

/// Named files in the player's data folder. A record is one line of JSON there.
///
/// What is saved takes the old file's place only when all of it is on the disk: killed at any moment, the game finds
/// the one or the other.
namespace FileUtils {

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

// Text files at any path, line by line.
std::vector<std::string> Load(const std::string& path);
void Save(const std::string& path, const std::vector<std::string>& lines);

}    // namespace FileUtils
