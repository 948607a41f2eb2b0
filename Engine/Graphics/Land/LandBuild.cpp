/*
 * Assembles the land and cuts it into square chunks of 10 by 10. BuildLand makes the ground of
 * each level, shades it with the dresser, and spreads ground, water and scatter over a map of
 * chunks. The finished chunks then move into the shape, while the far water stays whole.
 */
#include "Engine/Graphics/Land/LandBuild.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Engine/Graphics/Land/LandDresser.h"

namespace {

constexpr float ChunkSize = 10;

using ChunkMap = std::map<std::pair<int, int>, LandChunk>;

std::pair<int, int> ChunkAt(Vector3 place) {
    // Rounds down rather than towards zero: x = -3 belongs to chunk -1. A plain cast would put it
    // in chunk 0 and make that one twice as wide.
    return {int(std::floor(place.x / ChunkSize)), int(std::floor(place.z / ChunkSize))};
}

template <class Vertex>
void Distribute(const Surface<Vertex>& surface, Surface<Vertex> LandChunk::*part, ChunkMap& chunks) {
    // For each chunk, the new index of every vertex already copied. Triangles 7, 8, 9 and 8, 9, 12
    // become 0, 1, 2 and 1, 2, 3.
    std::map<std::pair<int, int>, std::map<unsigned, unsigned>> known;
    for (std::size_t i = 0; i < surface.indices.size(); i += 3) {
        // The first corner decides for the whole triangle, so a chunk may reach past its square.
        // Vertices used by two chunks are copied to both.
        const auto key = ChunkAt(surface.vertices[surface.indices[i]].position);
        Surface<Vertex>& chunk = chunks[key].*part;
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            const unsigned index = surface.indices[corner];
            // Counting from the chunk's present size lets a later level add to the ground of
            // earlier ones.
            const auto [found, isNew] = known[key].try_emplace(index, unsigned(chunk.vertices.size()));
            if (isNew) {
                chunk.vertices.push_back(surface.vertices[index]);
                chunk.bounds.Include(surface.vertices[index].position);
            }
            chunk.indices.push_back(found->second);
        }
    }
}

void Distribute(const Scatter& scatter, ChunkMap& chunks) {
    std::map<std::pair<int, int>, Scatter> parts;
    for (const ScatterPlace& place : scatter.places) parts[ChunkAt(place.position)].places.push_back(place);
    for (auto& [key, part] : parts) {
        part.kind = scatter.kind;
        part.mesh = scatter.mesh;
        part.shadow = scatter.shadow;
        part.isGrass = scatter.isGrass;
        part.isSolid = scatter.isSolid;
        part.solidRadius = scatter.solidRadius;
        // Comes after mesh and places are set, as the part covers only its own places.
        part.FindBounds();
        chunks[key].scatter.push_back(std::move(part));
    }
}

}    // namespace

LandShape BuildLand(const LandMap& map, const LandForm& form) {
    LandDresser dresser(map, form);
    ChunkMap chunks;
    for (std::size_t level = 0; level < form.levels.size(); ++level) {
        Surface<LandVertex> ground = BuildGround(form, level);
        for (LandVertex& vertex : ground.vertices) {
            vertex.shade = dresser.ShadeAt({vertex.position.x, vertex.position.z});
            // What is bare among sands looks like a beach.
            if (map.Sands() > 0 && vertex.cliff == 0) vertex.beach = std::max(vertex.beach, 0.5f);
        }
        Distribute(ground, &LandChunk::ground, chunks);
    }
    Distribute(BuildWater(form, dresser.Stacks()), &LandChunk::water, chunks);
    for (const auto& [name, scatter] : dresser.Kinds()) Distribute(scatter, chunks);

    LandShape shape;
    for (auto& [key, chunk] : chunks) {
        // Waits until all levels are spread, since each may add ground to the same chunk.
        chunk.PutCliffsLast();
        shape.chunks.push_back(std::move(chunk));
    }
    shape.farWater = BuildFarWater(form.bare);
    return shape;
}
