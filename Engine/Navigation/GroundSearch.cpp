/*
 * Finds the nearest ground and the corners that lead from one place to another on a Detour mesh,
 * also across links that no ground joins. LabelRegions numbers the connected pieces of the mesh;
 * FindPath compares these numbers to choose between a plain Walk and a way with rides over links,
 * and falls back to the Walk if no links lead there. The numbers must be renewed after a change of
 * the mesh, before the next search. Searches are const but share the query and a buffer, so one
 * object serves one search at a time.
 */
#include "Engine/Navigation/GroundSearch.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int MaxNodes = 8192, MaxPolygons = 2048, MaxCorners = 256;
constexpr float Farthest = 1000;    // nobody asks for more, and what lies farther out is a mistake
constexpr float EndReach = 3;       // from a target to the ground beside it
constexpr float StartHeight = 2, EndHeight = 20;
constexpr float LinkReach = 1.2f;    // somebody may stand on its end
constexpr float OffMesh = 0.2f;    // beside a wall the mesh ends up to 0.14 early; who is farther off stands in a hole
constexpr float WorthWalking = 0.15f;
constexpr float SameFloor = 0.5f;

bool IsSane(Vector3 point) {
    constexpr float Edge = 1e6f;
    return std::abs(point.x) < Edge && std::abs(point.y) < Edge && std::abs(point.z) < Edge;    // false for NaN
}

// Cost slots are one higher than the areas of the settings, as 0 in the mesh is not walkable, but
// the flags are not shifted. Area 2 of the settings has its cost in slot 3 and its flag in bit 2.
dtQueryFilter ToDetour(const NavigationFilter& filter) {
    dtQueryFilter result;
    result.setIncludeFlags(static_cast<unsigned short>(filter.areas));
    for (int area = 0; area < NavigationSettings::MaxAreas; ++area) result.setAreaCost(area + 1, filter.Cost(area));
    return result;
}

}    // namespace

// Detour hands over the polygons near the box that pass the filter, perhaps in several batches, so
// the best one is kept in the members between calls. With a height weight other than 1, `best`
// serves only to compare and is no true distance.
struct GroundSearch::NearestPolygon : dtPolyQuery {
    const GroundSearch& search;
    Vector3 position;
    int region;
    float heightWeight;
    float best = Math::Infinity;
    dtPolyRef polygon = 0;
    Vector3 point{0};

    NearestPolygon(const GroundSearch& search, Vector3 position, int region, float heightWeight)
        : search(search), position(position), region(region), heightWeight(heightWeight) {}

    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (int i = 0; i < count; ++i) {
            if (region != AnyRegion && search.Region(polygons[i]) != region) continue;
            Vector3 nearest;
            search._query->closestPointOnPoly(polygons[i], &position.x, &nearest.x, nullptr);
            const float distance = glm::length((nearest - position) * Vector3(1, heightWeight, 1));
            if (distance >= best) continue;
            best = distance;
            polygon = polygons[i];
            point = nearest;
        }
    }
};

void GroundSearch::FreeQuery::operator()(dtNavMeshQuery* query) const { dtFreeNavMeshQuery(query); }

GroundSearch::GroundSearch(const dtNavMesh& mesh, const NavigationAgent& agent)
    : _mesh(mesh), _query(dtAllocNavMeshQuery()), _startReach(2 * agent.radius + 0.3f), _polygons(MaxPolygons) {
    _query->init(&mesh, MaxNodes);
}

GroundSearch::~GroundSearch() = default;

