/*
 * Searches outwards from the origin tile for the cheapest way to every tile that can be reached,
 * then draws lines to those worth a visit. The constructor runs the whole search (Dijkstra's) and
 * notes for each reached tile its cost and the tile before it. Paths picks the goals and follows
 * these notes back, so that later paths end where they meet an earlier one.
 */
#include "Engine/Graphics/Land/LandPaths.h"

#include <algorithm>
#include <glm/glm.hpp>
#include <map>
#include <queue>
#include <set>

namespace {

bool IsOneOf(LandKind kind, std::initializer_list<LandKind> kinds) {
    return std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
}
bool IsWalked(LandKind kind) { return (IsLand(kind) && kind != LandKind::Cliff) || kind == LandKind::Bridge; }

class PathFinder {
public:
    explicit PathFinder(const LandMap& map) : _map(map) {
        std::priority_queue<std::pair<float, Tile2>> next;    // the cheapest is the highest, so costs are negative
        next.push({0, {0, 0}});
        while (!next.empty()) {
            const auto [minusCost, tile] = next.top();
            next.pop();
            // A tile is pushed again when a cheaper way to it turns up, and its older entries stay
            // in the queue. They are dropped here; the small margin allows for rounding.
            if (-minusCost > _costs[tile] + 1e-4f) continue;
            for (int dx = -1; dx <= 1; ++dx) {
                for (int dz = -1; dz <= 1; ++dz) {
                    const Tile2 to{tile.first + dx, tile.second + dz};
                    // Outside the map is sea, which cannot be stepped on, so the search ends by
                    // itself.
                    if (!CanStep(tile, to)) continue;
                    const float cost = -minusCost + CostOf(to, dx && dz);
                    const auto known = _costs.find(to);
                    if (known != _costs.end() && cost >= known->second - 1e-4f) continue;
                    _costs[to] = cost;
                    _cameFrom[to] = tile;
                    next.push({-cost, to});
                }
            }
        }
    }

    std::vector<Line> Paths() {
        _map.EachTile([&](glm::ivec2 goal, const LandMark& mark) {
            const Tile2 tile{goal.x, goal.y};
            const bool isLanding = IsOneOf(mark.kind, {LandKind::Ground, LandKind::Beach}) &&
                                   IsOneOf(KindAt({goal.x, goal.y - 1}), {LandKind::Berth, LandKind::Pier});
            const bool isGoal = isLanding || HasDoor(tile) ||
                                IsOneOf(mark.kind, {LandKind::Goal, LandKind::Gate, LandKind::Bridge});
            // Goals that the search did not reach get no path. Northern rows come first, so their
            // paths are laid whole and southern ones join them.
            if (isGoal && _costs.contains(tile)) AddPath(tile, isLanding);
        });
        // Empties the member, so the paths can be fetched only once.
        return std::move(_paths);
    }

private:
    using Tile2 = std::pair<int, int>;
    static Vector2 PlaceOf(Tile2 tile) { return Vector2(tile.first, tile.second) * LandMap::Tile; }
    LandKind KindAt(Tile2 tile) const { return _map.At({tile.first, tile.second}).kind; }
    bool IsHouse(Tile2 tile) const { return KindAt(tile) == LandKind::House; }
    bool HasDoor(Tile2 tile) const { return IsHouse(tile) || KindAt(tile) == LandKind::Station; }
    bool IsObstacle(Tile2 tile) const { return IsOneOf(KindAt(tile), {LandKind::Plant, LandKind::Rock}); }

    bool CanStep(Tile2 from, Tile2 to) const {
        // No step leads out of a house, so a way may end there but not pass through.
        if (!IsWalked(KindAt(to)) || IsHouse(from)) return false;
        const bool isNorthward = to == Tile2{from.first, from.second + 1};
        if (IsHouse(to)) return isNorthward;
        if (from.first == to.first || from.second == to.second) return true;
        // A diagonal step must not cut a corner: from (0, 0) to (1, 1), both (1, 0) and (0, 1)
        // have to be open.
        const auto isOpen = [&](Tile2 beside) { return IsWalked(KindAt(beside)) && !IsHouse(beside); };
        return isOpen({to.first, from.second}) && isOpen({from.first, to.second}) && KindAt(to) != LandKind::Bridge &&
               KindAt(from) != LandKind::Bridge;
    }
    // A plant in the way costs 1 + 4 = 5, and 6 with the step beyond it. Two diagonal steps round
    // it cost 2.6, so they win; where there is no way round, the path still gets through.
    float CostOf(Tile2 tile, bool isDiagonal) const {
        const float ease = IsOneOf(KindAt(tile), {LandKind::Street, LandKind::Square}) ? 0.5f : 1;
        return (isDiagonal ? 1.3f : 1) * ease + (IsObstacle(tile) ? 4 : 0);
    }

    /// Back to the start, or to a path that is there already.
    void AddPath(Tile2 tile, bool isLanding) {
        constexpr Vector2 Aside(1.6f, -1.6f);
        // Inserting marks the tile as used and stops the walk if it already was. The origin is
        // tested first and ends each path.
        for (bool isFirst = true; tile != Tile2{0, 0} && _used.insert(tile).second; isFirst = false) {
            const Tile2 before = _cameFrom[tile];
            Vector2 from = PlaceOf(tile), to = PlaceOf(before);
            if (isFirst && HasDoor(tile)) from = glm::mix(from, to, 0.3f);    // it ends there
            if (isFirst && isLanding) from += Vector2(0, -2.5f);              // down to the beach
            // Both lines that meet at an obstacle move by the same offset, so they still join
            // beside it.
            if (!isFirst && IsObstacle(tile)) from += Aside;
            if (IsObstacle(before)) to += Aside;
            _paths.push_back({from, to});
            tile = before;
        }
    }

    const LandMap& _map;
    std::map<Tile2, Tile2> _cameFrom;
    std::map<Tile2, float> _costs{{{0, 0}, 0.0f}};
    std::set<Tile2> _used;
    std::vector<Line> _paths;
};

}    // namespace

std::vector<Line> FindLandPaths(const LandMap& map) { return PathFinder(map).Paths(); }
