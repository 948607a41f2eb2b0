#pragma once
#include "Engine/Scene/Component.h"

class Camera;

/// Turns its object to the main camera, while enabled.
class Billboard : public Component {
public:
    enum class ModeType {
        Default,
        Vertical,    // about the vertical axis only
        Static       // keeps facing where it did at first, however its parents turn
    };

    FIELDS(Component, _mode)

protected:
    void LateTick() override;

private:
    ModeType _mode = ModeType::Default;

    Ref<Camera> _camera;
    Vector3 _initialForward{0};
};
ENUM(Billboard::ModeType, Default, Vertical, Static)
