/*
 * Owns the images a picture is drawn into and carries it from one to the next. Begin starts
 * drawing into _smooth, at _size and perhaps with several samples; Flatten then moves on to _flat,
 * at _flatSize. Copy, Read and Present take their pixels from _flat, so they belong after Flatten,
 * while CopyDepth needs the depth of _smooth and must run before ForgetDepth.
 */
#include "Engine/Graphics/Draw/Target.h"

#include <cstring>
#include <utility>

#include "Engine/Graphics/Texture.h"

namespace Gpu {

static void MakeImage(GLuint image, glm::ivec2 size) {
    glBindTexture(GL_TEXTURE_2D, image);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // There are no smaller levels, and the default filter would want them and leave the texture
    // unusable.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    }
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    }
}

static void Blit(GLuint from, glm::ivec2 size, GLuint to, glm::ivec2 toSize, GLbitfield parts = GL_COLOR_BUFFER_BIT) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    // Equal sizes need no blending, and a depth blit allows nothing but GL_NEAREST.
    glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, toSize.x, toSize.y, parts, size == toSize ? GL_NEAREST : GL_LINEAR);
}

Target::Target(glm::ivec2 size, glm::ivec2 flatSize, int samples, GLuint image)
    : _size(size), _flatSize(flatSize), _samples(samples), _image(image ? image : GLuint(_own)) {
    glBindRenderbuffer(GL_RENDERBUFFER, _smoothDepth);
    // With 0 samples this is an ordinary renderbuffer.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, size.x, size.y);
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _smoothDepth);
    if (samples) {
        glBindRenderbuffer(GL_RENDERBUFFER, _smoothColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, size.x, size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _smoothColor);
    }
    // Samples are joined before a picture can grow.
    if (!samples || size != flatSize) {
        // Without samples, _rough is what gets drawn into. With samples and two sizes it takes the
        // joined picture, as OpenGL ES does not join and scale in one blit. With samples and one
        // size it is not needed.
        MakeImage(_rough, size);
        glBindFramebuffer(GL_FRAMEBUFFER, samples ? _joined : _smooth);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _rough, 0);
    }
    // An image from outside gets no storage here, so it must have its own, of flatSize.
    if (!image) MakeImage(_own, flatSize);
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _image, 0);
}

void Target::Begin() {
    _isFlat = false;
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    glViewport(0, 0, _size.x, _size.y);
}

GLuint Target::CopyDepth() {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _distance);
    if (!std::exchange(_hasDepth, true)) {
        glBindTexture(GL_TEXTURE_2D, _depth);
        // The same format as _smoothDepth, without which the depth could not be blitted.
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH24_STENCIL8, _size.x, _size.y);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
            glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
        }
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, _depth, 0);
    }
    Blit(_smooth, _size, _distance, _size, GL_DEPTH_BUFFER_BIT);
    // The blit left _distance bound for drawing, and the frame goes on in _smooth.
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth);
    return _depth;
}

void Target::ForgetDepth() {
    const GLenum depth = GL_DEPTH_STENCIL_ATTACHMENT;
    // Acts on whatever framebuffer is bound, so _smooth must still be the one.
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth);
}

GLuint Target::Flatten() {
    // Further calls do nothing until Begin starts a new picture.
    if (std::exchange(_isFlat, true)) return 0;
    if (_samples && _size == _flatSize) Blit(_smooth, _size, _flat, _size);
    if (_samples && _size != _flatSize) {
        Blit(_smooth, _size, _joined, _size);
        Blit(_joined, _size, _flat, _flatSize);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glViewport(0, 0, _flatSize.x, _flatSize.y);
    // 0 means the picture is already in _flat. Otherwise nothing was copied, and the caller has to
    // draw the returned image there.
    return _samples ? 0 : GLuint(_rough);
}

GLuint Target::Copy() {
    if (!std::exchange(_hasSpare, true)) MakeImage(_spare, _flatSize);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _flat);
    glBindTexture(GL_TEXTURE_2D, _spare);
    // A picture cannot be read while it is drawn into, so this copy can be the source. Only the
    // read binding changes; drawing stays where it was.
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, _flatSize.x, _flatSize.y);
    return _spare;
}

Texture Target::Read() const {
    Texture picture{.width = _flatSize.x, .height = _flatSize.y};
    const std::size_t row = std::size_t(picture.width) * 4, rows = std::size_t(picture.height);
    std::vector<std::uint8_t> pixels(row * rows);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _flat);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    picture.pixels.resize(pixels.size());
    // OpenGL starts with the bottom row, so the rows are turned round: of three, row 0 comes from
    // row 2.
    for (std::size_t y = 0; y < rows; ++y) std::memcpy(&picture.pixels[y * row], &pixels[(rows - 1 - y) * row], row);
    return picture;
}

// Framebuffer 0 is the window's, and it stays bound for drawing.
void Target::Present() const { Blit(_flat, _flatSize, 0, _flatSize); }

}    // namespace Gpu
