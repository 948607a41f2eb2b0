/*
 * Keeps a list of the active edges in each world and answers from it how much of the screen they
 * take. The questions go through Places, which measures the edges anew, leaves out transparent
 * ones and sorts them by position and width.
 */
#include "Engine/Interface/ScreenEdge.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"

COMPONENT(ScreenEdge, {.needs = {&Rect::Class()}})

namespace {
PerWorld<std::vector<ScreenEdge*>> active;
}

void ScreenEdge::OnActivated() { active->push_back(this); }
void ScreenEdge::OnDeactivated() { std::erase(*active, this); }

std::vector<Area> ScreenEdge::Places(Kind kind) {
    std::vector<Area> places;
    for (const ScreenEdge* edge : *active) {
        if (CanvasGroup::IsTransparent(edge->sceneObject())) continue;
        const auto corners = edge->Get<Rect>()->WorldCorners();
        const Area place{corners[0], corners[2]};
        // How far its middle lies from the screen's. On a width of 1200, a place from 0 to 300 is
        // 450 aside, more than the 200 needed for Aside; one from 0 to 1200 is 0 aside and wider
        // than 900, so it is Across.
        const float width = Screen::Size().x, aside = std::abs(place.min.x + place.max.x - width) / 2;
        const Kind found = aside >= width / 6               ? Kind::Aside
                           : place.Size().x > width * 3 / 4 ? Kind::Across
                                                            : Kind::InMiddle;
        if (found == kind) places.push_back(place);
    }
    return places;
}

Vector2 ScreenEdge::TakenBetween(float bottom, float top) {
    const float width = Screen::Size().x;
    Vector2 taken(0);
    for (const Area& place : Places(Kind::Aside)) {
        if (place.max.y <= bottom || place.min.y >= top) continue;
        if (place.min.x + place.max.x < width) {
            taken.x = std::max(taken.x, place.max.x);
        } else {
            taken.y = std::max(taken.y, width - place.min.x);
        }
    }
    return taken;
}

float ScreenEdge::Top() {
    float top = Screen::Size().y;
    for (const Area& place : Places(Kind::Across)) top = std::min(top, place.min.y);
    return top;
}

float ScreenEdge::DepthBehind(const Area& part) {
    float depth = 0;
    for (const Area& place : Places(Kind::InMiddle)) {
        // Negative on an axis on which the two lie apart; the smaller side then loses against the
        // 0 in depth.
        const Vector2 shared = glm::min(place.max, part.max) - glm::max(place.min, part.min);
        depth = std::max(depth, std::min(shared.x, shared.y));
    }
    return depth;
}
