/*
 * Describes a body in two ways that have to agree: as a signed distance from any place, and as a
 * skin of triangles. Both start from the same plain shape in its own coordinates. Surface builds
 * points there and sends them through Deform and then place, while Distance and HeightOf take a
 * place back through unplace and Undeform. A change to Deform therefore needs its reverse in
 * Undeform, and place and unplace must be kept each other's inverse.
 */
#include "Engine/Graphics/Models/Solid.h"

#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>

namespace {

/// `onAxis`: the outline starts and ends on x = 0, where there is no surface.
float OutlineDistance(const std::vector<Vector2>& outline, Vector2 point, bool onAxis) {
    // Holds the squared distance until the end, so that one root is enough. Starting from the last
    // point takes in the side that closes the outline.
    float nearest = Math::Infinity;
    bool isInside = false;
    Vector2 before = outline.back();
    for (const Vector2& corner : outline) {
        const Vector2 side = before - corner, way = point - corner;
        // A side that runs along the axis lies inside the turned body and must not count as near
        // surface. It still counts below, where the outline has to be closed.
        if (!onAxis || corner.x > 1e-5f || before.x > 1e-5f) {
            // The lower limit avoids 0 / 0 on a side without length, such as the closing side of
            // an outline whose last point repeats its first.
            const float along = glm::clamp(glm::dot(way, side) / std::max(glm::dot(side, side), 1e-12f), 0.0f, 1.0f);
            const Vector2 off = way - side * along;
            nearest = std::min(nearest, glm::dot(off, off));
        }
        // Counts the sides crossed on the way towards +x; an odd number means inside. Comparing
        // both ends with the same > counts a shared corner once and leaves out level sides, so
        // side.y is not 0 in the division.
        if ((corner.y > point.y) != (before.y > point.y) &&
            point.x < side.x * (point.y - corner.y) / side.y + corner.x) {
            isInside = !isInside;
        }
        before = corner;
    }
    return isInside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

/// Points along the outline, about `edge` apart.
std::vector<Vector2> Refine(const std::vector<Vector2>& outline, float edge, bool isClosed) {
    std::vector<Vector2> result;
    const std::size_t sides = outline.size() - (isClosed ? 0 : 1);
    // A side gives its start but not its end, which the next side gives. Corners are thus kept and
    // not doubled. A side of length 1 with edge 0.3 gets 3 steps of 0.333.
    for (std::size_t i = 0; i < sides; ++i) {
        const Vector2 from = outline[i], to = outline[(i + 1) % outline.size()];
        const int steps = std::max(1, int(std::round(glm::distance(from, to) / edge)));
        for (int step = 0; step < steps; ++step) result.push_back(glm::mix(from, to, float(step) / float(steps)));
    }
    if (!isClosed) result.push_back(outline.back());
    return result;
}

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

/// Cuts a flat outline, counterclockwise, into triangles: again and again the ear with the shortest cut.
std::vector<glm::uvec3> Triangulate(const std::vector<Vector2>& outline) {
    // Indices of the corners not yet cut off, still in order. One goes in each round, so n corners
    // give n - 2 triangles.
    std::vector<unsigned> left(outline.size());
    for (unsigned i = 0; i < left.size(); ++i) left[i] = i;
    std::vector<glm::uvec3> triangles;
    const auto corner = [&](std::size_t i) { return left[i % left.size()]; };
    const auto isEar = [&](unsigned a, unsigned b, unsigned c) {
        const Vector2 A = outline[a], B = outline[b], C = outline[c];
        // Corners that turn inwards, or hardly turn, are no ears. Of the others, those with
        // another remaining corner inside their triangle are refused too.
        if (Cross(B - A, C - A) <= 1e-9f) return false;
        return std::none_of(left.begin(), left.end(), [&](unsigned other) {
            const Vector2 P = outline[other];
            return other != a && other != b && other != c && Cross(B - A, P - A) > 0 && Cross(C - B, P - B) > 0 &&
                   Cross(A - C, P - C) > 0;
        });
    };
    while (left.size() > 2) {
        // If no ear is found, the first corner is cut all the same, so the loop is sure to end.
        std::size_t best = 0;
        float shortest = Math::Infinity;
        for (std::size_t i = 0; i < left.size(); ++i) {
            const unsigned a = corner(i + left.size() - 1), b = left[i], c = corner(i + 1);
            const float cut = glm::distance(outline[a], outline[c]);
            if (cut < shortest && isEar(a, b, c)) {
                shortest = cut;
                best = i;
            }
        }
        triangles.emplace_back(corner(best + left.size() - 1), left[best], corner(best + 1));
        left.erase(left.begin() + std::ptrdiff_t(best));
    }
    return triangles;
}

/// Joins a grid of points that follow one another column by column. The cuts alternate, so that bumps have no grain.
void AddGrid(std::vector<glm::uvec3>& triangles, unsigned columns, unsigned rows, unsigned first) {
    for (unsigned i = 0; i + 1 < columns; ++i) {
        for (unsigned j = 0; j + 1 < rows; ++j) {
            // With 5 rows and first 0, cell i = 1, j = 2 has a = 7, b = 8, c = 12, d = 13. Both
            // ways of cutting wind the same way round.
            const unsigned a = first + i * rows + j, b = a + 1, c = a + rows, d = c + 1;
            if ((i + j) % 2) {
                triangles.insert(triangles.end(), {{a, b, c}, {b, d, c}});
            } else {
                triangles.insert(triangles.end(), {{a, b, d}, {a, d, c}});
            }
        }
    }
}

}    // namespace

// Replaces corners by arcs that touch both sides. The points keep the order of the outline, and an
// arc adds between 3 and 9 of them.
std::vector<Vector2> RoundCorners(const std::vector<Vector2>& outline, float radius, bool isClosed, float edge) {
    std::vector<Vector2> result;
    const std::size_t count = outline.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Vector2 corner = outline[i];
        // The ends of an open outline have no second side to round towards. For turned bodies they
        // must also stay on the axis.
        if (!isClosed && (i == 0 || i == count - 1)) {
            result.push_back(corner);
            continue;
        }
        Vector2 back = outline[(i + count - 1) % count] - corner, ahead = outline[(i + 1) % count] - corner;
        const float backLength = glm::length(back), aheadLength = glm::length(ahead);
        if (backLength < 1e-5f || aheadLength < 1e-5f) continue;
        back /= backLength;
        ahead /= aheadLength;
        const float angle = std::acos(glm::clamp(glm::dot(back, ahead), -1.0f, 1.0f));
        // Nearly straight corners stay as they are: back and ahead almost cancel there, which
        // leaves no usable direction to the center. Very narrow ones are kept as well.
        if (angle > 3.05f || angle < 0.02f || radius < 1e-4f) {
            result.push_back(corner);
            continue;
        }
        // How far from the corner the arc begins. Staying under half of the shorter side keeps the
        // arcs of neighbouring corners apart, and the radius shrinks to match. At a right angle
        // with radius 0.1 and a side of 0.1, both become 0.049.
        const float cut = std::min(radius / std::tan(angle / 2), std::min(backLength, aheadLength) * 0.49f);
        const float arc = cut * std::tan(angle / 2);
        const Vector2 center = corner + glm::normalize(back + ahead) * (arc / std::sin(angle / 2));
        const Vector2 from = corner + back * cut - center, to = corner + ahead * cut - center;
        // The arc turns by what the corner lacks to a straight line. A right angle with arc 0.1
        // and edge 0.05 has 1.571 * 0.1 / 0.05 = 3.14, so 4 steps.
        const int steps = std::clamp(int(std::ceil((Math::Pi - angle) * arc / edge)), 2, 8);
        const float start = std::atan2(from.y, from.x);
        // Brought to within half a turn either way, as the two angles may lie on different sides
        // of the jump at Pi.
        const float turn = std::remainder(std::atan2(to.y, to.x) - start, 2 * Math::Pi);
        for (int step = 0; step <= steps; ++step) {
            const float at = start + turn * float(step) / float(steps);
            result.push_back(center + Vector2(std::cos(at), std::sin(at)) * arc);
        }
    }
    return result;
}

