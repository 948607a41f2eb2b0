/*
 * Keeps the active cameras of each world in a list sorted by order, and turns their fields into a
 * layer mask, matrices and, if asked for, a texture to draw into. The matrices are left-handed
 * with clip depth from -1 to 1; ScreenRay and Frustum rely on that range and must change with it.
 * ToScreen bends a point before it projects it, while ScreenRay works in the unbent space of the
 * matrices.
 */
#include "Engine/Graphics/Camera.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/Scene/Layers.h"
#include "Engine/System/Screen.h"

COMPONENT(Camera)

namespace {
PerWorld<std::vector<Camera*>> shown;    // in the order of drawing
}

const std::vector<Camera*>& Camera::Shown() { return *shown; }

Ref<Camera> Camera::Main() {
    for (Camera* camera : *shown) {
        if (camera->isMain) return camera;
    }
    return {};
}

void Camera::OnFieldsSet() {
    const auto isLeftOut = [](const std::string& layer) { return layer.starts_with('!'); };
    // With nothing but "!" names, or no names at all, start from every bit and take away;
    // otherwise start from none and add. In a mixed list the later entry wins: "UI", "!UI" ends
    // without UI.
    _mask = std::all_of(layers.begin(), layers.end(), isLeftOut) ? ~0u : 0;
    for (const std::string& layer : layers) {
        if (isLeftOut(layer)) {
            _mask &= ~Layers::Mask({std::string_view(layer).substr(1)});
        } else {
            _mask |= Layers::Mask({layer});
        }
    }
    if (texture[0] > 0 && texture[1] > 0) {
        _target = std::make_shared<Texture>(Texture{.width = texture[0], .height = texture[1]});
    }
}

// Among equals the newcomer goes last, so it draws over them. The search needs a sorted list:
// order must not change while the camera is in it.
void Camera::OnActivated() { shown->insert(std::ranges::upper_bound(*shown, order, {}, &Camera::order), this); }
void Camera::OnDeactivated() { std::erase(*shown, this); }

float Camera::Aspect() const {
    const Vector2 pixels = _target ? Vector2(_target->width, _target->height) : Screen::Size();
    return pixels.x / pixels.y;
}

Matrix4 Camera::ToView() const {
    const SceneObject& object = sceneObject();
    const Vector3 eye = object.Position();
    return glm::lookAtLH(eye, eye + object.Forward(), object.Rotation() * Math::Up);
}

Matrix4 Camera::Projection() const {
    if (size > 0) {
        const float width = size * Aspect();
        return glm::orthoLH_NO(-width, width, -size, size, nearest, farthest);
    }
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), Aspect(), nearest, farthest);
}

Vector3 Camera::ToScreen(Vector3 worldPoint) const {
    const Vector4 inView = ToView() * Vector4(Environment::Now().Bent(worldPoint), 1);
    const Vector4 projected = Projection() * inView;
    // The absolute value keeps points behind the camera on their own side: x = 1, w = -2 gives
    // 0.75, not 0.25.
    const Vector2 part = Vector2(projected) / std::max(std::abs(projected.w), 1e-6f) * 0.5f + 0.5f;
    return {part * Screen::Size(), inView.z};
}

Ray Camera::ScreenRay(Vector2 pixels) const {
    const Vector2 place = pixels / Screen::Size() * 2.0f - 1.0f;
    const Matrix4 toWorld = glm::inverse(Projection() * ToView());
    const auto at = [&](float depth) {
        const Vector4 point = toWorld * Vector4(place, depth, 1);
        return Vector3(point) / point.w;
    };
    // The ray starts on the nearest plane, not at the eye, so it also fits views without
    // perspective.
    const Vector3 start = at(-1);
    return {start, glm::normalize(at(1) - start)};
}

Frustum::Frustum(const Matrix4& toClip) {
    // GLM stores columns, so the transposed matrix gives access to rows. Inside means -w <= x <=
    // w, hence the last row plus or minus each other one.
    const Matrix4 rows = glm::transpose(toClip);
    for (int axis = 0; axis < 3; ++axis) {
        _sides[std::size_t(axis) * 2] = rows[3] + rows[axis];
        _sides[std::size_t(axis) * 2 + 1] = rows[3] - rows[axis];
    }
}

bool Frustum::Sees(const Bounds& box) const {
    const Vector4 center(box.Center(), 1);
    const Vector3 half = box.Size() * 0.5f;
    return std::ranges::none_of(_sides, [&](const Vector4& side) {
        // The second term is how far the box reaches towards the inside. Only the sign counts, so
        // the planes need no normalizing.
        return glm::dot(side, center) + glm::dot(glm::abs(Vector3(side)), half) < 0;
    });
}
