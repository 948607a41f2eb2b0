/*
 * Sizes and arranges rectangles, one axis at a time. A step sorts the active layouts from parents
 * to children and goes over them twice, for widths and then for heights. A layout hashes what its
 * result depends on and lays out only when that signature differs from the last one. Wishes travel
 * upwards, as a group asks its children through WishOf; sizes travel downwards, as layouts write
 * rectangles that those after them read.
 */
#include "Engine/Interface/Layout.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/Canvas.h"

COMPONENT(Layout, {.needs = {&Rect::Class()}})
COMPONENT(LayoutElement)
COMPONENT(LayoutGroup)
COMPONENT(LineLayout)
COMPONENT(HorizontalLayout)
COMPONENT(VerticalLayout)
COMPONENT(GridLayout)
COMPONENT(SizeFitter)

namespace {

PerWorld<std::vector<Layout*>> active;

Extent Largest(const Extent& a, const Extent& b) {
    return {std::max(a.min, b.min), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
}

/// Parents before children; on one object, what sizes it before what arranges its children.
std::vector<Layout*> InOrder(std::vector<Layout*> layouts) {
    std::vector<std::pair<int, Layout*>> keyed;
    keyed.reserve(layouts.size());
    for (Layout* layout : layouts) {
        // Two steps per level leave a place between for groups: on a root a fitter gets 2 and a
        // group 3, on its child they get 4 and 5. Equal keys keep the order they came in.
        int depth = 0;
        for (const SceneObject* object = &layout->sceneObject(); object; object = object->Parent().Get()) depth += 2;
        keyed.emplace_back(depth + (CastTo<LayoutGroup>(*layout) ? 1 : 0), layout);
    }
    std::stable_sort(keyed.begin(), keyed.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::transform(keyed.begin(), keyed.end(), layouts.begin(), [](const auto& each) { return each.second; });
    return layouts;
}

}    // namespace

class Layout::Signature {
public:
    template <class... Values>
    void Add(const Values&... values) {
        ((_hash = _hash * 1099511628211u ^ std::hash<Values>{}(values)), ...);
    }
    std::size_t Result() const { return _hash; }

private:
    std::size_t _hash = 14695981039346656037u;
};

Rect& Layout::Area() const { return *Get<Rect>(); }

void Layout::OnActivated() {
    _signatures[0] = _signatures[1] = 0;
    active->push_back(this);
}

void Layout::OnDeactivated() { std::erase(*active, this); }

void Layout::LayOutIfChanged(int axis) {
    Signature signature;
    Sign(axis, signature);
    // The signature is stored as it was before LayOut. A fitter that grows from 50 to 80 signs
    // with 50, so it runs once more in the next step, finds 80 and then rests.
    if (std::exchange(_signatures[axis], signature.Result()) != signature.Result()) LayOut(axis);
}

void Layout::LayOutNow() {
    _signatures[0] = _signatures[1] = 0;
    const std::vector<Layout*> layouts = InOrder(AllInChildren<Layout>());
    for (int axis = 0; axis < 2; ++axis) {
        for (Layout* layout : layouts) {
            if (layout->IsActive() || layout == this) layout->LayOutIfChanged(axis);
        }
    }
}

void Layout::LayOutChanged(const std::vector<Layout*>& layouts) {
    const std::vector<Layout*> ordered = InOrder(layouts);
    for (int axis = 0; axis < 2; ++axis) {
        for (Layout* layout : ordered) {
            if (layout->IsActive()) layout->LayOutIfChanged(axis);
        }
    }
}

void Layout::LayOutChanged(const SceneObject& object) { LayOutChanged(object.AllInChildren<Layout>()); }

void Layout::Step() {
    // A copy, because transparent layouts are left out for this step only. Their signatures stay
    // as they were, so they catch up on changes once they can be seen.
    std::vector<Layout*> shown = *active;
    std::erase_if(shown, [](const Layout* layout) { return CanvasGroup::IsTransparent(layout->sceneObject()); });
    if (!shown.empty()) LayOutChanged(shown);
}

// A group's wish replaces what was gathered before it, while a graphic's is merged part by part.
// The element is applied after the loop, so its place among the components does not matter. A min
// of 120 lifts a preferred 80 to 120.
Extent Layout::WishOf(const SceneObject& object, int axis) {
    Extent wish;
    const LayoutElement* element = nullptr;
    for (Component* component : object.Components()) {
        if (!component->IsEnabled()) continue;
        if (const auto* group = CastTo<LayoutGroup>(*component)) wish = group->Wish(axis);
        if (const auto* graphic = CastTo<Graphic>(*component)) wish = Largest(wish, graphic->Wish(axis));
        if (const auto* found = CastTo<LayoutElement>(*component)) element = found;
    }
    if (element) wish = element->Adjust(wish, axis);
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

Extent LayoutElement::Adjust(Extent wish, int axis) const {
    if (min[axis] >= 0) wish.min = min[axis];
    if (preferred[axis] >= 0) wish.preferred = preferred[axis];
    if (flexible[axis] >= 0) wish.flexible = flexible[axis];
    return wish;
}

// Groups

std::vector<Rect*> LayoutGroup::Children() const {
    std::vector<Rect*> children;
    children.reserve(sceneObject().Children().size());
    for (const SceneObject* child : sceneObject().Children()) {
        if (!child->IsActiveSelf() || child->IsLeaving()) continue;
        const Ref<Rect> rect = child->Get<Rect>();
        const Ref<LayoutElement> element = child->Get<LayoutElement>();
        if (rect && !(element && element->IsIgnored())) children.push_back(rect.Get());
    }
    return children;
}

void LayoutGroup::Sign(int axis, Signature& signature) const {
    signature.Add(Area().Size()[axis], padding.x, padding.y, padding.z, padding.w, int(align));
}

// Both anchors go to one point, left or top, so the size delta is the size itself. From 10 with
// size 40 and pivot 0.5, x becomes 10 + 20 = 30 and y becomes -10 - 20 = -30, as y points up.
void LayoutGroup::Place(Rect& child, int axis, float from, float size) const {
    const float anchor = axis == 0 ? 0.0f : 1.0f;
    Vector2 low = child.AnchorMin(), high = child.AnchorMax(), delta = child.SizeDelta(),
            place = child.AnchoredPosition();
    low[axis] = high[axis] = anchor;
    delta[axis] = size;
    place[axis] = axis == 0 ? from + size * child.Pivot().x : -from - size * (1 - child.Pivot().y);
    if (low != child.AnchorMin() || high != child.AnchorMax()) child.SetAnchors(low, high);
    child.SetSizeDelta(delta);
    child.SetAnchoredPosition(place);
}

Extent LineLayout::ChildWish(const Rect& child, int axis) const {
    if (Sizes(axis)) return Layout::WishOf(child.sceneObject(), axis);
    // Parents go first, so a fitter on the child has not run yet in this pass; the size it is
    // about to take counts, not the old one.
    const Ref<SizeFitter> fitter = child.Get<SizeFitter>();
    const float size =
        fitter && fitter->Fits(axis) ? Layout::WishOf(child.sceneObject(), axis).preferred : child.Size()[axis];
    return {size, size, 0};
}

Extent LineLayout::Wish(int axis) const {
    Extent wish;
    const std::vector<Rect*> children = Children();
    for (const Rect* child : children) {
        const Extent each = ChildWish(*child, axis);
        if (axis == _along) {
            wish = {wish.min + each.min, wish.preferred + each.preferred, wish.flexible + each.flexible};
        } else {
            wish = Largest(wish, each);
        }
    }
    // Three children that prefer 50, with spacing 10 and padding 5 on both ends, make 150 + 20 +
    // 10 = 180.
    const float gaps = axis == _along && !children.empty() ? spacing * float(children.size() - 1) : 0;
    wish.min += gaps + Padding(axis);
    wish.preferred += gaps + Padding(axis);
    return wish;
}

void LineLayout::Sign(int axis, Signature& signature) const {
    LayoutGroup::Sign(axis, signature);
    signature.Add(spacing, Sizes(axis), Shares(axis));
    for (const Rect* child : Children()) {
        const Extent wish = ChildWish(*child, axis);
        // The child's position is left out, so a tween may move it without being undone; its pivot
        // is in, as Place goes by it.
        signature.Add(child->InstanceId(), wish.min, wish.preferred, wish.flexible, child->Pivot()[axis]);
    }
}

void LineLayout::LayOut(int axis) {
    const float room = Area().Size()[axis] - Padding(axis);
    const float start = axis == 0 ? padding.x : padding.y;
    const std::vector<Rect*> children = Children();
    if (axis != _along) {
        for (Rect* child : children) {
            const Extent wish = ChildWish(*child, axis);
            const bool fills = Sizes(axis) && (Shares(axis) || wish.flexible > 0);
            const float size = fills         ? room
                               : Sizes(axis) ? std::min(wish.preferred, std::max(room, wish.min))
                                             : wish.preferred;
            Place(*child, axis, start + (room - size) * AlignPart(axis), size);
        }
        return;
    }

    const Extent all = Wish(axis);
    // The wish already holds padding and gaps. With a size of 250, a preferred 300 and a min of
    // 200, free is -50 and given 0.5, so each child goes half the way to its min.
    const float free = Area().Size()[axis] - all.preferred;
    const float weight = Shares(axis) ? std::max(all.flexible, float(children.size())) : all.flexible;
    // Too little room: everybody gives some of what lies between their wish and what they need.
    const float given = free < 0 && all.preferred > all.min ? std::min(-free / (all.preferred - all.min), 1.0f) : 0;
    float place = start + (weight > 0 ? 0 : free * AlignPart(axis));
    for (Rect* child : children) {
        const Extent wish = ChildWish(*child, axis);
        const float share = Shares(axis) ? std::max(wish.flexible, 1.0f) : wish.flexible;
        const float extra = free > 0 && weight > 0 ? free * share / weight : 0;
        const float size = wish.preferred - (wish.preferred - wish.min) * given;
        // A child that keeps its size gets the extra as space around it: 40 wide with 20 extra and
        // middle alignment, it stands 10 into its slot. The next one starts after the whole slot.
        const float grown = Sizes(axis) ? size + extra : size;
        Place(*child, axis, place + (size + extra - grown) * AlignPart(axis), grown);
        place += size + extra + spacing;
    }
}

int GridLayout::Columns() const {
    if (columns > 0) return columns;
    // One gap is added because the last column has none: 430 wide with cells of 100 and gaps of 10
    // gives 440 / 110 = 4. The 0.01 keeps rounding from losing a column that fits exactly.
    const float room = Area().Width() - Padding(0) + spacing.x;
    return std::max(1, int((room + 0.01f) / (cellSize.x + spacing.x)));
}

Extent GridLayout::Wish(int axis) const {
    const int count = int(Children().size()), wide = Columns();
    // Unset columns depend on the width still to be given, so it wishes for just one. Rows are
    // rounded up: 10 children in 4 columns make (10 + 3) / 4 = 3.
    const int cells = axis == 0 ? (columns > 0 ? std::min(columns, count) : 1) : (count + wide - 1) / wide;
    const float size = Padding(axis) + std::max(0.0f, float(cells) * (cellSize[axis] + spacing[axis]) - spacing[axis]);
    return {size, size, 0};
}

void GridLayout::Sign(int axis, Signature& signature) const {
    LayoutGroup::Sign(axis, signature);
    signature.Add(cellSize[axis], spacing[axis], Columns());
    for (const Rect* child : Children()) signature.Add(child->InstanceId(), child->Pivot()[axis]);
}

void GridLayout::LayOut(int axis) {
    const std::vector<Rect*> children = Children();
    const int count = int(children.size()), wide = Columns();
    const int cells = axis == 0 ? std::min(wide, count) : (count + wide - 1) / wide;
    const float used = float(cells) * (cellSize[axis] + spacing[axis]) - spacing[axis];
    const float free = Area().Size()[axis] - Padding(axis) - used;
    const float start = (axis == 0 ? padding.x : padding.y) + free * AlignPart(axis);
    for (int i = 0; i < count; ++i) {
        // Child 5 of a grid 4 wide lands in column 1 and row 1, counted from 0. A short last row
        // starts at the first column.
        const int cell = axis == 0 ? i % wide : i / wide;
        Place(*children[std::size_t(i)], axis, start + float(cell) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}

void SizeFitter::Sign(int axis, Signature& signature) const {
    if (Fits(axis)) signature.Add(WishOf(sceneObject(), axis).preferred, Area().Size()[axis]);
}

void SizeFitter::LayOut(int axis) {
    // A group on the same object runs after this and arranges its children in the new size.
    if (Fits(axis)) Area().SetSize(axis, WishOf(sceneObject(), axis).preferred);
}
