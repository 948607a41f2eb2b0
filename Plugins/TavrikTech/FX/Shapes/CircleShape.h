/*
 * A disc around its object, whose border runs through all its vertices.
 */
#pragma once
#include "Plugins/TavrikTech/FX/Shapes/Shape.h"

class CircleShape : public Shape {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);

    int VerticesLength() const override;
    /* A fan over n points has n - 2 triangles. */
    int IndicesLength() const override { return 3 * VerticesLength() - 6; }

    FIELDS(Shape, _radius)
    OPERATIONS(SetRadius)

protected:
    void Draw(Buffers& to) const override;

private:
    float _radius = 1;
};
