/*
 * Keeps a child line in step with the shape, creating, moving or destroying it as the setting
 * asks.
 */
#include "Plugins/TavrikTech/FX/Shapes/DirectedShape.h"

#include "Engine/Graphics/Lines.h"

COMPONENT(DirectedShape)

namespace {
constexpr const char* DirectionLine = "DirectionLine";
}

void DirectedShape::SetDrawDirection(bool draws) {
    _drawDirection = draws;
    UpdateDirectionLine();
}

void DirectedShape::RedrawWithLine() {
    Redraw();
    UpdateDirectionLine();
}

void DirectedShape::UpdateDirectionLine() {
    Ref<SceneObject> line = sceneObject().Find(DirectionLine);
    if (!_drawDirection) return DestroyNow(line);
    if (!line) {
        const Ref<SceneObject> outline = sceneObject().Find("Outline");
        if (!outline) return;
        // Copied once and later found by its name, so a redraw only moves the points.
        line = Instantiate(*outline, &sceneObject());
        line->SetName(DirectionLine);
    }
    const Vector2 ends = DirectionLineEnds();
    // The line lies on its back, so its y is the shape's forward.
    line->Get<LineRenderer>()->SetPoints({{0, ends.x, 0}, {0, ends.y, 0}});
}
