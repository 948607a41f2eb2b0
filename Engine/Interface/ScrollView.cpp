/*
 * Moves a content rectangle behind a view by finger, by its remaining speed or to a normalised
 * position, and builds pages on top of that. OnBeginDrag notes where finger and content are,
 * OnDrag places the content from there, and LateTick measures the speed during a drag and uses it
 * up afterwards. Overshoot tells both how far the content is off its edges. PageView drops that
 * speed at the end of a drag and glides to a page itself.
 */
#include "Engine/Interface/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Time/Time.h"

COMPONENT(ScrollView, {.needs = {&Rect::Class()}})
COMPONENT(PageView)

namespace {

constexpr int Nobody = -1;
constexpr float SlowEnough = 1;          // units a second: then it stands
constexpr float StoppedByTouch = 300;    // faster lists are only stopped by a tap, not clicked
constexpr float Agility = 10;            // how fast the speed follows the finger
constexpr float PageTime = 0.1f;
constexpr float SwipeSpeed = 500;

/// Pulled further beyond an edge, it follows less and less.
float Stretched(float beyond, float viewSize) {
    // Approaches viewSize without passing it: in a view of 400, 100 beyond the edge become about
    // 48.
    return (1 - 1 / (std::abs(beyond) * 0.55f / viewSize + 1)) * viewSize * (beyond < 0 ? -1.0f : 1.0f);
}

}    // namespace

const Rect& ScrollView::Viewport() const { return viewport ? *viewport : *Get<Rect>(); }

Area ScrollView::ContentArea() const {
    const SceneObject& view = Viewport().sceneObject();
    Area area{Vector2(Math::Infinity), Vector2(-Math::Infinity)};
    for (const Vector3& corner : content->WorldCorners()) {
        const Vector2 point = view.ToLocal(corner);
        area.min = glm::min(area.min, point);
        area.max = glm::max(area.max, point);
    }
    return area;
}

Vector2 ScrollView::Overshoot(Vector2 delta) const {
    Vector2 back{0};
    if (movement == ScrollMovement::Free || !content) return back;
    const Area view = Viewport().Local();
    Area area = ContentArea();
    area.min += delta;
    area.max += delta;
    const bool scrolls[]{horizontal, vertical};
    for (int axis = 0; axis < 2; ++axis) {
        if (!scrolls[axis]) continue;
        // Content that fits stays at its beginning: the left, or the top.
        const bool fits = area.Size()[axis] <= view.Size()[axis];
        // A negative low is a gap at the left or bottom, a positive high one at the right or top.
        // A view from 0 to 100 and content from 20 to 320 give low = -20, which is the way back.
        // Content larger than the view cannot have both gaps.
        const float low = view.min[axis] - area.min[axis], high = view.max[axis] - area.max[axis];
        if (fits) {
            back[axis] = axis == 0 ? low : high;
        } else if (low < 0) {
            back[axis] = low;
        } else if (high > 0) {
            back[axis] = high;
        }
    }
    return back;
}

void ScrollView::SetContentPosition(Vector2 position) {
    const Vector2 now = content->AnchoredPosition();
    content->SetAnchoredPosition({horizontal ? position.x : now.x, vertical ? position.y : now.y});
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    const Area view = Viewport().Local(), area = ContentArea();
    Vector2 result;
    for (int axis = 0; axis < 2; ++axis) {
        const float hidden = area.Size()[axis] - view.Size()[axis];
        // A view from 0 to 100 over content from -50 to 250 hides 200 and gives 50 / 200 = 0.25.
        // With nothing hidden, the answer is the left (0) and the top (1).
        result[axis] = hidden > 0.01f ? (view.min[axis] - area.min[axis]) / hidden : float(axis);
    }
    return result;
}

void ScrollView::SetNormalizedPosition(int axis, float position) {
    if (!content) return;
    Layout::LayOutChanged(content->sceneObject());    // its rows may be new
    Scroll(axis, position);
}

void ScrollView::Scroll(int axis, float position) {
    const Area view = Viewport().Local(), area = ContentArea();
    const float hidden = area.Size()[axis] - view.Size()[axis];
    if (hidden <= 0.01f) return;
    Vector2 place = content->AnchoredPosition();
    // Adds what the content's lower edge lacks: with a view from 0 to 100, content from -50 to 250
    // and position 0.5, that is 0 - 100 + 50 = -50.
    place[axis] += view.min[axis] - position * hidden - area.min[axis];
    if (std::abs(place[axis] - content->AnchoredPosition()[axis]) < 0.01f) return;
    content->SetAnchoredPosition(place);
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    SetNormalizedPosition(0, position.x);
    SetNormalizedPosition(1, position.y);
}

