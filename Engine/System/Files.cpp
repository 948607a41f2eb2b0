#include "Engine/System/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

class OpenFile {
public:
    OpenFile(const std::string& path, int flags) : _path(path), _file(open(path.c_str(), flags | O_CLOEXEC, 0644)) {
        if (_file < 0) Fail("opened");
    }
    OpenFile(const OpenFile&) = delete;
    ~OpenFile() {
        if (_file >= 0) close(_file);
    }
    void Write(std::string_view text) {
        while (!text.empty()) {
            const ssize_t written = write(_file, text.data(), text.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail("written");
            text.remove_prefix(std::size_t(written));
        }
    }
    void Flush() {
        if (fsync(_file) != 0) Fail("written");
    }

private:
    [[noreturn]] void Fail(const char* done) const {
        throw std::runtime_error(_path + " cannot be " + done + ": " + std::strerror(errno));
    }
    const std::string& _path;
    int _file;
};

}    // namespace

namespace Files {

std::optional<std::string> Read(const std::string& path) {
    if (!std::filesystem::is_regular_file(path)) return {};
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

void Write(const std::string& path, std::string_view text) {
    // Another game may be writing the same file.
    const std::string temporary = path + "." + std::to_string(getpid()) + ".new";
    try {
        OpenFile file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(text);
        file.Flush();
    } catch (...) {
        Remove(temporary);
        throw;
    }
    std::filesystem::rename(temporary, path);
}

void Append(const std::string& path, std::string_view text) {
    OpenFile(path, O_WRONLY | O_CREAT | O_APPEND).Write(text);
}

void Remove(const std::string& path) {
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
}

}    // namespace Files
