#pragma once
#include <vector>

#include "Engine/Graphics/Land/LandGrid.h"

/// The cheapest ways from the start to everything that one walks to, round what stands in between.
std::vector<Line> FindLandPaths(const LandMap& map);
