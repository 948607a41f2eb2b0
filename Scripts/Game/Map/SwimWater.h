#pragma once
#include "Engine/Scene/Component.h"

class SwimWater;

/// Reacts to water that its own collider touches.
class ISwimObject {
public:
    virtual void RegisterWater(SwimWater& water) = 0;
    virtual void UnregisterWater(SwimWater& water) = 0;

protected:
    ~ISwimObject() = default;
};

/// Water to fall into: the box beside it, whose upper side is the surface. An island has one.
class SwimWater : public Component {
public:
    float SurfaceY() const;
    /// On the surface, above or below this object.
    void Splash(const SceneObject& swimmer);

    FIELDS(Component)

protected:
    void OnCreated() override;
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;
};
