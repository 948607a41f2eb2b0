/*
 * Stores baked content behind two hashes, one of the source it was made from and one of the
 * content itself. Read tries the user's cache and then the shipped file, and takes the first where
 * both hashes match. Write only ever fills the cache.
 */
#include "Engine/Graphics/BakedFile.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Engine/Scene/ContentFiles.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"

namespace fs = std::filesystem;

namespace {

struct Stamps {
    std::uint64_t source, content;
};

/// The user's file comes first: it may know more of an island than the one that came with the game.
std::vector<std::string> PathsOf(const std::string& name) {
    // Write takes the first entry, so the cache folder has to stay in front.
    return {Application::CacheFolder() + "/" + name + ".baked", ContentFiles::PathOf("Baked/" + name, ".baked")};
}

}    // namespace

namespace BakedFile {

/// Eight bytes at a time: megabytes are checked at every start.
std::uint64_t Hash(std::string_view text) {
    // Starting with the size tells apart texts that differ only in zero bytes at the end. Stored
    // files carry these hashes, so a change here makes them all stale.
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
    for (const std::string& path : PathsOf(name)) {
        std::optional<std::string> file = Files::Read(path);
        Stamps stamps;
        // A missing, short or outdated file in the cache does not hide a good one that was
        // shipped.
        if (!file || file->size() < sizeof(stamps)) continue;
        std::memcpy(&stamps, file->data(), sizeof(stamps));
        file->erase(0, sizeof(stamps));
        if (stamps.source == Hash(source) && stamps.content == Hash(*file)) return file;
    }
    return {};
}

void Write(const std::string& name, std::string_view source, std::string_view content) {
    // Written beside its final place and then renamed, so that a reader does not meet a
    // half-written file; the process id keeps two running games apart.
    const fs::path path = PathsOf(name).front(), temporary = path.string() + std::to_string(getpid());
    const Stamps stamps{Hash(source), Hash(content)};
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    std::ofstream file(temporary, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&stamps), sizeof(stamps))
        .write(content.data(), std::streamsize(content.size()));
    // Closed before the rename, so that buffered bytes are in the file. If writing failed, the
    // content hash will not match and Read passes over it.
    file.close();
    fs::rename(temporary, path, ignored);
}

}    // namespace BakedFile