// A flood fill over the links of the polygons. Equal numbers tell that ground joins two places,
// not that a filter lets anyone through, so a walk within one region may still end early.
void GroundSearch::LabelRegions() {
    constexpr int Unknown = -2;
    _regions.resize(std::size_t(_mesh.getMaxTiles()));
    for (std::size_t i = 0; i < _regions.size(); ++i) {
        const dtMeshTile* tile = _mesh.getTile(int(i));
        _regions[i].assign(std::size_t(tile->header ? tile->header->polyCount : 0), Unknown);
    }
    int count = 0;
    std::vector<std::pair<unsigned, unsigned>> open;
    const auto visit = [&](unsigned tile, unsigned polygon, int region) {
        if (std::exchange(_regions[tile][polygon], region) == Unknown) open.emplace_back(tile, polygon);
    };
    for (unsigned first = 0; first < _regions.size(); ++first) {
        for (unsigned start = 0; start < _regions[first].size(); ++start) {
            if (_regions[first][start] != Unknown) continue;
            const int region = count++;
            visit(first, start, region);
            while (!open.empty()) {
                const auto [index, polygon] = open.back();
                open.pop_back();
                const dtMeshTile* tile = _mesh.getTile(int(index));
                for (unsigned link = tile->polys[polygon].firstLink; link != DT_NULL_LINK;
                     link = tile->links[link].next) {
                    unsigned salt, nextTile, nextPolygon;
                    _mesh.decodePolyId(tile->links[link].ref, salt, nextTile, nextPolygon);
                    visit(nextTile, nextPolygon, region);
                }
            }
        }
    }
}

int GroundSearch::Region(unsigned polygon) const {
    unsigned salt, tile, index;
    _mesh.decodePolyId(polygon, salt, tile, index);
    return _regions[tile][index];
}

std::optional<Vector3> GroundSearch::Nearest(Vector3 position, float maxDistance,
                                             const NavigationFilter& filter) const {
    if (!IsSane(position) || !(maxDistance >= 0)) return {};
    const dtQueryFilter allowed = ToDetour(filter);
    maxDistance = std::min(maxDistance, Farthest);
    for (const float size : {1.0f, 5.0f, 20.0f, Farthest}) {    // a small box holds few polygons
        const float reach = std::min(size, maxDistance);
        NearestPolygon nearest(*this, position, AnyRegion, 1);
        const Vector3 box(reach);
        _query->queryPolygons(&position.x, &box.x, &allowed, &nearest);
        // Ground outside of the box is farther away than `reach`, so a hit within that distance
        // cannot be beaten. One in a corner of the box can: at (0.9, 0, 0.9) from the middle it is
        // 1.27 away, and the next larger box has to decide.
        if (nearest.best <= reach) return nearest.point;
        if (reach == maxDistance) break;
    }
    return {};
}

GroundSearch::Spot GroundSearch::FindSpot(Vector3 position, float reach, float heightReach, const dtQueryFilter& filter,
                                          int region) const {
    // Height counts little, as the target may hang above the ground, but enough to stay on one's own floor.
    NearestPolygon nearest(*this, position, region, 0.5f);
    const Vector3 box(reach, heightReach, reach);
    _query->queryPolygons(&position.x, &box.x, &filter, &nearest);
    if (!nearest.polygon) return {};
    const float distance = glm::length(Math::Flat(nearest.point - position));
    if (distance > reach) return {};
    return {nearest.polygon, nearest.point, distance, Region(nearest.polygon)};
}

// A body 0.5 off the mesh, beside a sliver of another region, starts on the wanted region if that
// is within `_startReach`, which is 1.1 for a radius of 0.4.
GroundSearch::Spot GroundSearch::FindStart(Vector3 from, int wantedRegion, const dtQueryFilter& filter) const {
    const Spot nearest = FindSpot(from, _startReach, StartHeight, filter);
    // A search that found nothing has distance 0 and returns here too, with polygon 0.
    if (nearest.distance <= OffMesh || nearest.region == wantedRegion) return nearest;
    // Holes of a crowd leave slivers of ground between them: step over to the piece that leads there.
    const Spot better = FindSpot(from, _startReach, StartHeight, filter, wantedRegion);
    return better.polygon ? better : nearest;
}

