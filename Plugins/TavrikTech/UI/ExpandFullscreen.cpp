/*
 * Shifts a rect's offsets until its corners meet those of the root canvas, both measured in the
 * rect's own space.
 */
#include "Plugins/TavrikTech/UI/ExpandFullscreen.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"

COMPONENT(ExpandFullscreen, {.order = -1, .needs = {&Rect::Class()}})

void ExpandFullscreen::OnCreated() { Expand(*Get<Rect>()); }

void ExpandFullscreen::Expand(Rect& rect) {
    const auto screen = rect.GetInParents<Canvas>()->Root().Get<Rect>()->WorldCorners();
    const SceneObject& object = rect.sceneObject();
    const Vector2 lowerLeft = object.ToLocal(screen[0]), upperRight = object.ToLocal(screen[2]);
    const Area own = rect.Local();
    // Adds the gap between the edges: with own.min.x at -50 and the screen's left at -200, the
    // offset falls by 150.
    rect.SetOffsetMin(rect.OffsetMin() + lowerLeft - own.min);
    rect.SetOffsetMax(rect.OffsetMax() + upperRight - own.max);
}
