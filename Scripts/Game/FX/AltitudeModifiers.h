#pragma once
#include "Engine/Scene/Component.h"

/// Lets a part of this object rise or sink where the ground asks for it.
class AltitudeModifiable : public Component {
public:
    /// From where the part was authored; they don't add up.
    void AddOffset(float value);
    void RemoveOffset();

    FIELDS(Component, _target)

protected:
    void OnCreated() override;

private:
    Ref<SceneObject> _target;

    float _startY = 0;
};

/// Raises what is in its zone, or lowers it: bodies in high grass, say.
class AltitudeModifierArea : public Component {
    FIELDS(Component, _altitudeModifier)

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;

private:
    float _altitudeModifier = 0;
};
