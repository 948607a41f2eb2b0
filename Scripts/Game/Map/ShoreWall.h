#pragma once
#include "Engine/Scene/Component.h"

class Land;

/// Keeps people on their island: those who cannot swim, or swimmers too, as its layer says. It stands along the shore,
/// and is open where bridges are built.
class ShoreWall : public Component {
    FIELDS(Component, _land, _northEnd)

protected:
    void OnCreated() override;

private:
    Ref<Land> _land;
    float _northEnd = Math::Infinity;    // only south of this z
};
