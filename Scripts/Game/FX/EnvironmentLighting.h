#pragma once
#include "Engine/Graphics/Environment.h"

/// Ambient light and fog of an island. Whichever was created last is in force.
class EnvironmentLighting : public Component {
public:
    Color AmbientSkyColor{0.5f, 0.5f, 0.5f, 1}, AmbientEquatorColor{0, 0, 0, 0}, AmbientGroundColor{0, 0, 0, 0};
    bool Fog = false;
    Color FogColor{0, 0, 0, 0};
    ::FogMode FogMode{};
    float FogStartDistance = 0, FogEndDistance = 0, FogDensity = 0.01f;

    void ApplyToScene();
    void FetchFromScene();

    FIELDS(Component, AmbientSkyColor, AmbientEquatorColor, AmbientGroundColor, Fog, FogColor, FogMode,
           FogStartDistance, FogEndDistance, FogDensity)

protected:
    void OnCreated() override { ApplyToScene(); }
};
