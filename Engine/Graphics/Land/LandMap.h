#pragma once
#include <array>
#include <map>

#include "Engine/Graphics/Land/LandLegend.h"

/// An island seen from above: one letter is one tile, north is the first row. The tile '@' is the origin.
///
///     { "LandMap": { "legend": "Lands/Legend", "rows": ["~~T.~", "~.@W~"], "top": 1 } }
class LandMap : public Asset {
public:
    static constexpr float Tile = 5;

    /// Sea outside the map.
    const LandMark& At(glm::ivec2 tile) const;
    int Left() const { return -Columns() / 2; }
    int Top() const { return top; }
    int Columns() const { return rows.empty() ? 0 : int(rows[0].size()); }
    int Rows() const { return int(rows.size()); }
    const LandLegend& Legend() const { return *legend; }
    const std::string& Ground() const { return ground; }
    float Sands() const { return sands; }
    /// All heights above the lowest ground, ascending.
    const std::vector<float>& Levels() const { return levels; }
    float Ledge() const { return ledge; }
    const std::array<std::string, 3>& Flowers() const { return flowers; }
    /// What grows or lies here where other islands have this; empty where nothing does.
    const std::string& Dressing(const std::string& kind, bool isSummit) const;

    /// Of a tile's ground.
    float Height(glm::ivec2 tile) const;
    /// All that a land is made from, as text.
    std::string Source() const;

    /// Calls with each tile and its mark, row by row.
    template <class Function>
    void EachTile(Function&& function) const {
        for (int z = top; z > top - Rows(); --z) {
            for (int x = Left(); x < Left() + Columns(); ++x) function(glm::ivec2(x, z), At({x, z}));
        }
    }

    FIELDS(Asset, legend, rows, top, heights, levels, ledge, ground, sands, flowers, dressing, summit)

protected:
    void OnLoaded() override;

private:
    /// Counted row by row; -1 outside the map.
    int IndexOf(glm::ivec2 tile) const;

    Ref<LandLegend> legend;
    std::vector<std::string> rows;
    int top = 0;    // z of the first row
    std::vector<std::string> heights;    // the same map with a digit for each raised tile
    std::vector<float> levels;           // how high each digit stands: "1" is the first
    float ledge = 0;                     // above 0: cliffs rise in steps, a level each, and each stands back so far
    std::string ground = "Grass";        // or Sand, Clay, Stone, Village
    float sands = 0;                     // 0: turf but for the paths; 1: sand but for a little turf where things grow
    std::array<std::string, 3> flowers{"Cream", "#F79C86", "#FFE08A"};    // each meadow has one of these colours
    // What this island has in place of a usual plant or model: {"Hummock": "Lavender", "Fern": ""}
    std::map<std::string, std::string> dressing, summit;    // the latter on its highest level only

    std::vector<const LandMark*> _marks;    // of each tile
};