void GroundSearch::FindPath(Vector3 from, Vector3 to, const NavigationFilter& filter, std::span<const GroundLink> links,
                            NavigationPath& path) const {
    if (!IsSane(from) || !IsSane(to)) return;
    const dtQueryFilter allowed = ToDetour(filter);
    // The end comes first, because its region decides where the start steps onto the mesh. A
    // return before a status is set leaves the path as the caller passed it in.
    const Spot end = FindSpot(to, EndReach, EndHeight, allowed);
    if (!end.polygon) return;
    const Spot start = FindStart(from, end.region, allowed);
    if (!start.polygon) return;
    if (start.region != end.region) {
        path.status = WalkAndRide(start, end, allowed, links, path.corners);
        if (path.status != NavigationPathStatus::Invalid) return;
    }
    path.status = Walk(start, end, allowed, path.corners);
    // A partial way must end at least 0.15 nearer to the target, or only its first corner stays.
    // From 10 away, ending at 9.9 means standing still, ending at 9.5 means walking.
    const bool isThere = path.status == NavigationPathStatus::Partial &&
                         glm::distance(path.corners.back(), to) > glm::distance(from, to) - WorthWalking;
    if (isThere) path.corners.resize(1);
}

NavigationPathStatus GroundSearch::Walk(const Spot& start, const Spot& end, const dtQueryFilter& filter,
                                        std::vector<Vector3>& corners) const {
    int polygonCount = 0;
    _query->findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &filter, _polygons.data(), &polygonCount,
                     MaxPolygons);
    if (polygonCount == 0) return NavigationPathStatus::Invalid;
    const dtPolyRef last = _polygons[std::size_t(polygonCount - 1)];
    Vector3 target = end.point;
    if (last != end.polygon) _query->closestPointOnPoly(last, &end.point.x, &target.x, nullptr);

    Vector3 points[MaxCorners];
    dtPolyRef entered[MaxCorners];
    int count = 0;
    _query->findStraightPath(&start.point.x, &target.x, _polygons.data(), polygonCount, &points[0].x, nullptr, entered,
                             &count, MaxCorners, DT_STRAIGHTPATH_AREA_CROSSINGS);

    // What each corner has cost so far: every leg lies on one kind of ground.
    float costs[MaxCorners] = {};
    for (int i = 1; i < count; ++i) {
        unsigned char area = 0;
        // The leg to corner i runs through ground entered at corner i - 1, so that area prices it.
        // Legs of 4 at cost 1 and 3 at cost 2 give 0, 4 and 10.
        _mesh.getPolyArea(entered[i - 1], &area);
        costs[i] = costs[i - 1] + glm::distance(points[i - 1], points[i]) * filter.getAreaCost(area);
    }
    // The way from polygon to polygon has needless corners:
    // leave out those that a straight line avoids at no more cost.
    const auto isStraight = [&](int from, int to) {
        dtPolyRef crossed[MaxCorners];
        dtRaycastHit hit{};
        hit.path = crossed;
        hit.maxPath = MaxCorners;
        const dtStatus status =
            _query->raycast(entered[from], &points[from].x, &points[to].x, &filter, DT_RAYCAST_USE_COSTS, &hit);
        // Plain success is required: with detail bits, as for a full buffer, the list may lack the
        // polygon where the ray ends. A wall leaves t below 1. A way of cost 10 may be replaced by
        // a line of up to 10.11.
        const bool isClear = status == DT_SUCCESS && hit.t >= 1 && hit.pathCount > 0 &&
                             hit.pathCost <= (costs[to] - costs[from]) * 1.01f + 0.01f;
        if (!isClear) return false;
        Vector3 end;    // rays are flat: this one may have passed below a bridge
        _query->closestPointOnPoly(crossed[hit.pathCount - 1], &points[to].x, &end.x, nullptr);
        return glm::distance(end, points[to]) < SameFloor;
    };
    corners.push_back(points[0]);
    // Tries the farthest corner first and comes back one at a time. The very next corner needs no
    // test, as the way already leads there, so the loop always moves on. With 5 corners, 0 tries
    // 4, 3 and 2.
    for (int at = 0; at < count - 1;) {
        int next = count - 1;
        while (next > at + 1 && !isStraight(at, next)) --next;
        if (glm::distance(points[next], corners.back()) > 0.001f) corners.push_back(points[next]);
        at = next;
    }
    return last == end.polygon ? NavigationPathStatus::Complete : NavigationPathStatus::Partial;
}

// A node of the search in PlanRides: an end at which a ride may begin. `before` is the end where
// the previous ride began, and is empty for the first.
struct GroundSearch::LinkEnd {
    Vector3 point;
    Spot spot;
    float distance = Math::Infinity;    // walked and ridden until here
    std::optional<std::size_t> before{};
    bool isDone = false;
};

