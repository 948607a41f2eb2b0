#include "Engine/Interface/StaysOnScreen.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"

COMPONENT(StaysOnScreen, {.needs = {&Rect::Class()}})

namespace {

constexpr float FadeRange = 60;    // in its own units

/// How far something must move to lie between two edges. What is too long keeps to the first.
float Inwards(float start, float length, float from, float to) {
    return std::max(std::min(to - length - start, 0.0f), from - start);
}

}    // namespace

void StaysOnScreen::LateTick() {
    const Ref<Camera> camera = Camera::Main();
    Rect& rect = *Get<Rect>();
    const Vector2 size = rect.Size();
    if (!camera || size.x <= 0) return;

    // Whatever has moved it since told it a new place.
    const Vector2 place = rect.AnchoredPosition();
    if (place != _shownPlace) _ownPlace = place;
    const auto corners = rect.WorldCorners();
    const Vector2 lowerLeft = camera->ToScreen(corners[0]);
    const float unit = (camera->ToScreen(corners[3]).x - lowerLeft.x) / size.x;    // in pixels
    if (unit <= 0) return;
    const Vector2 own = lowerLeft / unit + _ownPlace - place, screen = Screen::Size() / unit;

    Vector2 shift(Inwards(own.x, size.x, margin.x, screen.x - margin.x - right), 0);
    const float reach = std::max(size.x / 2 - corner, 0.0f), slide = std::clamp(shift.x, -reach, reach);
    if (tail.empty()) {
        const float hidden = std::abs(shift.x - slide) - corner;    // from the edge to its tail
        if (const Ref<CanvasGroup> group = Get<CanvasGroup>())
            group->SetAlpha(std::clamp(1 - hidden / FadeRange, 0.0f, 1.0f));
        shift.x = slide;
    } else {
        shift.y = -Inwards(screen.y - own.y - size.y, size.y, margin.y, screen.y - margin.y);
    }
    _shownPlace = _ownPlace + shift;
    rect.SetAnchoredPosition(_shownPlace);

    const Vector2 tailShift(shift.x - slide, shift.y);
    for (const Ref<Rect>& part : tail) part->SetAnchoredPosition(part->AnchoredPosition() + tailShift - _tailShift);
    _tailShift = tailShift;
}
