#pragma once
#include "Engine/Scene/Component.h"

/// Keeps the sky around whatever the camera looks at, and turns it with the camera.
class SkyboxTracker : public Component {
    FIELDS(Component)

protected:
    void LateTick() override;
};
