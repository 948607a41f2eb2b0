/*
 * A flat rectangle described by its length, its width and whether it starts at its object. The
 * setter for the edge and the shorter Set go through the full Set, which decides on redrawing.
 */
#pragma once
#include "Plugins/TavrikTech/FX/Shapes/DirectedShape.h"

class RectangleShape : public DirectedShape {
public:
    float Length() const { return _length; }
    void SetLength(float length);
    float Width() const { return _width; }
    void SetWidth(float width);
    /// It begins at its object and reaches forward, instead of lying around it.
    bool CenterOnEdge() const { return _centerOnEdge; }
    // Passing the present sizes leaves them unchanged, so only a real switch redraws.
    void SetCenterOnEdge(bool centers) { Set(_length, _width, centers); }
    void Set(float length, float width) { Set(length, width, _centerOnEdge); }
    void Set(float length, float width, bool centerOnEdge);

    // Fixed, and must match the corners and triangles that Draw writes.
    int VerticesLength() const override { return 4; }
    int IndicesLength() const override { return 6; }

    FIELDS(DirectedShape, _length, _width, _centerOnEdge)
    OPERATIONS(SetLength, SetWidth, SetCenterOnEdge)

protected:
    void Draw(Buffers& to) const override;
    Vector2 DirectionLineEnds() const override { return {0, _length}; }

private:
    float _length = 4, _width = 1;
    bool _centerOnEdge = false;
};
