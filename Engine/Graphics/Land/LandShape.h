#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Engine/Graphics/Mesh.h"

struct LandVertex {
    Vector3 position, normal;
    float shore = 0;        // distance to the sea's edge, inland positive
    float bare = 9;         // distance to a path or the beach; negative on it
    float beach = 0;        // 0 turf, 1 sand
    float shade = 1;        // under things that stand here
    float cliff = 0;        // 0 top, 1 steep side
    float below = 0;        // how far below the brim of its cliff: turf hangs over the first 0.46
    Vector2 fromBare{0};    // the way that leads off the path, for the turf's thickness
};

struct WaterVertex {
    Vector3 position;
    float shore = 0;    // distance to the land, also to rocks at sea; negative is water
    float beach = 0;
};

/// Clockwise triangles face the viewer.
template <class Vertex>
struct Surface {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    Bounds bounds;
    Drawn drawn{};
};

struct ScatterPlace {
    Vector3 position;
    float turn = 0;    // about y, in radians; positive turns forward to the right
    float size = 1;
    Color8 tint;    // times the mesh's colours
};

/// One small mesh in many places: grass, flowers, pebbles, boulders.
struct Scatter {
    std::string kind;    // a plant of GrassMeshes, or a model
    std::shared_ptr<const Mesh> mesh, shadow;    // grass has no shadow
    /// Thin leaves: seen from both sides, without shadow. The mesh's colour opacity tells how much of the ground's
    /// colour they take, and `glow` runs from 0 at the foot to 255 at the tip.
    bool isGrass = false;
    bool isSolid = false;     // one has to walk round it
    float solidRadius = 0;    // above 0 then
    std::vector<ScatterPlace> places;
    Bounds bounds;
    Drawn drawn{};

    /// By its kind.
    void FindMesh();
    void FindBounds();
};

/// A piece of an island, small enough to be left out when it is not in view.
struct LandChunk {
    Surface<LandVertex> ground;
    std::uint32_t cliffs = 0;    // indices from here on show steep or wet ground, which takes longer to draw
    Surface<WaterVertex> water;
    std::vector<Scatter> scatter;

    void PutCliffsLast();
};

/// What stands on and around an island's map. Never changes once made.
struct LandShape {
    static constexpr float WaterHeight = -1.2f, FloorHeight = -2.8f;
    std::vector<LandChunk> chunks;
    Surface<WaterVertex> farWater;    // open sea to the horizon
    Drawn drawn{};
};
