/*
 * Builds a band out of equal segments, each with two points on the outer edge and one on the
 * inner, and closes it with a doubled pair of points. The number of segments follows the outer
 * radius, the longer edge.
 */
#include "Plugins/TavrikTech/FX/Shapes/RingShape.h"

#include <cmath>

#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

COMPONENT(RingShape)

namespace {
constexpr float Smallest = 0.01f, LargestRadius = 16;
}

void RingShape::SetRadius(float radius) {
    if (Change(_radius, SingleExtender::Range(radius, Smallest, LargestRadius))) Redraw();
}

void RingShape::SetWidth(float width) {
    if (Change(_width, SingleExtender::RangeMin(width, Smallest))) Redraw();
}

void RingShape::Set(float radius, float width) {
    // Unlike SetRadius this lets the radius go down to 0. Both changes are made before the test,
    // so neither is skipped.
    const bool hasRadius = Change(_radius, SingleExtender::Range(radius, 0, LargestRadius));
    const bool hasWidth = Change(_width, width);
    if (hasRadius || hasWidth) Redraw();
}

void RingShape::Draw(Buffers& to) const {
    // A radius of 1 and a width of 0.3 give an outer arc of about 7.23, so 37 segments and 113
    // vertices.
    const auto count = std::size_t(Segments());
    const auto direction = [&](float segment) {
        const float angle = segment * 2 * Math::Pi / float(count);
        return Vector3(std::cos(angle), 0, std::sin(angle));
    };
    // The points of a segment: outer, inner, and outer again halfway to the next one.
    for (std::size_t i = 0; i < count; ++i) {
        const float here = float(i), half = here + 0.5f, all = float(count);
        const std::size_t first = 3 * i;
        to.Vertices.at(first) = direction(here) * OuterRadius();
        to.Vertices.at(first + 1) = direction(here) * InnerRadius();
        to.Vertices.at(first + 2) = direction(half) * OuterRadius();
        // The inner border gets one point for each segment and the outer one two, as
        // GetBordersLength reports.
        to.Borders[0].at(i) = OnLine(to.Vertices[first + 1]);
        to.Borders[1].at(2 * i) = OnLine(to.Vertices[first]);
        to.Borders[1].at(2 * i + 1) = OnLine(to.Vertices[first + 2]);
        to.UVs.at(first) = {here / all, 1};
        to.UVs.at(first + 1) = {here / all, 0};
        to.UVs.at(first + 2) = {half / all, 1};

        // Corners 3 and 4 are the outer and inner point of the next segment. For the last segment
        // they are the closing pair written after the loop.
        constexpr int Corners[]{2, 0, 1, 2, 1, 4, 2, 4, 3};
        for (std::size_t corner = 0; corner < 9; ++corner) to.Indices.at(9 * i + corner) = int(first) + Corners[corner];
    }
    // It ends where it began, at the other end of its picture.
    for (const std::size_t i : {0, 1}) {
        to.Vertices.at(3 * count + i) = to.Vertices[i];
        // Reusing the first points would take the picture from nearly 1 back to 0 within the last
        // segment.
        to.UVs.at(3 * count + i) = {1, to.UVs[i].y};
    }
}
