#include "Engine/Graphics/BakedFile.h"

#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>

#include "Engine/System/Application.h"
#include "Engine/System/Files.h"

namespace {

namespace fs = std::filesystem;

/// Each source has a file of its own: another version of the game may use the same folder.
fs::path PathOf(std::string name, std::string_view source) {
    std::replace(name.begin(), name.end(), '/', '-');
    return fs::path(Application::CacheFolder()) / (name + "." + std::to_string(BakedFile::Hash(source)) + ".baked");
}

void RemoveOldOnes(const fs::path& path) {
    constexpr auto LongAgo = std::chrono::hours(14 * 24);
    const std::string name = path.stem().stem().string() + ".";
    std::error_code ignored;
    for (const auto& file : fs::directory_iterator(path.parent_path(), ignored)) {
        if (!file.path().filename().string().starts_with(name)) continue;
        const auto written = fs::last_write_time(file.path(), ignored);
        if (!ignored && written < fs::file_time_type::clock::now() - LongAgo) fs::remove(file.path(), ignored);
    }
}

}    // namespace

namespace BakedFile {

/// Eight bytes at a time: megabytes are checked at every start.
std::uint64_t Hash(std::string_view text) {
    std::uint64_t hash = text.size();
    const auto add = [&](std::uint64_t part) {
        hash = (hash ^ part) * 0x9e3779b97f4a7c15u;
        hash ^= hash >> 29;
    };
    while (text.size() >= 8) {
        std::uint64_t part;
        std::memcpy(&part, text.data(), 8);
        add(part);
        text.remove_prefix(8);
    }
    for (const char letter : text) add(std::uint64_t(static_cast<unsigned char>(letter)));
    return hash;
}

std::optional<std::string> Read(const std::string& name, std::string_view source) {
    std::optional<std::string> file = Files::Read(PathOf(name, source).string());
    std::uint64_t hash;
    if (!file || file->size() < sizeof(hash)) return {};
    std::memcpy(&hash, file->data(), sizeof(hash));
    file->erase(0, sizeof(hash));
    if (hash != Hash(*file)) return {};
    return file;
}

void Write(const std::string& name, std::string_view source, std::string_view content) {
    const fs::path path = PathOf(name, source), temporary = path.string() + std::to_string(getpid());
    const std::uint64_t hash = Hash(content);
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    RemoveOldOnes(path);
    std::ofstream file(temporary, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&hash), sizeof(hash))
        .write(content.data(), std::streamsize(content.size()));
    file.close();
    fs::rename(temporary, path, ignored);
}

}    // namespace BakedFile
