#pragma once
#include "Plugins/TavrikTech/FX/Shapes/DirectedShape.h"

/// A slice of a disc in front of its object; with an inner radius, a slice of a ring.
class ConeShape : public DirectedShape {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    float InnerRadius() const { return _innerRadius; }
    void SetInnerRadius(float radius);
    /// Degrees, half of them to either side.
    float Angle() const { return _angle; }
    void SetAngle(float angle);
    /// NaN keeps a value.
    void Set(float radius, float innerRadius, float angle);

    int VerticesLength() const override { return IsPie() ? ArcPoints() + 1 : 2 * ArcPoints(); }
    int IndicesLength() const override { return 3 * VerticesLength() - 6; }

    FIELDS(DirectedShape, _radius, _innerRadius, _angle)
    OPERATIONS(SetRadius, SetInnerRadius, SetAngle)

protected:
    void Draw(Buffers& to) const override;
    Vector2 DirectionLineEnds() const override { return {_innerRadius - 0.5f, _radius + 0.5f}; }

private:
    bool IsPie() const { return _innerRadius < 0.1f; }
    int ArcPoints() const;

    float _radius = 4, _innerRadius = 0, _angle = 90;
};