// Tapered first, then bent around an axis at its foot, then scaled.

Vector3 Solid::Deform(Vector3 point) const {
    const float height = top - foot;
    // 1 at the foot and taper at the top; places above or below keep the width of the nearer end.
    const float width = glm::mix(1.0f, taper, glm::clamp((point.y - foot) / std::max(height, 1e-4f), 0.0f, 1.0f));
    point.x *= width;
    point.z *= width;
    if (bend != 0) {
        // bend is the whole angle in radians between foot and top, and reach the radius at which
        // the middle line keeps its length. Height 1 and bend Pi / 2 give reach 0.637, and the
        // middle of the top lands 0.637 above the foot and as far towards +x.
        const float reach = height / bend, angle = (point.y - foot) / height * bend;
        point = {reach - (reach - point.x) * std::cos(angle), foot + (reach - point.x) * std::sin(angle), point.z};
    }
    // Presses what lies past the middle onto the plane x = 0, which makes the flat face of the
    // cut.
    if (isHalf) point.x = std::min(point.x, 0.0f);
    return point * scale;
}

// Takes back scale, bend and taper, in the reverse order of Deform. The cut of a half body can't
// be undone, so Distance handles it by itself.
Vector3 Solid::Undeform(Vector3 point) const {
    point /= scale;
    const float height = top - foot;
    if (bend != 0) {
        // For a negative bend, reach and way.x are negative near the middle line. Multiplying by
        // side turns both parts of way around, so that atan2 gives 0 at the foot and not half a
        // turn. As atan2 stays within half a turn, this holds for bends up to that.
        const float reach = height / bend, side = reach > 0 ? 1.0f : -1.0f;
        const Vector2 way(reach - point.x, point.y - foot);
        const float angle = std::atan2(way.y * side, way.x * side);
        point = {reach - side * glm::length(way), foot + angle / bend * height, point.z};
    }
    const float width = glm::mix(1.0f, taper, glm::clamp((point.y - foot) / std::max(height, 1e-4f), 0.0f, 1.0f));
    point.x /= width;
    point.z /= width;
    return point;
}

