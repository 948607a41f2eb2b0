#pragma once
#include "Engine/Scene/Component.h"

class Land;

/// Keeps those who cannot swim on their island. It stands along the shore, and is open where bridges are built.
class ShoreWall : public Component {
    FIELDS(Component, _land, _northEnd)

protected:
    void OnCreated() override;

private:
    Ref<Land> _land;
    float _northEnd = Math::Infinity;    // only south of this z
};
