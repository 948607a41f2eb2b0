#pragma once
#include "Plugins/TavrikTech/FX/Shapes/Shape.h"

/// A band around its object. Its first line is the inner edge, the second the outer one.
class RingShape : public Shape {
public:
    /// To the middle of the band.
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    float Width() const { return _width; }
    void SetWidth(float width);
    /// Both in one; a width of 0 hides it.
    void Set(float radius, float width);
    float InnerRadius() const { return _radius - _width * 0.5f; }
    float OuterRadius() const { return _radius + _width * 0.5f; }

    int VerticesLength() const override { return 3 * Segments() + 2; }
    int IndicesLength() const override { return 9 * Segments(); }
    int GetBordersLength(int index) const override { return index == 0 ? Segments() : 2 * Segments(); }

    FIELDS(Shape, _radius, _width)
    OPERATIONS(SetRadius, SetWidth)

protected:
    void Draw(Buffers& to) const override;

private:
    int Segments() const { return PointsOn(OuterRadius() * (2 * Math::Pi), 3); }

    float _radius = 1, _width = 0.3f;
};
