#pragma once
#include "Engine/Graphics/Material.h"
#include "Engine/Scene/Component.h"

enum class FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 };
ENUM(FogMode, Linear, Exponential, ExponentialSquared)

/// Light and air of the whole scene. Whoever wrote last is in force.
struct Environment {
    Color ambientSky, ambientEquator, ambientGround;
    bool hasFog = true;
    Color fogColor;
    FogMode fogMode = FogMode::Linear;
    float fogStart = 50, fogEnd = 120, fogDensity = 0.01f;
    Ref<Material> skybox;    // empty: the sky is made of the colours above

    Color sunColor;
    Vector3 sunDirection;    // towards the sun, of length 1
    Color shallowSea, deepSea;

    float bend = 0;                // how far the world falls away: height = -bend * distance²
    Ref<SceneObject> bendPivot;    // distances count from here

    Environment();
    static Environment& Now();
    /// Where a point appears once the world has been bent.
    Vector3 Bent(Vector3 point) const;
    Bounds Bent(const Bounds& box) const;
};

/// Sets the sun and what it makes of the sea, when created.
class Daylight : public Component {
public:
    /// As usual.
    Daylight();

    FIELDS(Component, sun, direction, shallowSea, deepSea)

protected:
    void OnCreated() override;

private:
    Color sun;
    Vector3 direction;
    Color shallowSea, deepSea;
};

/// Lets the world fall away towards the horizon, while active.
class WorldBend : public Component {
public:
    void SetPivot(Ref<SceneObject> newPivot);

    FIELDS(Component, strength, pivot)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    float strength = 0.0035f;
    Ref<SceneObject> pivot;    // its own object unless set
};
