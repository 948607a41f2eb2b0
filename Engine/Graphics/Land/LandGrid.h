#pragma once
#include <vector>

#include "Engine/Graphics/Land/LandMap.h"

/// Seen from above.
struct Line {
    Vector2 from, to;

    float Distance(Vector2 place) const;
};

/// Values on a fine grid over an island; between its points they change evenly.
class LandGrid {
public:
    static constexpr float Step = 0.25f, Margin = 16;    // how far it reaches beyond the map

    LandGrid() = default;
    explicit LandGrid(const LandMap& map, float value = 0);

    float At(Vector2 place) const;
    /// Which way it grows; shorter than 1 where it hardly does.
    Vector2 Uphill(Vector2 place) const;
    void Blur(float width);
    /// Where it has this value.
    std::vector<Line> Contour(float value) const;

    /// Calls with each point's place and value.
    template <class Function>
    void Each(Function&& function) {
        for (std::size_t i = 0; i < values.size(); ++i) function(PlaceOf(i), values[i]);
    }
    Vector2 PlaceOf(std::size_t i) const { return corner + Vector2(int(i) % width, int(i) / width) * Step; }
    Vector2 Far() const { return corner + Vector2(width - 1, height - 1) * Step; }

    Vector2 corner{0};
    int width = 0, height = 0;
    std::vector<float> values;
};
