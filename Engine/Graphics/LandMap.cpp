/*
 * Answers what stands on a tile, how high it lies and what a kind of thing is dressed as, from
 * rows of text whose shape OnLoaded checks so that the lookups can index them.
 */
#include "Engine/Graphics/LandMap.h"

#include "Engine/Scene/Content.h"

ASSET(LandMap)

char LandMap::At(int x, int z) const {
    // Rows run from the top down: with top at 2, a z of -1 is row 3.
    const int row = top - z, column = x - Left();
    if (row < 0 || row >= Rows() || column < 0 || column >= Columns()) return '~';
    return rows[std::size_t(row)][std::size_t(column)];
}

float LandMap::Height(int x, int z) const {
    const int row = top - z, column = x - Left();
    if (heights.empty() || row < 0 || row >= Rows() || column < 0 || column >= Columns()) return 0;
    const char level = heights[std::size_t(row)][std::size_t(column)];
    // Digits count from 1, so '3' takes levels[2].
    return level < '1' || level > '9' ? 0 : levels[std::size_t(level - '1')];
}

// The summit's own dressing goes before the general one. A kind with neither is returned itself,
// so the result may refer to the argument and must not outlive it.
const std::string& LandMap::Dressing(const std::string& kind, bool isSummit) const {
    if (const auto own = summit.find(kind); isSummit && own != summit.end()) return own->second;
    const auto own = dressing.find(kind);
    return own == dressing.end() ? kind : own->second;
}

void LandMap::OnLoaded() {
    const auto expect = [&](bool isRight, const std::string& what) {
        if (!isRight) throw ContentError(Path() + ": LandMap: expected " + what);
    };
    // Must come first, as the checks below read rows[0].
    expect(!rows.empty() && !rows[0].empty(), "rows");
    for (const std::string& row : rows) {
        expect(row.size() == rows[0].size(), "rows of " + std::to_string(rows[0].size()) + " tiles, found \"" + row + "\"");
    }
    expect(At(0, 0) == '@', "'@' at the origin, found '" + std::string(1, At(0, 0)) + "'");
    expect(heights.empty() || heights.size() == rows.size(), "as many rows of heights as of tiles");
    for (const std::string& row : heights) {
        expect(row.size() == rows[0].size(), "heights for each tile, found \"" + row + "\"");
        for (const char level : row) {
            expect(level < '1' || level > '9' || std::size_t(level - '1') < levels.size(),
                   "a level for each digit, found '" + std::string(1, level) + "'");
        }
    }
}
