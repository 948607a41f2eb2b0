/*
 * Keeps an island's tiles twice: as a plain list, and as a full rectangle of cells in which a
 * place is found by its index. Gather has to come first, since it sets the bounds that the other
 * lookups count from. LoadProfile then ties each filled cell to its cost in the record, after
 * rewriting a record whose grid differs.
 */
#include "Scripts/Game/Map/TileGrid.h"

#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Map/GameLevel.h"

void TileGrid::Gather(const SceneObject& island) {
    for (UnlockableTileInteractable* tile : island.AllInChildren<UnlockableTileInteractable>()) {
        tile->SnapToGrid();
        const glm::ivec2 place = tile->Coordinates();
        // The first tile sets both bounds; starting from zero would stretch the grid to the
        // origin. The tile joins the list only afterwards, as the empty list marks the first one.
        _min = _tiles.empty() ? place : glm::min(_min, place);
        _max = _tiles.empty() ? place : glm::max(_max, place);
        _tiles.emplace_back(*tile);
    }
    if (_tiles.empty()) return;
    _cells.resize(std::size_t(Size().x * Size().y));
    for (const Tile& tile : _tiles) {
        const glm::ivec2 cell = tile->Coordinates() - _min;
        // With the minimum at (-2, 3) and a width of 4, the tile (0, 4) is in cell (2, 1), so its
        // index is 2 + 1 * 4 = 6.
        Tile& place = _cells[std::size_t(cell.x + cell.y * Size().x)];
        if (place) {
            // The earlier tile keeps the cell. The later one stays in the list, but At does not
            // find it and LoadProfile gives it no cost.
            Log::Warning("Overlaping tiles at (" + std::to_string(cell.x) + ", " + std::to_string(cell.y) + ")");
        } else {
            place = tile;
        }
    }
}

TileGrid::Tile TileGrid::At(glm::ivec2 coordinates) const {
    const glm::ivec2 cell = coordinates - _min, size = Size();
    // Without tiles the size still comes out as 1 by 1, so the range test alone would let the
    // origin through.
    if (_cells.empty() || cell.x < 0 || cell.y < 0 || cell.x >= size.x || cell.y >= size.y) return {};
    return _cells[std::size_t(cell.x + cell.y * size.x)];
}

TileGrid::Tile TileGrid::At(Vector3 position) const { return At(UnlockableTileInteractable::CoordinatesAt(position)); }

void TileGrid::LoadProfile(const std::shared_ptr<LevelProfile>& profile) {
    if (_tiles.empty()) return;
    const bool fits = profile->CoordinateMin == _min && profile->CoordinateSize == Size() &&
                      profile->RequiredGoldLefts.size() == _cells.size();
    if (!fits) {
        // A size of zero is a record without a grid so far, which is no error.
        if (profile->CoordinateSize != glm::ivec2(0)) Log::Error("Inconsistent map data save, fixing it.");
        // Must come before the two lines below, because it reads the record's old minimum and
        // size.
        profile->RequiredGoldLefts = CostsLeft(*profile);
        profile->CoordinateMin = _min;
        profile->CoordinateSize = Size();
    }
    // The tiles get pointers into the vector of costs, so it must not be resized or replaced while
    // they use them.
    for (std::size_t i = 0; i < _cells.size(); ++i) {
        // The tile keeps hold of the record in which its cost stands.
        if (_cells[i]) _cells[i]->LoadProfile({profile, &profile->RequiredGoldLefts[i]});
    }
    Refresh();
}

void TileGrid::Refresh() {
    for (const Tile& tile : _tiles) tile->UpdateUI(true);
}

/// For each cell of this grid: what it still cost in a record of another one, or else its full price.
std::vector<std::int32_t> TileGrid::CostsLeft(const LevelProfile& saved) const {
    std::vector<std::int32_t> costs;
    for (int z = _min.y; z <= _max.y; ++z) {
        for (int x = _min.x; x <= _max.x; ++x) {
            // In 64 bits, since differences and products of saved values could overflow an int.
            const std::int64_t column = std::int64_t(x) - saved.CoordinateMin.x;
            const std::int64_t row = std::int64_t(z) - saved.CoordinateMin.y;
            const std::int64_t index = column + row * saved.CoordinateSize.x;
            const Tile tile = At(glm::ivec2(x, z));
            // The index alone is not enough. In a saved grid 3 wide from (0, 0), x = 3 and z = 0
            // would give index 3, which is the first cell of the next row.
            const bool isKnown = column >= 0 && column < saved.CoordinateSize.x && row >= 0 &&
                                 row < saved.CoordinateSize.y && index < std::int64_t(saved.RequiredGoldLefts.size());
            costs.push_back(isKnown ? saved.RequiredGoldLefts[std::size_t(index)] : tile ? tile->ToolCost() : 0);
        }
    }
    return costs;
}
