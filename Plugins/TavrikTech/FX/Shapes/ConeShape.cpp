/*
 * Builds a slice of a disc as a fan from the centre, or a slice of a ring as a strip between two
 * arcs. IsPie chooses, and the vertex count, Draw and the triangles must all follow the same
 * choice.
 */
#include "Plugins/TavrikTech/FX/Shapes/ConeShape.h"

#include <cmath>

#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

COMPONENT(ConeShape)

void ConeShape::SetRadius(float radius) {
    if (Change(_radius, SingleExtender::RangeMin(radius, 0.01f))) RedrawWithLine();
}
void ConeShape::SetInnerRadius(float radius) {
    if (Change(_innerRadius, SingleExtender::RangeMin(radius, 0))) RedrawWithLine();
}
void ConeShape::SetAngle(float angle) {
    // The direction line depends on the radii alone, so it can stay as it is.
    if (Change(_angle, SingleExtender::Range(angle, 0, 360))) Redraw();
}

void ConeShape::Set(float radius, float innerRadius, float angle) {
    Change(_radius, radius);
    Change(_innerRadius, innerRadius);
    Change(_angle, angle);
    RedrawWithLine();
}

// A radius of 4 and 90 degrees give an arc of 6.28 and 32 points. At least 2 are needed, since
// Draw divides by one less.
int ConeShape::ArcPoints() const { return PointsOn(_radius * (2 * Math::Pi) * _angle / 360, 2); }

void ConeShape::Draw(Buffers& to) const {
    const int arc = ArcPoints(), last = VerticesLength() - 1;
    const float step = _angle / float(arc - 1);
    const auto put = [&](int index, Vector3 vertex, Vector2 uv) {
        to.Vertices.at(std::size_t(index)) = vertex;
        to.Borders[0].at(std::size_t(index)) = OnLine(vertex);
        to.UVs.at(std::size_t(index)) = uv;
    };
    int next = 0;
    const auto addTriangle = [&](int a, int b, int c) {
        for (const int corner : {a, b, c}) to.Indices.at(std::size_t(next++)) = corner;
    };

    // From left to right, and along the inner arc back to the left.
    if (IsPie()) put(0, Vector3(0), {0, 0});
    for (int i = 0; i < arc; ++i) {
        const float angle = glm::radians(_angle * -0.5f + step * float(i));
        const Vector3 direction(std::sin(angle), 0, std::cos(angle));
        put(IsPie() ? i + 1 : i, direction * _radius, OnDisc(direction));
        // Filled from the end, so that the vertices in order trace the closed outline. With 3 arc
        // points the inner ones go to 5, 4 and 3.
        if (!IsPie()) put(last - i, direction * _innerRadius, OnDisc(direction));
    }
    for (int i = 0; i + 1 < arc; ++i) {
        if (IsPie()) {
            addTriangle(i + 2, 0, i + 1);
        } else {
            // Outer points i and i + 1 face inner points last - i and last - 1 - i, and two
            // triangles fill the gap.
            addTriangle(i, i + 1, last - i);
            addTriangle(i + 1, last - 1 - i, last - i);
        }
    }
}
