#pragma once
#include <memory>
#include <string>

#include "Engine/Graphics/Texture.h"

/// Pictures from Content/.
namespace Images {

/// "Icons/Wood.png". Loaded once. One that is missing or damaged is an error in the log, and checked in pink and ink.
std::shared_ptr<const Texture> Load(const std::string& pathWithEnding);
/// Writes a PNG file with 4 channels. Throws std::runtime_error if it fails.
void Save(const Texture& picture, const std::string& filePath);

}    // namespace Images
