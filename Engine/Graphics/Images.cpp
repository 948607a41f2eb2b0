/*
 * Loads pictures by path and keeps them for each world, and writes pictures as PNG. Load reads
 * only a picture's size and leaves a `read` function in the Texture, which decodes the pixels when
 * called. Failures at either step are logged and answered with a chequered picture, so callers of
 * Load get a picture even for a bad file.
 */
#include "Engine/Graphics/Images.h"

#include <map>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Files.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace {

PerWorld<std::map<std::string, std::shared_ptr<const Texture>>> images;

constexpr int StandInSize = 8;

std::vector<std::uint8_t> StandIn(int width, int height) {
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < width * height; ++i) {
        // Halves each side and colours by the sum of the halves. At 8 by 8, pixel 4 gives 1 + 0,
        // which is pink; pixel 36 gives 1 + 1, which is dark.
        const bool isPink = (i % width * 2 / width + i / width * 2 / height) % 2;
        pixels.insert(pixels.end(), {std::uint8_t(isPink ? 255 : 46), std::uint8_t(isPink ? 60 : 42),
                                     std::uint8_t(isPink ? 200 : 63), 255});
    }
    return pixels;
}

void Complain(const std::string& path, const std::string& why) {
    Log::Error("The image " + path + " cannot be shown: " + why);
}

std::vector<std::uint8_t> Decode(const std::string& path, const std::string& file, int width, int height) {
    int foundWidth = 0, foundHeight = 0;
    stbi_uc* pixels = stbi_load(file.c_str(), &foundWidth, &foundHeight, nullptr, 4);
    if (!pixels || foundWidth != width || foundHeight != height) {
        Complain(path, pixels ? "the file has changed" : stbi_failure_reason());
        stbi_image_free(pixels);
        return StandIn(width, height);
    }
    std::vector<std::uint8_t> copy(pixels, pixels + std::size_t(width) * std::size_t(height) * 4);
    stbi_image_free(pixels);
    return copy;
}

/// Knows its size at once. A game has hundreds of pictures, and shows few of them at a time.
Texture Open(const std::string& path) {
    const std::string file = Content::FilePath(path);
    Texture texture;
    if (!stbi_info(file.c_str(), &texture.width, &texture.height, nullptr)) {
        throw std::runtime_error(stbi_failure_reason());
    }
    // Captures copies, because the function outlives this call.
    texture.read = [=, width = texture.width, height = texture.height] { return Decode(path, file, width, height); };
    return texture;
}

}    // namespace

std::shared_ptr<const Texture> Images::Load(const std::string& path) {
    // A reference into the map: both branches below fill the entry, so a failed picture is
    // remembered too and not opened again.
    std::shared_ptr<const Texture>& image = (*images)[path];
    if (image) return image;
    try {
        image = std::make_shared<Texture>(Open(path));
    } catch (const std::exception& error) {
        Complain(path, error.what());
        image = std::make_shared<Texture>(Texture{
            .width = StandInSize, .height = StandInSize, .pixels = StandIn(StandInSize, StandInSize), .repeats = true});
    }
    return image;
}

void Images::Save(const Texture& picture, const std::string& filePath) {
    std::string file;
    // Captures nothing, so that it converts to the plain function pointer stb wants; `file`
    // travels as the first argument.
    const auto append = [](void* to, void* data, int size) {
        static_cast<std::string*>(to)->append(static_cast<const char*>(data), std::size_t(size));
    };
    // Takes `pixels` as they are and does not call `read`, so they must be filled: 4 bytes each,
    // rows without gaps.
    stbi_write_png_to_func(append, &file, picture.width, picture.height, 4, picture.pixels.data(), picture.width * 4);
    Files::Write(filePath, file);
}
