#pragma once
#include "Engine/Graphics/Camera.h"

enum class DepthTextureMode { None, Depth };
ENUM(DepthTextureMode, None, Depth)

/// Lets the camera beside it tell shaders how far away everything is.
class CameraDepth : public Component {
public:
    DepthTextureMode Mode() const;
    void SetMode(DepthTextureMode mode);

    FIELDS(Component, _depthTextureMode)

protected:
    void OnCreated() override { SetMode(_depthTextureMode); }

private:
    DepthTextureMode _depthTextureMode = DepthTextureMode::None;
};
