#pragma once
#include "Engine/Core/Math.h"
#include "Engine/Graphics/Draw/Gpu.h"

class Camera;

/// How the sun looks down at what a camera sees of the ground, and no further.
struct SunView {
    Matrix4 toView{1}, projection{1};
    Vector2 size{1};    // in units

    SunView(const Camera& camera, int texels);
    Matrix4 ToClip() const { return projection * toView; }
    /// How wide the soft edge of a shadow is, as a part of the map.
    Vector2 Blur(int texels) const;
};

/// How far the sun sees, in every direction.
class ShadowMap {
public:
    ShadowMap();
    /// A side of it; 0 is a map without any shadow.
    void SetSize(int texels);
    int Size() const { return _size; }
    /// Draws there.
    void Begin() const;

private:
    int _size = 0;
    Gpu::Image _image;
    Gpu::Framebuffer _target;
};
