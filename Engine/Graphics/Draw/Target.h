#pragma once
#include "Engine/Graphics/Draw/Gpu.h"

namespace Gpu {

/// What cameras draw on: with smooth edges first, then as a flat picture that shaders can read.
class Target {
public:
    /// The flat picture may be larger; it goes to `image`, or to one of its own. Without samples, whoever flattens it
    /// smooths its edges.
    Target(glm::ivec2 size, glm::ivec2 flatSize, int samples, GLuint image = 0);
    glm::ivec2 Size() const { return _size; }
    glm::ivec2 FlatSize() const { return _flatSize; }

    /// Draws with depth and smooth edges.
    void Begin();
    /// Makes the picture of how far away everything is that was drawn so far. Drawing goes on.
    GLuint CopyDepth();
    /// Nothing more is drawn with depth: phones need not bring it to memory.
    void ForgetDepth();
    /// Makes the flat picture of what was drawn so far; from now on drawing goes there, without depth. Returns the
    /// image that is still to be drawn there, with smoothed edges; 0 if all is done.
    GLuint Flatten();
    bool IsFlat() const { return _isFlat; }
    /// A copy of the flat picture, for effects that read the one and draw the other.
    GLuint Copy();

    Texture Read() const;
    /// To the window.
    void Present() const;

private:
    glm::ivec2 _size, _flatSize;
    int _samples;
    Framebuffer _smooth, _joined, _flat, _distance;
    Renderbuffer _smoothColor, _smoothDepth;
    Gpu::Image _own, _rough, _spare, _depth;
    GLuint _image;
    bool _isFlat = false, _hasSpare = false, _hasDepth = false;
};

}    // namespace Gpu
