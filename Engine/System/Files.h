#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Whole files, read and written at once.
namespace Files {

/// Nothing if there is no such file or it cannot be read.
std::optional<std::string> Read(const std::string& path);
/// Through a temporary file that takes the old one's place when all of it is on the disk: whatever happens, one of the
/// two is there whole. Throws std::runtime_error if it fails.
void Write(const std::string& path, std::string_view text);
void Append(const std::string& path, std::string_view text);
void Remove(const std::string& path);
/// Keeps a folder for this process until it ends, in whatever way. False if another one has it.
bool Claim(const std::string& folder);

}    // namespace Files
