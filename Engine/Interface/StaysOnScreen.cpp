#include "Engine/Interface/StaysOnScreen.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"
#include "Engine/System/Screen.h"

COMPONENT(StaysOnScreen, {.needs = {&Rect::Class()}})

void StaysOnScreen::LateTick() {
    const Ref<Camera> camera = Camera::Main();
    Rect& rect = *Get<Rect>();
    const float width = rect.Width();
    if (!camera || width <= 0) return;

    // Whatever has moved it since told it a new place.
    const float place = rect.AnchoredPosition().x;
    if (place != _shownPlace) _ownPlace = place;
    const auto corners = rect.WorldCorners();
    const float from = camera->ToScreen(corners[0]).x, to = camera->ToScreen(corners[3]).x;
    const float unit = (to - from) / width;    // in pixels
    if (unit <= 0) return;
    const float left = from / unit + _ownPlace - place, right = left + width, screen = Screen::Size().x / unit;

    float shift = 0;
    if (left < margin) {
        shift = margin - left;
    } else if (right > screen - margin) {
        shift = std::max(screen - margin - right, margin - left);
    }
    const float reach = std::max(width / 2 - corner, 0.0f);
    shift = std::clamp(shift, -reach, reach);
    _shownPlace = _ownPlace + shift;
    rect.SetAnchoredPosition({_shownPlace, rect.AnchoredPosition().y});
}
