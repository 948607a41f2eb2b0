#pragma once
#include <memory>
#include <optional>
#include <span>

#include "Engine/Navigation/NavigationPath.h"

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

/// Two places that belong together though no ground joins them.
struct GroundLink {
    Vector3 start, end;
};

/// Finds places and ways on one mesh.
class GroundSearch {
public:
    GroundSearch(const dtNavMesh& mesh, const NavigationAgent& agent);
    ~GroundSearch();

    /// The mesh has changed: numbers the pieces of ground that hang together.
    void LabelRegions();

    std::optional<Vector3> Nearest(Vector3 position, float maxDistance, const NavigationFilter& filter) const;
    void FindPath(Vector3 from, Vector3 to, const NavigationFilter& filter, std::span<const GroundLink> links,
                  NavigationPath& path) const;

private:
    /// A point on the mesh.
    struct Spot {
        unsigned polygon = 0;    // 0: there is none
        Vector3 point{0};
        float distance = 0;    // along the ground, from where it was looked for
        int region = -1;
    };
    static constexpr int AnyRegion = -1;
    struct NearestPolygon;
    struct FreeQuery {
        void operator()(dtNavMeshQuery* query) const;
    };

    int Region(unsigned polygon) const;
    Spot FindSpot(Vector3 position, float reach, float heightReach, const dtQueryFilter& filter,
                  int region = AnyRegion) const;
    /// Where a body at `from` steps onto the mesh, if it wants to get to that region.
    Spot FindStart(Vector3 from, int wantedRegion, const dtQueryFilter& filter) const;

    /// An end of a link. The two of a link are neighbours in every list: i ^ 1 is the other end.
    struct LinkEnd;
    std::vector<LinkEnd> FindEnds(std::span<const GroundLink> links, const Spot& start,
                                  const dtQueryFilter& filter) const;
    /// Those at which one leaves the ground, one after the other, on the shortest way; none if links do not lead there.
    static std::vector<std::size_t> PlanRides(std::vector<LinkEnd>& ends, const Spot& goal);

    // Both append corners. Invalid: links do not lead there.
    NavigationPathStatus Walk(const Spot& start, const Spot& end, const dtQueryFilter& filter,
                              std::vector<Vector3>& corners) const;
    NavigationPathStatus WalkAndRide(const Spot& start, const Spot& end, const dtQueryFilter& filter,
                                     std::span<const GroundLink> links, std::vector<Vector3>& corners) const;

    const dtNavMesh& _mesh;
    std::unique_ptr<dtNavMeshQuery, FreeQuery> _query;
    float _startReach;
    std::vector<std::vector<int>> _regions;     // of each polygon of each tile
    mutable std::vector<unsigned> _polygons;    // of the last way
};
