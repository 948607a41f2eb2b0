#pragma once
#include <vector>

#include "Engine/Core/Math.h"

/// One simple body with fat edges. It knows how far away any point is, which is what skins, shade and wear are made of,
/// and the triangles of its own surface.
struct Solid {
    enum class Kind { Box, Ball, Lathe, Extrude };

    Kind kind = Kind::Box;
    Vector3 half{0.5f};              // of a box or ball
    float round = 0;                 // of the edges
    std::vector<Vector2> outline;    // a lathe's from foot to top, an extrusion's all around
    float depth = 0;                 // of an extrusion
    float foot = 0, top = 1;         // lowest and highest y, before it is placed
    float taper = 1;                 // how wide the top is
    float bend = 0;                  // radians, towards +x
    bool isHalf = false;             // nothing of it is left on the +x side of its axis: upturned boats, domes
    Vector3 scale{1};
    Matrix4 place{1}, unplace{1};    // turned and moved, never scaled

    /// From the surface; negative inside. Exact near a body that is not much squashed, and never too long.
    float Distance(Vector3 point) const;
    /// Found much faster: the distance is no shorter than this.
    float LeastDistance(Vector3 point) const { return glm::distance(point, center) - radius; }
    /// Where a point lies between foot (0) and top (1).
    float HeightOf(Vector3 point) const;

    struct Skin {
        std::vector<Vector3> points;
        std::vector<glm::uvec3> triangles;    // facing any way
        std::vector<int> sectors;             // which of `stripes` parts around the axis a point belongs to
    };
    /// Triangles about as long as `edge`.
    Skin Surface(float edge, int stripes = 0) const;

    /// A ball around it, for leaving out what is far away. Call it when all else is set.
    void Enclose(float edge);
    Vector3 center{0};
    float radius = 0;

private:
    Vector3 Deform(Vector3 point) const;
    Vector3 Undeform(Vector3 point) const;
    Skin BoxSurface(float edge) const;
    Skin LatheSurface(float edge, int stripes) const;
    Skin ExtrudeSurface(float edge) const;
};

/// Replaces the corners of an outline with arcs. An open one keeps its ends.
std::vector<Vector2> RoundCorners(const std::vector<Vector2>& outline, float radius, bool isClosed, float edge);
