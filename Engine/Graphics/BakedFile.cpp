#include "Engine/Graphics/BakedFile.h"

#include <unistd.h>

#include <array>
#include <filesystem>
#include <fstream>

#include "Engine/System/Application.h"
#include "Engine/System/Files.h"

namespace {

using Stamp = std::array<std::uint64_t, 2>;    // of the source and of the content

std::string PathOf(std::string name) {
    std::replace(name.begin(), name.end(), '/', '-');
    return Application::CacheFolder() + "/" + name + ".baked";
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
    std::optional<std::string> file = Files::Read(PathOf(name));
    if (!file || file->size() < sizeof(Stamp)) return {};
    Stamp stamp;
    std::memcpy(&stamp, file->data(), sizeof(stamp));
    file->erase(0, sizeof(stamp));
    if (stamp != Stamp{Hash(source), Hash(*file)}) return {};
    return file;
}

void Write(const std::string& name, std::string_view source, std::string_view content) {
    const std::string path = PathOf(name), temporary = path + std::to_string(getpid());
    const Stamp stamp{Hash(source), Hash(content)};
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    std::ofstream file(temporary, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&stamp), sizeof(stamp)).write(content.data(), std::streamsize(content.size()));
    file.close();
    std::filesystem::rename(temporary, path, ignored);
}

}    // namespace BakedFile
