/*
 * Holds the screen's size, safe area and picture detail, and raises an event after each SetSize,
 * when the new values can already be read.
 */
#include "Engine/System/Screen.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"

namespace {
struct State {
    int width = Screen::DefaultWidth, height = Screen::DefaultHeight;
    Area safeArea;
    Event<> changed;
    Screen::Detail detail;
};
PerWorld<State> state;
}    // namespace

int Screen::Width() { return state->width; }
int Screen::Height() { return state->height; }
Area Screen::SafeArea() { return state->safeArea.IsEmpty() ? Area{{0, 0}, Size()} : state->safeArea; }
Event<>& Screen::Changed() { return state->changed; }
const Screen::Detail& Screen::PictureDetail() { return state->detail; }

Vector2 Screen::PictureSize() {
    const Detail& detail = state->detail;
    if (detail.width <= 0 || detail.height <= 0) return Size();
    const Vector2 part = Vector2(detail.width, detail.height) / Size();
    // One factor for both sides keeps the proportions, and 1 as its limit forbids enlarging. A
    // 1080 x 1920 screen with limits 540 x 540 takes min(0.5, 0.28125), which gives 304 x 540.
    return glm::max(glm::round(Size() * std::min({part.x, part.y, 1.0f})), 1.0f);
}

void Screen::SetPictureDetail(const Detail& detail) { state->detail = detail; }

void Screen::SetSize(int width, int height, const Area& safeArea) {
    state->width = std::max(width, 1);
    state->height = std::max(height, 1);
    state->safeArea = safeArea;
    state->changed.Raise();
}
