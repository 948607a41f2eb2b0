#pragma once
#include <array>

#include "Engine/Scene/Component.h"

class Canvas;

/// Gives an object of the interface a size, and a place that follows its parent's size. Every answer is right at once,
/// in creation steps too.
///
/// The anchors are two corners in the parent's rectangle, as parts of its width and height. The rectangle's own corners
/// keep their offsets from them: with both anchors in one point it has a fixed size, otherwise it stretches.
/// The object's own place, about which it turns and scales, is the pivot.
///
/// Content files write "rect": ["top", x, y, width, height], counted from that edge, corner or "center" to the same one
/// of the parent; ["fill", left, top, right, bottom]; or a row across the parent: ["acrossTop", left, y, right,
/// height], "acrossBottom" and "acrossCenter" likewise. The pivot is the middle; two more numbers set another one.
class Rect : public Component, public Placer {
public:
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    /// The offsets of the corners stay.
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return pivot; }
    /// The anchored position stays, so the rectangle moves.
    void SetPivot(Vector2 value);

    /// From the anchors to the pivot.
    Vector2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vector2 position);
    /// How much larger it is than the area between its anchors.
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);
    /// From the lower anchor to the lower left corner.
    Vector2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    void SetOffsetMin(Vector2 offset);
    /// From the upper anchor to the upper right corner.
    Vector2 OffsetMax() const { return anchoredPosition + sizeDelta * (1.0f - pivot); }
    void SetOffsetMax(Vector2 offset);

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Axis 0 is the width.
    void SetSize(int axis, float size);
    void SetSize(Vector2 size);
    /// The rectangle, seen from the pivot.
    Area Local() const;
    /// Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    /// The parent's rectangle, or none.
    Rect* Outer() const;

    Vector3 PlaceLocally(const SceneObject& object) override;
    void AcceptPlace(SceneObject& object, Vector3 localPosition) override;
    float ScreenScale(const SceneObject& object) const override;

    FIELDS(Component, anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot, depth)

protected:
    void OnFieldsSet() override;

private:
    friend class Canvas;
    /// Does it cover the screen?
    bool IsScreen() const;
    void Changed() { sceneObject().PlaceChanged(); }
    /// Where the pivot is if the anchored position is 0.
    Vector2 Origin() const;

    Vector2 anchorMin{0.5f}, anchorMax{0.5f}, anchoredPosition{0}, sizeDelta{100}, pivot{0.5f};
    float depth = 0;        // its local z
    Ref<Canvas> _canvas;    // that stands on the same object
};
