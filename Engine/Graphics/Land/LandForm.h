#pragma once
#include "Engine/Graphics/Land/LandGrid.h"

/// The lie of the land, worked out from a map: where the shore, the beaches and the paths run, and how high the ground
/// is. Places are x and z.
class LandForm {
public:
    LandForm() = default;
    explicit LandForm(const LandMap& map);

    /// One height at which ground lies; higher ones stand on those below.
    struct Level {
        float height = 0;
        LandGrid shore;    // distance to its brim, inside positive
    };
    std::vector<Level> levels;
    LandGrid beach, bare;    // as in LandVertex
    LandGrid trodden;        // distance to the paths, where sands hide them

    float Shore(Vector2 place) const { return levels[0].shore.At(place); }
    float Height(Vector2 place) const;
    /// Of one level, whatever lies on or under it.
    float Height(const Level& level, Vector2 place) const;

private:
    void MakeLevel(const LandMap& map, float height);
    void MakeBeaches(const LandMap& map);
    void MakePaths(const LandMap& map);
};
