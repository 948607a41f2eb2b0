#pragma once
#include "Engine/Interface/Graphic.h"

/// Places or sizes rectangles by itself: once a frame, before it is drawn, and only if something that it goes by has
/// changed. In between, tweens and code may move them.
class Layout : public Component {
public:
    /// Without waiting for the frame. Widths come before heights.
    void LayOutNow();

    /// Brings an object and what is below it up to date, for those who need its size before the frame ends.
    static void LayOutChanged(const SceneObject& object);

    /// What an object would like to be, by its LayoutElement, or else by its layout or its graphic.
    static Extent WishOf(const SceneObject& object, int axis);
    /// Lays out all that is active and has changed. The frame loop calls it.
    static void Step();

    FIELDS(Component)

protected:
    /// Gathers what the result depends on, to tell a change.
    class Signature;
    virtual void Sign(int axis, Signature& signature) const = 0;
    virtual void LayOut(int axis) = 0;

    void OnActivated() override;
    void OnDeactivated() override;
    Rect& Area() const;

private:
    static void LayOutChanged(const std::vector<Layout*>& layouts);
    void LayOutIfChanged(int axis);

    std::size_t _signatures[2]{0, 0};
};

/// Sets its own wishes instead of those of the graphic or layout beside it. Parts below 0 leave them as they are.
class LayoutElement : public Component {
public:
    bool IsIgnored() const { return ignored; }
    void SetIgnored(bool isIgnored) { ignored = isIgnored; }

    Extent Adjust(Extent wish, int axis) const;

    FIELDS(Component, min, preferred, flexible, ignored)
    OPERATIONS(SetIgnored)

private:
    Vector2 min{-1}, preferred{-1}, flexible{-1};
    bool ignored = false;    // layouts do not see it
};

/// Where children stand in the room that they do not fill.
enum class Alignment {
    UpperLeft, UpperCenter, UpperRight, MiddleLeft, Middle, MiddleRight, LowerLeft, LowerCenter, LowerRight
};
ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, Middle, MiddleRight, LowerLeft, LowerCenter, LowerRight)

/// Arranges the active children, in their order.
class LayoutGroup : public Layout {
public:
    /// Its children, its padding and the gaps between them.
    virtual Extent Wish(int axis) const = 0;

    FIELDS(Layout, padding, align)

protected:
    /// Active, with a rectangle, and not ignored.
    std::vector<Rect*> Children() const;
    void Sign(int axis, Signature& signature) const override;
    /// Padding on both ends of an axis.
    float Padding(int axis) const { return axis == 0 ? padding.x + padding.z : padding.y + padding.w; }
    /// How much of the free room lies before the children: 0 to 1 from the left or from the top.
    float AlignPart(int axis) const { return float(axis == 0 ? int(align) % 3 : int(align) / 3) / 2; }
    /// From the left or from the top. Negative sizes are fine.
    void Place(Rect& child, int axis, float from, float size) const;

    Vector4 padding{0};    // left, top, right, bottom
    Alignment align = Alignment::UpperLeft;
};

/// One after the other.
class LineLayout : public LayoutGroup {
public:
    float Spacing() const { return spacing; }
    void SetSpacing(float value) { spacing = value; }
    Extent Wish(int axis) const override;

    FIELDS(LayoutGroup, spacing, sizesWidth, sizesHeight, sharesWidth, sharesHeight)
    OPERATIONS(SetSpacing)

protected:
    explicit LineLayout(int along) : _along(along) {}
    void Sign(int axis, Signature& signature) const override;
    void LayOut(int axis) override;

private:
    bool Sizes(int axis) const { return axis == 0 ? sizesWidth : sizesHeight; }
    bool Shares(int axis) const { return axis == 0 ? sharesWidth : sharesHeight; }
    Extent ChildWish(const Rect& child, int axis) const;

    float spacing = 0;
    bool sizesWidth = false, sizesHeight = false;      // children get the size they wish for; otherwise they keep theirs
    bool sharesWidth = false, sharesHeight = false;    // children share the room that is left
    int _along;
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(0) {}
    FIELDS(LineLayout)
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(1) {}
    FIELDS(LineLayout)
};

/// Cells of one size, row by row, as many columns as fit unless set.
class GridLayout : public LayoutGroup {
public:
    Extent Wish(int axis) const override;

    FIELDS(LayoutGroup, cellSize, spacing, columns)

protected:
    void Sign(int axis, Signature& signature) const override;
    void LayOut(int axis) override;

private:
    int Columns() const;

    Vector2 cellSize{100}, spacing{0};
    int columns = 0;
};

/// Gives its own rectangle the size that its content wishes for.
class SizeFitter : public Layout {
public:
    bool Fits(int axis) const { return IsEnabled() && (axis == 0 ? width : height); }

    FIELDS(Layout, width, height)

protected:
    void Sign(int axis, Signature& signature) const override;
    void LayOut(int axis) override;

private:
    bool width = false, height = true;
};