// Negative inside. The shape is measured as if neither tapered nor bent, so for such bodies the
// result is an estimate.
float Solid::Distance(Vector3 place) const {
    Vector3 point = Undeform(unplace * Vector4(place, 1));
    // How far the place is past the cut. The point is then moved back onto the cut and measured
    // there. For a whole body, minus infinity makes both this move and the later max do nothing.
    const float beyond = isHalf ? point.x : -Math::Infinity;    // the cut
    point.x -= std::max(beyond, 0.0f);
    float distance = 0;
    switch (kind) {
        case Kind::Box: {
            // Measured from the box without its rounding: the first term counts outside of it, the
            // second inside, and taking off round blows it up again.
            const Vector3 off = glm::abs(point) - (half - round);
            distance = glm::length(glm::max(off, Vector3(0))) + std::min(std::max({off.x, off.y, off.z}), 0.0f) - round;
            break;
        }
        case Kind::Ball: {
            // away is 1 on the surface, and dividing by the slope turns it into a length. With
            // equal radii r this is exactly the distance to the center less r; otherwise it is
            // close only near the surface. At the center the slope is 0, hence the separate
            // answer.
            const float away = glm::length(point / half), slope = glm::length(point / (half * half));
            distance = slope < 1e-6f ? -std::min({half.x, half.y, half.z}) : away * (away - 1) / slope;
            break;
        }
        case Kind::Lathe:
            // Turning makes all directions around the axis alike, so distance from the axis and
            // height are enough.
            distance = OutlineDistance(outline, {glm::length(Vector2(point.x, point.z)), point.y}, true);
            break;
        case Kind::Extrude: {
            // Handled as a box with two directions: out of the outline, and out of the flat sides.
            const Vector2 off(OutlineDistance(outline, point, false) + round, std::abs(point.z) - depth / 2 + round);
            distance = std::min(std::max(off.x, off.y), 0.0f) + glm::length(glm::max(off, Vector2(0))) - round;
            break;
        }
    }
    // Outside both body and cut, the two distances are at right angles: 0.3 and 0.4 make 0.5.
    // Otherwise the larger one decides, as a place must be within both to be inside.
    distance = beyond > 0 && distance > 0 ? std::hypot(distance, beyond) : std::max(distance, beyond);
    // The smallest scale keeps a stretched body from seeming farther away than it is: scale (1, 2,
    // 1) gives a factor of 1.
    return distance * std::min({scale.x, scale.y, scale.z});
}

