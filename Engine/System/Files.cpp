/*
 * Reads, replaces, appends to and removes files by way of OpenFile, which closes its descriptor by
 * itself and turns system errors into exceptions. Read answers a failure with nothing, Write and
 * Append let the exception through, and Remove ignores it. Claim works apart from these, with a
 * lock on the folder.
 */
#include "Engine/System/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <thread>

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
            // A signal may interrupt the call before anything is written; that is no failure, so
            // it tries again.
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail("written");
            // The system may take less than it was given: if 4 of 10 bytes were written, the next
            // round offers the other 6.
            text.remove_prefix(std::size_t(written));
        }
    }
    void Flush() {
        if (fsync(_file) != 0) Fail("written");
    }
    std::string Read() {
        std::string text;
        char part[1 << 16];
        for (ssize_t count; (count = read(_file, part, sizeof(part))) != 0;) {
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) Fail("read");
            text.append(part, std::size_t(count));
        }
        return text;
    }

private:
    [[noreturn]] void Fail(const char* done) const {
        throw std::runtime_error(_path + " cannot be " + done + ": " + std::strerror(errno));
    }
    // Only a reference, so the caller's string must outlive this object.
    const std::string& _path;
    int _file;
};

/// Where a link leads to: the player may keep the file elsewhere.
std::string TargetOf(const std::string& path) {
    std::error_code isNew;
    const std::filesystem::path target = std::filesystem::canonical(path, isNew);
    return isNew ? path : target.string();
}

}    // namespace

namespace Files {

std::optional<std::string> Read(const std::string& path) {
    std::error_code unreadable;
    // Opening a pipe could block, and a folder can't be read as text. An empty file passes and
    // gives an empty string, not nothing.
    if (!std::filesystem::is_regular_file(path, unreadable)) return {};
    try {
        return OpenFile(path, O_RDONLY).Read();
    } catch (const std::runtime_error&) {
        return {};    // also if only a part could be read
    }
}

void Write(const std::string& path, std::string_view text) {
    // Renaming onto a link would replace the link itself. Following it first also puts the
    // temporary file beside the real one, on the same file system, as rename requires.
    const std::string target = TargetOf(path);
    // Always the same name: what a killed game leaves there is gone with the next save.
    const std::string temporary = target + ".new";
    try {
        OpenFile file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(text);
        // Must come before the rename, or else the name could already lead to contents that
        // haven't reached the disk.
        file.Flush();
        std::filesystem::rename(temporary, target);
    } catch (...) {
        Remove(temporary);
        throw;
    }
}

void Append(const std::string& path, std::string_view text) {
    OpenFile(path, O_WRONLY | O_CREAT | O_APPEND).Write(text);
}

bool Claim(const std::string& folder) {
    constexpr int Tries = 30;    // another game may just be closing
    constexpr auto Wait = std::chrono::milliseconds(100);
    const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return true;
    for (int tries = 1; flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
        // The 30th failed try gives up, after 29 waits or about 2.9 s.
        if (tries == Tries) return false;
        std::this_thread::sleep_for(Wait);
    }
    // The descriptor stays open on purpose, since closing it would release the lock; the system
    // does so when the process ends. A second claim from the same process meets this lock as well.
    return true;
}

void Remove(const std::string& path) {
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
}

}    // namespace Files
