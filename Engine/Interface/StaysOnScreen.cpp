#include "Engine/Interface/StaysOnScreen.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/ScreenEdge.h"
#include "Engine/System/Screen.h"
#include "Engine/Time/Time.h"

COMPONENT(StaysOnScreen, {.needs = {&Rect::Class()}})

namespace {

constexpr float Overlap = 30;    // so much of it may be out of sight before it fades, in its own units
constexpr float FadeTime = 0.2f;
constexpr float FollowSpeed = 900;    // how fast the room at its sides changes, in its own units a second
constexpr float SmallestScale = 0.6f;

/// How far something must move to lie between two edges. What is too long keeps to the first.
float Inwards(float start, float length, float from, float to) {
    return std::max(std::min(to - length - start, 0.0f), from - start);
}

bool IsSeen(const SceneObject& board) {
    const auto shows = [&](const Camera* camera) { return camera->Mask() & 1u << board.Layer(); };
    return std::ranges::any_of(Camera::Shown(), shows) && !CanvasGroup::IsTransparent(board);
}

}    // namespace

void StaysOnScreen::LateTick() {
    const Ref<Camera> camera = Camera::Main();
    Rect& rect = *Get<Rect>();
    const Vector2 size = rect.Size(), pivot = rect.Pivot();
    const Ref<SceneObject> board = sceneObject().Parent();
    const bool wasShown = std::exchange(_isShown, camera && size.x > 0 && IsSeen(*board));
    if (!_isShown) return;

    // Whatever has moved it since told it a new place.
    const Vector2 place = rect.AnchoredPosition();
    if (place != _shownPlace) _ownPlace = place;
    const auto corners = rect.WorldCorners();
    const float width = camera->ToScreen(corners[3]).x - camera->ToScreen(corners[0]).x;
    const float unit = width / size.x / sceneObject().LocalScale().x;    // in pixels
    if (unit <= 0) {    // it has its back to the camera, and turns around at once
        _isShown = false;
        Fade(false, true);
        return;
    }
    const Vector2 screen = Screen::Size() / unit;
    const Vector2 own = Vector2(camera->ToScreen(sceneObject().Position())) / unit + _ownPlace - place;
    const float bottom = own.y - size.y * pivot.y, top = bottom + size.y;
    const float highest = std::min(screen.y - margin.y, ScreenEdge::Top() / unit - margin.x);

    Vector2 shift(0);
    bool isSeen = true;
    if (!tail.empty()) shift.y = -Inwards(-top, size.y, -highest, -margin.y);
    FollowEdges(ScreenEdge::TakenBetween((bottom + shift.y) * unit, (top + shift.y) * unit) / unit, !wasShown);
    const float from = _taken.x + margin.x, to = screen.x - _taken.y - margin.x;
    const float scale = std::clamp((to - from) / size.x, SmallestScale, 1.0f), length = size.x * scale;
    shift.x = Inwards(own.x - length * pivot.x, length, from, to);
    const float reach = std::max(length / 2 - corner, 0.0f), slide = std::clamp(shift.x, -reach, reach);
    if (tail.empty()) {
        const float left = own.x + slide - length * pivot.x;
        const float behind =
            ScreenEdge::DepthBehind({Vector2(left, bottom) * unit, Vector2(left + length, top) * unit}) / unit;
        const float hidden = std::max({std::abs(shift.x - slide), margin.y - bottom, top - highest, behind});
        isSeen = hidden < Overlap;
        shift.x = slide;
    } else if (_leaves) {
        const Vector2 end(camera->ToScreen(board->Position()));
        isSeen = end == glm::clamp(end, Vector2(0), Screen::Size());
    }
    Fade(isSeen, !wasShown);

    const Vector2 tailShift(shift.x - slide, shift.y);
    for (const Ref<Rect>& part : tail) part->SetAnchoredPosition(part->AnchoredPosition() + tailShift - _tailShift);
    _tailShift = tailShift;

    shift.y -= size.y * (1 - scale) * pivot.y;    // it shrinks towards its lower edge
    _shownPlace = _ownPlace + shift;
    rect.SetAnchoredPosition(_shownPlace);
    sceneObject().SetLocalScale(scale);
}

/// Whoever stops near the edge sees it or not, but no ghost of it.
void StaysOnScreen::Fade(bool isIn, bool isAtOnce) {
    const float step = isAtOnce ? 1 : Time::RealDelta() / FadeTime;
    _alpha = Math::MoveTowards(_alpha, isIn ? 1 : 0, step);
    for (const SceneObject* part : sceneObject().Parent()->Children()) {
        if (const Ref<IFadable> look = part->Get<IFadable>()) look->SetAlpha(_alpha);
    }
}

void StaysOnScreen::FollowEdges(Vector2 taken, bool isAtOnce) {
    const float step = isAtOnce ? Math::Infinity : FollowSpeed * Time::RealDelta();
    _taken = {Math::MoveTowards(_taken.x, taken.x, step), Math::MoveTowards(_taken.y, taken.y, step)};
}