// Measured before taper and bend, so it follows a bent body along its length: 0 at the foot, 1 at
// the top.
float Solid::HeightOf(Vector3 place) const {
    const Vector3 point = Undeform(unplace * Vector4(place, 1));
    return glm::clamp((point.y - foot) / std::max(top - foot, 1e-4f), 0.0f, 1.0f);
}

// Finds a ball around the placed skin, so place has to be set first. Its center is that of the box
// around the points, and radius is only ever raised.
void Solid::Enclose(float edge) {
    Bounds box;
    const Skin skin = Surface(edge);
    for (const Vector3& point : skin.points) box.Include(point);
    center = box.Center();
    for (const Vector3& point : skin.points) radius = std::max(radius, glm::distance(point, center));
}

Solid::Skin Solid::Surface(float edge, int stripes) const {
    // Scaling comes later and would enlarge the triangles: with a largest scale of 2, an edge of
    // 0.1 is built as 0.05.
    edge /= std::max({scale.x, scale.y, scale.z, 1e-3f});
    Skin skin = kind == Kind::Lathe     ? LatheSurface(edge, stripes)
                : kind == Kind::Extrude ? ExtrudeSurface(edge)
                                        : BoxSurface(edge);
    for (Vector3& point : skin.points) point = place * Vector4(Deform(point), 1);
    // Only turned bodies fill in sectors; for the others this adds a 0 for each point.
    skin.sectors.resize(skin.points.size());
    return skin;
}

/// Six sides, each a grid that is blown up to the rounded body.
Solid::Skin Solid::BoxSurface(float edge) const {
    const bool isBall = kind == Kind::Ball;
    const auto steps = [&](float reach) {
        std::vector<float> at;
        if (isBall) {
            const int count = std::clamp(int(std::round(1.5f * std::max({half.x, half.y, half.z}) / edge)), 2, 22);
            // Tangents of even angles become even steps once the cube is blown up to a ball. A
            // count of 3 gives -1, -0.268, 0.268 and 1.
            for (int i = 0; i <= count; ++i) at.push_back(std::tan((float(i) * 2 / float(count) - 1) * Math::Pi / 4));
            return at;
        }
        // Lines lie closer over the rounded edges than on the flat middle, which needs few. Reach
        // 0.5 with round and edge 0.1 gives -0.5, -0.4, -0.2, 0, 0.2, 0.4, 0.5.
        const int arc = std::clamp(int(std::ceil(round * 0.8f / edge)), 1, 4);
        const float flat = reach - round;
        const auto bow = [&](int i) { return round * std::tan(float(i) * Math::Pi / 4 / float(arc)); };
        for (int i = arc; i > 0; --i) at.push_back(-flat - bow(i));
        const int count = flat < 1e-4f ? 0 : std::max(1, int(std::round(2 * flat / std::max(edge * 2.2f, 1e-3f))));
        for (int i = 0; i <= count; ++i) at.push_back(count ? flat * (2 * float(i) / float(count) - 1) : 0);
        for (int i = 1; i <= arc; ++i) at.push_back(flat + bow(i));
        return at;
    };
    const Vector3 reach = isBall ? Vector3(1) : half;
    const Vector3 core = half - round;
    Skin skin;
    for (int face = 0; face < 6; ++face) {
        const int out = face / 2, u = (out + 1) % 3, v = (out + 2) % 3;
        const std::vector<float> us = steps(reach[u]), vs = steps(reach[v]);
        // Must come before the points of this face are added, as their number so far is the index
        // of its first.
        AddGrid(skin.triangles, unsigned(us.size()), unsigned(vs.size()), unsigned(skin.points.size()));
        for (const float atU : us) {
            for (const float atV : vs) {
                Vector3 point;
                point[out] = face % 2 ? -reach[out] : reach[out];
                point[u] = atU;
                point[v] = atV;
                if (isBall) {
                    skin.points.push_back(glm::normalize(point) * half);
                } else {
                    // The nearest point of the inner box; going out from it by round gives flat
                    // sides and rounded edges alike. The tiny addition keeps normalize from
                    // dividing 0 by 0 when there is no rounding.
                    const Vector3 inner = glm::clamp(point, -core, core);
                    skin.points.push_back(inner + glm::normalize(point - inner + 1e-9f) * round);
                }
            }
        }
    }
    return skin;
}

