#pragma once
#include "Plugins/TavrikTech/FX/Shapes/Shape.h"

/// A shape that looks forward, and may show it by a line. The line is made like its child "Outline".
class DirectedShape : public Shape {
public:
    bool DrawDirection() const { return _drawDirection; }
    void SetDrawDirection(bool draws);

    FIELDS(Shape, _drawDirection)
    OPERATIONS(SetDrawDirection)

protected:
    /// Where the line begins and ends in front of the object.
    virtual Vector2 DirectionLineEnds() const = 0;
    void UpdateDirectionLine();
    void RedrawWithLine();

private:
    bool _drawDirection = false;
};
