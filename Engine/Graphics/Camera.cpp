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
    const Vector3 start = at(-1);
    return {start, glm::normalize(at(1) - start)};
}

bool Frustum::Sees(const Bounds& box) const {
    // Asked for everything there is, in each frame: corners share most of what has to be multiplied.
    const Vector4 x[] = {_toClip[0] * box.min.x, _toClip[0] * box.max.x};
    const Vector4 y[] = {_toClip[1] * box.min.y, _toClip[1] * box.max.y};
    const Vector4 z[] = {_toClip[2] * box.min.z + _toClip[3], _toClip[2] * box.max.z + _toClip[3]};
    int outside[6] = {};
    for (int corner = 0; corner < 8; ++corner) {
        const Vector4 p = x[corner & 1] + y[corner >> 1 & 1] + z[corner >> 2];
        for (int axis = 0; axis < 3; ++axis) {
            outside[axis * 2] += p[axis] < -p.w;
            outside[axis * 2 + 1] += p[axis] > p.w;
        }
    }
    return std::none_of(std::begin(outside), std::end(outside), [](int count) { return count == 8; });
}
