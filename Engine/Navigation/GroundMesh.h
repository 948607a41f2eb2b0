#pragma once
#include <memory>

#include "Engine/Navigation/GroundLayers.h"
#include "Engine/Navigation/GroundSearch.h"
#include "Engine/Navigation/Hole.h"

/// The mesh for bodies of one size. It keeps the measured ground, and builds those tiles anew that holes have touched.
class GroundMesh {
public:
    /// Throws std::invalid_argument if the input makes no sense.
    GroundMesh(const NavigationAgent& agent, std::span<const NavigationSource> sources, const Bounds& box);
    ~GroundMesh();

    const NavigationAgent& Agent() const { return _agent; }
    /// The layers of what can be walked on.
    unsigned GroundLayerMask() const { return _groundLayers; }
    /// As of the last update.
    const GroundSearch& Search() const { return *_search; }

    /// A hole has come or gone here.
    void Touch(const Hole& hole);
    void Update(std::span<const Hole> holes);

private:
    struct Tile {
        std::vector<GroundLayer> layers;
        bool isTouched = false;
    };
    struct FreeMesh {
        void operator()(dtNavMesh* mesh) const;
    };

    void TouchTile(int index);
    /// With the holes near it cut out.
    void Rebuild(int column, int row, int floor, std::span<const Hole> holes);

    NavigationAgent _agent;
    unsigned _groundLayers = 0;
    Vector3 _origin{0};
    int _columns = 0, _rows = 0;
    std::vector<Tile> _tiles;
    std::vector<int> _touched;
    std::unique_ptr<dtNavMesh, FreeMesh> _mesh;
    std::unique_ptr<GroundSearch> _search;
};