void ScrollView::OnDragPossible(PointerEvent& event) {
    // The speed must be looked at before the touch takes it away.
    if (glm::length(_velocity) > StoppedByTouch) event.canClick = false;
    _velocity = {};
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (!IsActive() || !content) return;
    // A second finger takes over here, and OnDrag then ignores the first.
    _finger = event.pointerId;
    _pointerStart = Pointers::ToLocal(Viewport(), event.position, event.pressCamera);
    _contentStart = content->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!IsActive() || !content || event.pointerId != _finger) return;
    const Vector2 way = Pointers::ToLocal(Viewport(), event.position, event.pressCamera) - _pointerStart;
    Vector2 position = _contentStart + way;
    // Overshoot measures from where the content lies now, so it gets the step from there, not the
    // way since the drag began. Adding the result puts the content at its edge; Elastic then lets
    // a stretched part out again.
    const Vector2 back = Overshoot(position - content->AnchoredPosition());
    position += back;
    if (movement == ScrollMovement::Elastic) {
        const Vector2 view = Viewport().Size();
        for (int axis = 0; axis < 2; ++axis) {
            if (back[axis] != 0) position[axis] -= Stretched(back[axis], view[axis]);
        }
    }
    SetContentPosition(position);
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (event.pointerId == _finger) _finger = Nobody;
}

void ScrollView::OnDeactivated() {
    _finger = Nobody;
    _velocity = {};
}

void ScrollView::LateTick() {
    if (!content || CanvasGroup::IsTransparent(sceneObject())) return;
    const float seconds = Time::RealDelta();
    const Vector2 position = content->AnchoredPosition();
    if (seconds > 0 && IsDragging()) {
        if (inertia) {
            // Smooths the speed: at 60 frames a second each brings in about a sixth of the newest,
            // and from 0.1 seconds on it is taken whole.
            _velocity = glm::mix(_velocity, (position - _previous) / seconds, std::min(seconds * Agility, 1.0f));
        }
    } else if (seconds > 0) {
        const Vector2 back = Overshoot({});
        Vector2 next = position;
        for (int axis = 0; axis < 2; ++axis) {
            if (movement == ScrollMovement::Elastic && back[axis] != 0) {
                next[axis] =
                    Math::SmoothDamp(position[axis], position[axis] + back[axis], _velocity[axis], elasticity, seconds);
            } else if (inertia) {
                // The power makes the slowing independent of the frame rate: 0.135 leaves about
                // 97% after a sixtieth of a second and 13.5% after a whole one.
                _velocity[axis] *= std::pow(deceleration, seconds);
                next[axis] += _velocity[axis] * seconds;
            }
            if (std::abs(_velocity[axis]) < SlowEnough) _velocity[axis] = 0;
        }
        if (movement == ScrollMovement::Clamped) next += Overshoot(next - position);
        SetContentPosition(next);
    }
    TellChange();
    // Comes after this frame's moves, as the next speed in a drag is measured from here.
    _previous = content->AnchoredPosition();
}

void ScrollView::TellChange() {
    const Vector2 now = NormalizedPosition();
    if (now == _told) return;
    // _told starts as NaN, which equals nothing, so the first call gets this far and only notes
    // the position.
    const bool isFirst = std::isnan(_told.x);
    _told = now;
    if (!isFirst) changed.Raise(now);
}

// Pages

int PageView::PageCount() const { return Content() ? int(Content()->sceneObject().Children().size()) : 0; }

void PageView::GoToPage(int page) {
    page = std::clamp(page, 0, std::max(PageCount() - 1, 0));
    if (page == _page) return;
    _page = page;
    ShowPage();
    pageChanged.Raise(page);
}

void PageView::OnStarted() { ShowPage(); }

void PageView::OnEndDrag(PointerEvent& event) {
    const float speed = Velocity().x;
    ScrollView::OnEndDrag(event);
    SetVelocity({});
    // Another finger may have taken over the drag; its own end will choose the page.
    if (IsDragging()) return;
    const float place = HorizontalPosition() * float(PageCount() - 1);
    const bool isSwiped = std::abs(speed) > SwipeSpeed;
    // With five pages, position 0.3 is place 1.2: let go slowly it goes to page 1, swiped with
    // negative speed to 2, with positive speed to 1. GoToPage clamps what was pulled beyond the
    // ends.
    GoToPage(int(!isSwiped ? std::round(place) : speed < 0 ? std::ceil(place) : std::floor(place)));
}

void PageView::LateTick() {
    if (!IsDragging() && PageCount() > 1) {
        const float goal = float(_page) / float(PageCount() - 1);
        // Runs before the base's LateTick, which can then tell of this move in the same frame.
        Scroll(0, Math::SmoothDamp(HorizontalPosition(), goal, _speed, PageTime, Time::RealDelta()));
    }
    ScrollView::LateTick();
}

void PageView::ShowPage() const {
    if (!pagination) return;
    const std::vector<Toggle*> toggles = pagination->AllInChildren<Toggle>();
    for (int i = 0; i < int(toggles.size()); ++i) toggles[std::size_t(i)]->SetOnQuietly(i == _page);
}
