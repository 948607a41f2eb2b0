/*
 * Reads and writes whole files. Calls that take a file name resolve it against the data folder
 * through PathOf, while Load and Save use the path just as it is given. Binary records become CBOR
 * first and then take the same way out as text, through SaveText. TryLoad answers a missing file
 * or malformed JSON with nothing, whereas LoadBytes and Load throw when they cannot read.
 */
#include "Plugins/TavrikTech/Utils/FileUtils.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "Engine/System/Application.h"
#include "Engine/System/Files.h"

namespace {

std::string PathOf(const std::string& fileName) { return std::filesystem::path(Application::DataFolder()) / fileName; }

std::string_view WithoutMark(std::string_view text) { return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text; }

}    // namespace

namespace FileUtils {

bool Exists(const std::string& fileName) {
    return std::filesystem::is_regular_file(PathOf(fileName));
}

void DeleteFile(const std::string& fileName) { std::filesystem::remove(PathOf(fileName)); }

void Rename(const std::string& fileName, const std::string& newName) {
    std::filesystem::rename(PathOf(fileName), PathOf(newName));
}

void SaveText(const std::string& fileName, const std::string& text) { Files::Write(PathOf(fileName), text); }

std::optional<Data> TryLoad(const std::string& fileName) {
    const auto text = Files::Read(PathOf(fileName));
    if (!text) {
        // A failed read counts as a missing file only if no regular file is there. Otherwise a
        // caller could start afresh and save over a record that still exists.
        if (Exists(fileName)) throw std::runtime_error(PathOf(fileName) + " cannot be read");
        return {};
    }
    try {
        return Data::Parse(WithoutMark(*text));
    } catch (const DataError&) {
        return {};
    }
}

void SaveBytes(const std::string& fileName, const Data& data) {
    std::string bytes;
    // The ordered kind of JSON keeps members in their order. LoadObjectFromBinaryFile needs that,
    // as it takes "is" and "fields" by their positions 0 and 1.
    nlohmann::ordered_json::to_cbor(nlohmann::ordered_json::parse(data.ToText()), bytes);
    SaveText(fileName, bytes);
}

Data LoadBytes(const std::string& fileName) {
    const auto bytes = Files::Read(PathOf(fileName));
    if (!bytes) throw std::runtime_error(PathOf(fileName) + " cannot be read");
    return Data::Parse(nlohmann::ordered_json::from_cbor(*bytes).dump());
}

std::vector<std::string> Load(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error(path + " cannot be read");
    std::vector<std::string> lines;
    std::string_view rest = WithoutMark(*text);
    while (!rest.empty()) {
        const std::size_t end = std::min(rest.find_first_of("\r\n"), rest.size());
        lines.emplace_back(rest.substr(0, end));
        // A \r\n is one break, and so is either letter alone: "a\r\n\nb" gives "a", "" and "b". A
        // break at the very end adds no empty line.
        rest.remove_prefix(std::min(rest.size(), end + (rest.substr(end, 2) == "\r\n" ? 2 : 1)));
    }
    return lines;
}

void Save(const std::string& path, const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    Files::Write(path, text);
}

}    // namespace FileUtils
