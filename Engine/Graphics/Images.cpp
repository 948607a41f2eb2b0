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

Texture StandIn() {
    Texture texture{.width = 8, .height = 8, .repeats = true};
    for (int i = 0; i < 64; ++i) {
        const bool isPink = (i / 4 + i / 32) % 2;
        texture.pixels.insert(texture.pixels.end(), {std::uint8_t(isPink ? 255 : 46), std::uint8_t(isPink ? 60 : 42),
                                                     std::uint8_t(isPink ? 200 : 63), 255});
    }
    return texture;
}

Texture Decode(const std::string& path) {
    const auto file = Files::Read(Content::FilePath(path));
    if (!file) throw std::runtime_error("there is no such file");
    Texture texture;
    const auto* bytes = reinterpret_cast<const stbi_uc*>(file->data());
    stbi_uc* pixels = stbi_load_from_memory(bytes, int(file->size()), &texture.width, &texture.height, nullptr, 4);
    if (!pixels) throw std::runtime_error(stbi_failure_reason());
    texture.pixels.assign(pixels, pixels + std::size_t(texture.width) * std::size_t(texture.height) * 4);
    stbi_image_free(pixels);
    return texture;
}

}    // namespace

std::shared_ptr<const Texture> Images::Load(const std::string& path) {
    std::shared_ptr<const Texture>& image = (*images)[path];
    if (image) return image;
    try {
        image = std::make_shared<Texture>(Decode(path));
    } catch (const std::exception& error) {
        Log::Error("The image " + path + " cannot be shown: " + error.what());
        image = std::make_shared<Texture>(StandIn());
    }
    return image;
}

void Images::Save(const Texture& picture, const std::string& filePath) {
    std::string file;
    const auto append = [](void* to, void* data, int size) {
        static_cast<std::string*>(to)->append(static_cast<const char*>(data), std::size_t(size));
    };
    stbi_write_png_to_func(append, &file, picture.width, picture.height, 4, picture.pixels.data(), picture.width * 4);
    Files::Write(filePath, file);
}
