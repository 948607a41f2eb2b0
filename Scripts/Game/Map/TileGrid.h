#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class SceneObject;
class UnlockableTileInteractable;
struct LevelProfile;

/// An island's land tiles in their grid. Its first and its last cell are at Min() and Max().
class TileGrid {
public:
    using Tile = Ref<UnlockableTileInteractable>;

    /// Moves each tile of the island to the middle of its cell.
    void Gather(const SceneObject& island);
    /// Gives each tile its place in the record. One that was written for another grid is rewritten for this one.
    void LoadProfile(const std::shared_ptr<LevelProfile>& profile);
    /// Shows anew what each tile costs.
    void Refresh();

    const std::vector<Tile>& All() const { return _tiles; }
    glm::ivec2 Min() const { return _min; }
    glm::ivec2 Max() const { return _max; }
    glm::ivec2 Size() const { return _max - _min + 1; }
    /// Empty where there is none.
    Tile At(glm::ivec2 coordinates) const;
    Tile At(Vector3 position) const;

private:
    std::vector<std::int32_t> CostsLeft(const LevelProfile& saved) const;

    std::vector<Tile> _tiles;
    glm::ivec2 _min{0}, _max{0};
    std::vector<Tile> _cells;    // row by row, as the record's costs
};
