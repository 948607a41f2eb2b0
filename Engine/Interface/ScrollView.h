#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Interface/Rect.h"

enum class ScrollMovement {
    Free,
    Elastic,    // springs back from beyond the edges
    Clamped     // stops at them
};
ENUM(ScrollMovement, Free, Elastic, Clamped)

/// Lets a finger move its content, which goes on for a while when it is let go. Content larger than the view scrolls.
class ScrollView : public Component, public DragHandler {
public:
    /// Tells the new normalised position.
    WiredEvent<Vector2> changed;

    const Ref<Rect>& Content() const { return content; }
    /// What the content is seen through: its own rectangle unless another one is set.
    const Rect& Viewport() const;
    bool ScrollsHorizontally() const { return horizontal; }
    bool ScrollsVertically() const { return vertical; }

    /// 0 shows the content's left and lower edge, 1 its right and upper one. Beyond them it has been pulled further.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void SetNormalizedPosition(int axis, float position);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    void SetHorizontalPosition(float position) { SetNormalizedPosition(0, position); }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetVerticalPosition(float position) { SetNormalizedPosition(1, position); }

    /// Of the content's anchored position, in units a second.
    Vector2 Velocity() const { return _velocity; }
    void SetVelocity(Vector2 velocity) { _velocity = velocity; }

    // Others may pass on the drags that they take from it.
    void OnDragPossible(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    FIELDS(Component, changed, content, viewport, horizontal, vertical, movement, elasticity, inertia, deceleration)
    OPERATIONS(SetHorizontalPosition, SetVerticalPosition)

protected:
    void LateTick() override;
    void OnDeactivated() override;

    bool IsDragging() const { return _finger >= 0; }
    /// To a normalised position, with the content as it lies now.
    void Scroll(int axis, float position);
    /// Moves the content on the axes that scroll.
    void SetContentPosition(Vector2 position);
    /// The content's rectangle in units of the view.
    Area ContentArea() const;

private:
    /// How far the content would have to move to lie inside, after having been moved by `delta`.
    Vector2 Overshoot(Vector2 delta) const;
    void TellChange();

    Ref<Rect> content, viewport;
    bool horizontal = false, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f;    // seconds to spring back
    bool inertia = true;
    float deceleration = 0.135f;    // how much of the speed is left after a second

    Vector2 _velocity{0}, _contentStart{0}, _pointerStart{0}, _previous{0};
    Vector2 _told{std::numeric_limits<float>::quiet_NaN()};
    int _finger = -1;    // that drags it: the latest one
};

/// Shows its content's children one by one, side by side: a swipe turns the page.
class PageView : public ScrollView {
public:
    /// Tells the new page, however it was turned.
    WiredEvent<int> pageChanged;

    /// From 0.
    int Page() const { return _page; }
    int PageCount() const;
    void GoToPage(int page);
    /// Its toggles show the page: the first toggle on it and its active descendants is for the first page.
    const Ref<SceneObject>& Pagination() const { return pagination; }

    void OnEndDrag(PointerEvent& event) override;

    FIELDS(ScrollView, pageChanged, pagination)
    OPERATIONS(GoToPage)

protected:
    void OnStarted() override;
    void LateTick() override;

private:
    void ShowPage() const;

    Ref<SceneObject> pagination;
    int _page = 0;
    float _speed = 0;
};
