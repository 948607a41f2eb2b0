/*
 * Draws four corners and two triangles, and redraws only when a value has really changed.
 */
#include "Plugins/TavrikTech/FX/Shapes/RectangleShape.h"

COMPONENT(RectangleShape)

void RectangleShape::SetLength(float length) {
    if (Change(_length, length)) RedrawWithLine();
}
void RectangleShape::SetWidth(float width) {
    // The direction line depends on the length alone.
    if (Change(_width, width)) Redraw();
}

void RectangleShape::Set(float length, float width, bool centerOnEdge) {
    const bool isMoved = std::exchange(_centerOnEdge, centerOnEdge) != centerOnEdge;
    // Both run before the test below, as a short-circuit there would leave the width unset.
    const bool hasLength = Change(_length, length), hasWidth = Change(_width, width);
    if (isMoved || hasLength || hasWidth) RedrawWithLine();
}

void RectangleShape::Draw(Buffers& to) const {
    constexpr Vector2 Corners[]{{1, 0}, {0, 0}, {0, 1}, {1, 1}};
    // A length of 4 reaches from -2 to 2, or from 0 to 4 on the edge.
    const float back = _centerOnEdge ? 0 : -_length * 0.5f;
    for (std::size_t i = 0; i < 4; ++i) {
        to.Vertices[i] = {(Corners[i].x - 0.5f) * _width, 0, back + Corners[i].y * _length};
        to.Borders[0][i] = OnLine(to.Vertices[i]);
        to.UVs[i] = Corners[i];
    }
    constexpr int Triangles[]{1, 2, 0, 2, 3, 0};
    std::copy(std::begin(Triangles), std::end(Triangles), to.Indices.begin());
}
