#pragma once
#include <vector>

#include "Engine/Graphics/Paint.h"

class LineRenderer;
class Material;
class PaintLayer;
class ParticleSystem;
class SpriteRenderer;
class TrailRenderer;

/// Part of a list of triangles in the world, with one material.
struct Flat {
    const PaintList* list;
    Matrix4 place{1};
    PaintBatch batch;
    const Material* material = nullptr;
    bool isBoard = false;    // has bent with the world as a whole already, and stays even
};

/// Makes triangles of sprites, lines, trails and soft spots, turned towards one eye, and takes those of canvases.
class Flats {
public:
    Flats(Vector3 eye, Vector3 right, Vector3 up) : _eye(eye), _right(right), _up(up) {}

    // Each returns what it added; without indices if nothing.
    Flat Add(const SpriteRenderer& sprite);
    Flat Add(const LineRenderer& line);
    Flat Add(const TrailRenderer& trail);
    Flat Add(const ParticleSystem& particles);
    /// The shade under somebody who stands here.
    Flat AddFootShade(Vector3 feet, float strength);
    /// One for each of its batches.
    std::vector<Flat> Add(const PaintLayer& canvas);

    /// Where all of them are, in the world.
    PaintList& List() { return _list; }

private:
    struct BandPoint {
        Vector3 position;
        float width;
        Color color;
    };
    void AddBand(const std::vector<BandPoint>& points, bool isClosed, const Vector3* flatNormal);
    void AddQuad(const PaintVertex (&corners)[4]);
    Flat Finish(const Material* material);

    Vector3 _eye, _right, _up;
    PaintList _list;
    std::uint32_t _finished = 0;    // indices
};
