/*
 * Checks an island map as it is loaded, then answers questions about its tiles. OnLoaded throws on
 * a map that does not fit its legend or its own sizes, and turns the letters into pointers to
 * their marks. The lookups rely on that: they index by row and column without checking row lengths
 * or levels again.
 */
#include "Engine/Graphics/Land/LandMap.h"

#include "Engine/Scene/Content.h"
#include "Engine/Scene/ContentFiles.h"

ASSET(LandLegend)
ASSET(LandMap)

int LandMap::IndexOf(glm::ivec2 tile) const {
    // Rows count downwards from top, columns from Left(). In a map 5 wide with top 1, tile (0, 0)
    // is in row 1 and column 2, so its index is 1 * 5 + 2 = 7.
    const int row = top - tile.y, column = tile.x - Left();
    return row < 0 || row >= Rows() || column < 0 || column >= Columns() ? -1 : row * Columns() + column;
}

const LandMark& LandMap::At(glm::ivec2 tile) const {
    static const LandMark OpenSea{.kind = LandKind::Sea};
    const int index = IndexOf(tile);
    return index < 0 ? OpenSea : *_marks[std::size_t(index)];
}

float LandMap::Height(glm::ivec2 tile) const {
    const int index = IndexOf(tile);
    if (heights.empty() || index < 0) return 0;
    const char level = heights[std::size_t(top - tile.y)][std::size_t(tile.x - Left())];
    return level < '1' || level > '9' ? 0 : levels[std::size_t(level - '1')];
}

std::string LandMap::Source() const {
    return WriteFields(this, Class().Fields(*this)).ToText() +
           WriteFields(legend.Get(), LandLegend::Class().Fields(*legend)).ToText() +
           (Content::Exists("Palette") ? ContentFiles::Text("Palette").ToText() : "");
}

const std::string& LandMap::Dressing(const std::string& kind, bool isSummit) const {
    // An entry with an empty text counts as found. Without an entry the argument itself comes back
    // by reference, so it has to outlive the result.
    if (const auto own = summit.find(kind); isSummit && own != summit.end()) return own->second;
    const auto own = dressing.find(kind);
    return own == dressing.end() ? kind : own->second;
}

void LandMap::OnLoaded() {
    const auto expect = [&](bool isRight, const std::string& what) {
        if (!isRight) throw ContentError(Path() + ": LandMap: expected " + what);
    };
    expect(legend.IsSet(), "a legend");
    expect(!rows.empty() && !rows[0].empty(), "rows");
    for (const std::string& row : rows) {
        expect(row.size() == rows[0].size(),
               "rows of " + std::to_string(rows[0].size()) + " tiles, found \"" + row + "\"");
    }
    // The bounds test comes first, as a top beyond the rows would index past them.
    const bool hasOrigin = IndexOf({0, 0}) >= 0 && rows[std::size_t(top)][std::size_t(-Left())] == '@';
    expect(hasOrigin, "'@' at the origin");
    for (const std::string& row : rows) {
        for (const char letter : row) {
            const auto mark = legend->Marks().find(std::string(1, letter));
            expect(mark != legend->Marks().end(), "letters of " + legend->Path() + ", found '" + letter + "'");
            // Pushed in the order that IndexOf counts. The pointers lead into the legend's map, so
            // they hold only while its entries stay.
            _marks.push_back(&mark->second);
        }
    }
    expect(heights.empty() || heights.size() == rows.size(), "as many rows of heights as of tiles");
    for (const std::string& row : heights) {
        expect(row.size() == rows[0].size(), "heights for each tile, found \"" + row + "\"");
        for (const char level : row) {
            expect(level < '1' || level > '9' || std::size_t(level - '1') < levels.size(),
                   "a level for each digit, found '" + std::string(1, level) + "'");
        }
    }
}
