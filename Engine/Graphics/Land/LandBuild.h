#pragma once
#include "Engine/Graphics/Land/LandForm.h"
#include "Engine/Graphics/Land/LandShape.h"

/// A thing that keeps others away, seen from above.
struct LandRock {
    Vector2 place;
    float radius;
};

constexpr float LandBrim = 0.45f;    // from here outwards the ground bends down

/// The ground of one level, with the slopes around it.
Surface<LandVertex> BuildGround(const LandForm& form, std::size_t level);

/// A net that knows how far the shore is; none under the ground.
Surface<WaterVertex> BuildWater(const LandForm& form, const std::vector<LandRock>& rocks);

/// Rings of ever larger squares around the near water.
Surface<WaterVertex> BuildFarWater(const LandGrid& grid);

/// All of it, and what grows there.
LandShape BuildLand(const LandMap& map, const LandForm& form);
