#include "Engine/Interface/ScreenEdge.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"

COMPONENT(ScreenEdge, {.needs = {&Rect::Class()}})

namespace {
PerWorld<std::vector<ScreenEdge*>> active;
}

void ScreenEdge::OnActivated() { active->push_back(this); }
void ScreenEdge::OnDeactivated() { std::erase(*active, this); }

Vector2 ScreenEdge::TakenBetween(float bottom, float top) {
    const float width = Screen::Size().x;
    Vector2 taken(0);
    for (const ScreenEdge* edge : *active) {
        const auto corners = edge->Get<Rect>()->WorldCorners();
        const Vector3 low = corners[0], high = corners[2];
        if (high.y <= bottom || low.y >= top || CanvasGroup::IsTransparent(edge->sceneObject())) continue;
        if (low.x + high.x < width) {
            taken.x = std::max(taken.x, high.x);
        } else {
            taken.y = std::max(taken.y, width - low.x);
        }
    }
    return taken;
}
