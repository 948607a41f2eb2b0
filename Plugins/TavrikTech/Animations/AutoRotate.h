#pragma once
#include "Engine/Scene/Component.h"

/// Turns its object about its own axes.
class AutoRotate : public Component {
public:
    Vector3 RotationSpeed{0};    // degrees a second

    FIELDS(Component, RotationSpeed)

protected:
    void Tick() override;
};
