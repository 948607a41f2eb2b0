#pragma once
#include "Engine/Navigation/GroundLayers.h"

/// The floors of each tile, row by row, from the tile with the number `first` on. They are kept on disk: a tile is
/// measured again only when something near it has changed.
std::vector<std::vector<GroundLayer>> MeasureGround(const NavigationAgent& agent,
                                                    std::span<const NavigationSource> sources,
                                                    std::span<const Bounds> sourceBounds, const Bounds& box,
                                                    Vector2 first, int columns, int rows);
