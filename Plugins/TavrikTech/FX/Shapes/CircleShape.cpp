/*
 * Places points evenly round the circle and fills it with a fan of triangles from the first point.
 */
#include "Plugins/TavrikTech/FX/Shapes/CircleShape.h"

#include <cmath>

COMPONENT(CircleShape)

void CircleShape::SetRadius(float radius) {
    if (Change(_radius, radius)) Redraw();
}

// A radius of 1 has an arc of 6.28, which takes 32 points.
int CircleShape::VerticesLength() const { return PointsOn(_radius * (2 * Math::Pi), 3); }

void CircleShape::Draw(Buffers& to) const {
    const auto count = std::size_t(VerticesLength());
    const float step = 2 * Math::Pi / float(count);
    for (std::size_t i = 0; i < count; ++i) {
        const Vector3 direction(std::cos(step * float(i)), 0, std::sin(step * float(i)));
        to.Vertices.at(i) = direction * _radius;
        to.Borders[0].at(i) = OnLine(to.Vertices[i]);
        to.UVs.at(i) = OnDisc(direction);
    }
    // The points run anticlockwise from above, so the later one comes first to turn each triangle
    // clockwise.
    for (std::size_t i = 0; i + 2 < count; ++i) {
        to.Indices.at(3 * i) = 0;
        to.Indices.at(3 * i + 1) = int(i) + 2;
        to.Indices.at(3 * i + 2) = int(i) + 1;
    }
}
