#include "Engine/Graphics/Draw/Target.h"

#include <cstring>
#include <utility>

#include "Engine/Graphics/Texture.h"

namespace Gpu {

Target::Target(int width, int height, int samples, GLuint image)
    : _width(width), _height(height), _samples(samples), _image(image ? image : GLuint(_own)) {
    if (samples) {
        glBindRenderbuffer(GL_RENDERBUFFER, _smoothColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    } else {
        MakeImage(_rough);
    }
    glBindRenderbuffer(GL_RENDERBUFFER, _smoothDepth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    if (samples) glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _smoothColor);
    if (!samples) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _rough, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _smoothDepth);
    if (!image) MakeImage(_own);
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _image, 0);
}

void Target::MakeImage(GLuint image) {
    glBindTexture(GL_TEXTURE_2D, image);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
}

void Target::Begin() {
    _isFlat = false;
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    glViewport(0, 0, _width, _height);
}

GLuint Target::CopyDepth() {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _distance);
    if (!std::exchange(_hasDepth, true)) {
        glBindTexture(GL_TEXTURE_2D, _depth);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, _width, _height);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _depth, 0);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _smooth);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    return _depth;
}

GLuint Target::Flatten() {
    if (std::exchange(_isFlat, true)) return 0;
    if (!_samples) {
        glBindFramebuffer(GL_FRAMEBUFFER, _flat);
        return _rough;
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _smooth);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _flat);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    return 0;
}

GLuint Target::Copy() {
    if (!std::exchange(_hasSpare, true)) MakeImage(_spare);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _flat);
    glBindTexture(GL_TEXTURE_2D, _spare);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, _width, _height);
    return _spare;
}

Texture Target::Read() const {
    Texture picture{.width = _width, .height = _height};
    const std::size_t row = std::size_t(_width) * 4;
    std::vector<std::uint8_t> pixels(row * std::size_t(_height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _flat);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    picture.pixels.resize(pixels.size());
    for (std::size_t y = 0; y < std::size_t(_height); ++y) {
        std::memcpy(&picture.pixels[y * row], &pixels[(std::size_t(_height) - 1 - y) * row], row);
    }
    return picture;
}

void Target::Present(int width, int height) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _flat);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

}    // namespace Gpu
