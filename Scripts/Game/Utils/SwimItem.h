#pragma once
#include "Scripts/Game/Map/SwimWater.h"

/// Lets an item splash and stay where it fell into the water. Sits beside the item's own collider.
class SwimItem : public Component, public ISwimObject {
public:
    void RegisterWater(SwimWater& water) override;
    void UnregisterWater(SwimWater&) override {}

    FIELDS(Component)
};
