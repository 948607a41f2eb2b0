/*
 * Copies ambient colours and fog between the component's fields and the global Environment:
 * outwards at creation, inwards through FetchFromScene. Both lists of assignments must name the
 * same settings, or one that is fetched would not come back when applied.
 */
#include "Scripts/Game/FX/EnvironmentLighting.h"

COMPONENT(EnvironmentLighting)

void EnvironmentLighting::ApplyToScene() {
    Environment& now = Environment::Now();
    // No field holds a skybox, so it is emptied here.
    now.skybox = {};
    now.ambientSky = AmbientSkyColor;
    now.ambientEquator = AmbientEquatorColor;
    now.ambientGround = AmbientGroundColor;
    now.hasFog = Fog;
    now.fogColor = FogColor;
    now.fogMode = FogMode;
    now.fogStart = FogStartDistance;
    now.fogEnd = FogEndDistance;
    now.fogDensity = FogDensity;
}

void EnvironmentLighting::FetchFromScene() {
    Environment& now = Environment::Now();
    now.skybox = {};
    AmbientSkyColor = now.ambientSky;
    AmbientEquatorColor = now.ambientEquator;
    AmbientGroundColor = now.ambientGround;
    Fog = now.hasFog;
    FogColor = now.fogColor;
    FogMode = now.fogMode;
    FogStartDistance = now.fogStart;
    FogEndDistance = now.fogEnd;
    FogDensity = now.fogDensity;
}
