/*
 * Fits the sun's orthographic view to the ground before a camera and holds the depth image drawn
 * with it. SunView follows the corners of the camera's picture down to height 0 and boxes the
 * points they reach, seen along the sunlight. ShadowMap keeps its texture bound to ShadowUnit,
 * where programs look for it; SetSize must precede Begin, which clears the map.
 */
#include "Engine/Graphics/Draw/Shadows.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <utility>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Draw/Programs.h"
#include "Engine/Graphics/Environment.h"

namespace {
constexpr float Softness = 0.045f;    // units, but never so few that texels show
constexpr float SoftTexels = 1.8f;
constexpr float Reach = 70;    // how far from a camera near the ground there are shadows
}    // namespace

SunView::SunView(const Camera& camera, int texels) {
    const Matrix4 fromClip = glm::inverse(camera.Projection() * camera.ToView());
    const Vector3 eye = camera.sceneObject().Position(), toSun = Environment::Now().sunDirection;
    // Grows with height: 70 up to an eye height of 35, but 100 at 50.
    const float reach = std::max(Reach, 2 * eye.y);
    const Vector3 ahead = Math::Flat(camera.sceneObject().Forward());
    // A camera that looks straight down has no flat direction, and a zero vector cannot serve as
    // up.
    toView = glm::lookAtLH(eye, eye - toSun, glm::length(ahead) > 0.01f ? ahead : Math::Forward);

    Bounds seen;
    for (const Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)}) {
        const Vector4 far = fromClip * Vector4(corner, 1, 1);
        const Vector3 away = glm::normalize(Vector3(far) / far.w - eye);
        // A ray from height 20 that falls by 0.5 per unit lands after 40; one that does not fall
        // goes the full reach.
        const float toGround = away.y < 0 ? eye.y / -away.y : reach;
        seen.Include(Vector3(toView * Vector4(eye + away * std::clamp(toGround, 0.0f, reach), 1)));
    }
    // Steps of whole texels and a size that hardly changes keep edges still while the camera moves.
    constexpr float Margin = 1.5f, Depth = 80;
    size = glm::ceil(Vector2(seen.Size()) + 2 * Margin);
    const Vector2 texel = size / float(texels);
    // The view moves with the eye, so texels are counted from the world's origin: with texels of
    // 0.05, a center at 3.12 from it goes to 3.10.
    const Vector2 origin = Vector2(toView * Vector4(0, 0, 0, 1));
    const Vector2 center = glm::round((Vector2(seen.Center()) - origin) / texel) * texel + origin;
    // 40 more units at both ends take in casters that stand outside the seen ground but throw
    // shadows on it.
    projection = glm::orthoLH_NO(center.x - size.x / 2, center.x + size.x / 2, center.y - size.y / 2,
                                 center.y + size.y / 2, seen.min.z - Depth / 2, seen.max.z + Depth / 2);
}

// For a size of 45 the first is 0.001; with 1024 texels the second, about 0.0018, wins.
Vector2 SunView::Blur(int texels) const { return glm::max(Softness / size, Vector2(SoftTexels / float(texels))); }

ShadowMap::ShadowMap() {
    // Gives the image its single texel before it is attached.
    SetSize(0);
    glBindFramebuffer(GL_FRAMEBUFFER, _target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _image, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
}

void ShadowMap::SetSize(int texels) {
    const int size = std::max(texels, 1);    // a single lit texel
    if (size == std::exchange(_size, size)) return;
    glActiveTexture(GL_TEXTURE0 + Gpu::ShadowUnit);
    glBindTexture(GL_TEXTURE_2D, _image);
    // All bits set is the farthest depth, so nothing lies behind it.
    const std::vector<GLuint> lit(std::size_t(size) * std::size_t(size), ~0u);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 lit.data());
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    }
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    // Later binds on the active unit would otherwise replace the map.
    glActiveTexture(GL_TEXTURE0 + Gpu::PictureUnit);
}

void ShadowMap::Begin() const {
    glBindFramebuffer(GL_FRAMEBUFFER, _target);
    glViewport(0, 0, _size, _size);
    glEnable(GL_DEPTH_TEST);
    // A clear leaves depth alone while writing it is switched off.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}
