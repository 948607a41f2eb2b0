#pragma once
#include "Engine/Scene/Component.h"

class Material;

/// Repaints the finished picture of the camera beside it through a material, whose shader reads it as "_MainTex".
class ScreenEffect : public Component {
public:
    /// Called for each picture, to bring the values up to date. Null leaves it as it is.
    virtual const Material* Prepare() = 0;

    FIELDS(Component)
};
