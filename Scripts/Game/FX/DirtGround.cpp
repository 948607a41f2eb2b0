/*
 * Places the border sprite once, at creation, from the ground's size and the camera's yaw.
 */
#include "Scripts/Game/FX/DirtGround.h"

#include "Plugins/TavrikTech/Camera/TargetCamera.h"

COMPONENT(DirtGround, {.needs = {&SpriteRenderer::Class()}})

void DirtGround::UpdateBorder() {
    constexpr float Shift = 0.25f, Narrowing = 0.05f, Lift = 0.01f;
    const float yaw = glm::radians(TargetCamera::Instance().Yaw());
    _borderSpriteRenderer->SetSize(Get<SpriteRenderer>()->Size() - Narrowing);
    // Yaw 0 gives (0, 0.25, 0.01), 90 degrees gives (0.25, 0, 0.01).
    _borderSpriteRenderer->sceneObject().SetLocalPosition({Shift * std::sin(yaw), Shift * std::cos(yaw), Lift});
}