std::vector<GroundSearch::LinkEnd> GroundSearch::FindEnds(std::span<const GroundLink> links, const Spot& start,
                                                          const dtQueryFilter& filter) const {
    std::vector<LinkEnd> ends;
    for (const GroundLink& link : links) {
        for (const Vector3 point : {link.start, link.end}) {
            LinkEnd end{point, FindSpot(point, LinkReach, StartHeight, filter)};
            if (end.spot.polygon && end.spot.region == start.region) end.distance = glm::distance(start.point, point);
            // Added even if there is no ground near it, since i ^ 1 must stay its partner. An end
            // in another region keeps its infinite distance until a ride leads there.
            ends.push_back(end);
        }
    }
    return ends;
}

/// Measured in straight lines: there are few links, and the ground between them is open.
std::vector<std::size_t> GroundSearch::PlanRides(std::vector<LinkEnd>& ends, const Spot& goal) {
    std::optional<std::size_t> last;
    float shortest = Math::Infinity;
    // Dijkstra's algorithm over the ends: a step rides from one end to its partner and walks on to
    // an end in the same region.
    for (;;) {
        const auto nearest = std::min_element(ends.begin(), ends.end(), [](const LinkEnd& a, const LinkEnd& b) {
            return std::pair(a.isDone, a.distance) < std::pair(b.isDone, b.distance);
        });
        // Ends that are done sort last, so meeting one means that all are done. Ends out of reach
        // lie at infinity and stop the loop too. Once a whole way of 18 is known, an end 18 or
        // more away cannot improve it.
        if (nearest == ends.end() || nearest->isDone || nearest->distance >= shortest) break;
        nearest->isDone = true;
        const auto index = std::size_t(nearest - ends.begin());
        const LinkEnd& exit = ends[index ^ 1];
        if (!exit.spot.polygon) continue;
        const float ridden = nearest->distance + glm::distance(nearest->point, exit.point);
        const float whole = ridden + glm::distance(exit.point, goal.point);
        if (exit.spot.region == goal.region && whole < shortest) {
            shortest = whole;
            last = index;
        }
        for (LinkEnd& next : ends) {
            const float walked = ridden + glm::distance(exit.point, next.point);
            if (next.isDone || next.spot.region != exit.spot.region || walked >= next.distance) continue;
            next.distance = walked;
            next.before = index;
        }
    }
    std::vector<std::size_t> rides;
    for (; last; last = ends[*last].before) rides.push_back(*last);
    std::reverse(rides.begin(), rides.end());
    return rides;
}

NavigationPathStatus GroundSearch::WalkAndRide(const Spot& start, const Spot& end, const dtQueryFilter& filter,
                                               std::span<const GroundLink> links, std::vector<Vector3>& corners) const {
    std::vector<LinkEnd> ends = FindEnds(links, start, filter);
    const std::vector<std::size_t> rides = PlanRides(ends, end);
    if (rides.empty()) return NavigationPathStatus::Invalid;
    Spot at = start;
    // `corners` has to be empty at first, as `before` tells the first ride from later ones. Two
    // rides give the start, any corners on the way, entry and exit, then the corners to the next
    // entry, that entry and its exit.
    for (const std::size_t ride : rides) {
        const LinkEnd &entry = ends[ride], &exit = ends[ride ^ 1];
        // The ends are corners exactly where they were authored: that is how a body knows that it has arrived there.
        const std::size_t before = corners.size();
        Walk(at, entry.spot, filter, corners);
        if (corners.size() > before + 1) corners.pop_back();
        // The last exit stands there already.
        if (before > 0) corners.erase(corners.begin() + std::ptrdiff_t(before));
        corners.push_back(entry.point);
        corners.push_back(exit.point);
        at = exit.spot;
    }
    const std::size_t before = corners.size();
    const NavigationPathStatus status = Walk(at, end, filter, corners);
    // Walk begins with its start on the mesh, but the authored exit already stands there. The
    // status returned is that of this last walk alone.
    corners.erase(corners.begin() + std::ptrdiff_t(before));
    return status;
}