Solid::Skin Solid::LatheSurface(float edge, int stripes) const {
    const std::vector<Vector2> line = Refine(outline, edge * 2, false);
    float widest = 0;
    for (const Vector2& point : line) widest = std::max(widest, point.x);
    int sectors = std::clamp(int(std::round(2 * Math::Pi * widest / edge)), 6, 40);
    // Raised to a multiple of stripes, with at least two sectors for each. 13 sectors and 5
    // stripes become 15, three to a stripe, so sector 7 is in stripe 7 / 3 = 2.
    if (stripes) sectors = (std::max(sectors, stripes * 2) + stripes - 1) / stripes * stripes;

    Skin skin;
    // Neighbouring sectors share no points: their stripes may differ. Equal ones are joined later.
    for (int sector = 0; sector < sectors; ++sector) {
        AddGrid(skin.triangles, 2, unsigned(line.size()), unsigned(skin.points.size()));
        for (int side = 0; side < 2; ++side) {
            // The remainder brings the last side back to angle 0, so its points match the first
            // ones exactly.
            const float angle = 2 * Math::Pi * float((sector + side) % sectors) / float(sectors);
            for (const Vector2& point : line) {
                skin.points.emplace_back(point.x * std::cos(angle), point.y, point.x * std::sin(angle));
                skin.sectors.push_back(stripes ? sector / (sectors / stripes) : 0);
            }
        }
    }
    return skin;
}

Solid::Skin Solid::ExtrudeSurface(float edge) const {
    std::vector<Vector2> line = Refine(outline, edge * 1.5f, true);
    const std::size_t count = line.size();
    float area = 0;
    // Twice the area, negative if the outline runs clockwise. It is then reversed, because both
    // the outward directions and Triangulate rely on counterclockwise order.
    for (std::size_t i = 0; i < count; ++i) area += Cross(line[i], line[(i + 1) % count]);
    if (area < 0) std::reverse(line.begin(), line.end());

    std::vector<Vector2> outwards(count);
    for (std::size_t i = 0; i < count; ++i) {
        const Vector2 along = glm::normalize(line[i] - line[(i + count - 1) % count]) +
                              glm::normalize(line[(i + 1) % count] - line[i]);
        // The mean direction of the two sides that meet here, turned a quarter to the right: along
        // the bottom, (1, 0) becomes (0, -1), which is outwards.
        outwards[i] = glm::normalize(Vector2(along.y, -along.x) + 1e-9f);
    }
    // From the rim of one flat side over the rounded edges to the other: how far inwards, and z.
    std::vector<Vector2> profile;
    const int arc = std::clamp(int(std::ceil(round * 1.5f / edge)), 1, 3);
    for (int i = 0; i <= arc; ++i) {
        const float angle = float(i) * Math::Pi / 2 / float(arc);
        // Depth 0.2 with round 0.05 and one step gives (0.05, -0.1) and (0, -0.05); the loop below
        // mirrors them to (0, 0.05) and (0.05, 0.1).
        profile.emplace_back(round * (1 - std::sin(angle)), round * (1 - std::cos(angle)) - depth / 2);
    }
    for (int i = arc; i >= 0; --i) profile.emplace_back(profile[std::size_t(i)].x, -profile[std::size_t(i)].y);

    Skin skin;
    // One column more than there are points: the last repeats the first and closes the band.
    AddGrid(skin.triangles, unsigned(count + 1), unsigned(profile.size()), 0);
    for (std::size_t i = 0; i <= count; ++i) {
        for (const Vector2& step : profile) {
            skin.points.emplace_back(line[i % count] - outwards[i % count] * step.x, step.y);
        }
    }
    std::vector<Vector2> flat(count);
    // Drawn in by as much as the ends of the profile, so that the flat sides meet the band point
    // for point.
    for (std::size_t i = 0; i < count; ++i) flat[i] = line[i] - outwards[i] * round;
    const std::vector<glm::uvec3> cap = Triangulate(flat);
    for (const float side : {-0.5f, 0.5f}) {
        const unsigned first = unsigned(skin.points.size());
        for (const Vector2& point : flat) skin.points.emplace_back(point, side * depth);
        for (const glm::uvec3& triangle : cap) skin.triangles.push_back(triangle + first);
    }
    return skin;
}
