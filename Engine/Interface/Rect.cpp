/*
 * Works out the place and size of a rectangle from its anchors, its pivot and two stored vectors,
 * and reads the "rect" key of content files into them. Nothing derived is kept: Size, Local and
 * Origin ask the parent's Rect anew, until one has a fixed size, no parent or the screen to cover.
 * Setters change the stored values and then call Changed. PlaceLocally gives the place that
 * follows, and AcceptPlace turns a place back into stored values.
 */
#include "Engine/Interface/Rect.h"

#include <algorithm>

#include "Engine/Interface/Canvas.h"
#include "Engine/Scene/Content.h"

COMPONENT(Rect)

namespace {

struct NamedAnchor {
    std::string_view name;
    Vector2 min, max;
};
// Only "fill" has corners that differ in y, and ReadRect relies on it: it takes an anchor that
// stretches in height for one with four margins.
constexpr NamedAnchor Anchors[]{
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},   {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},          {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},         {"topLeft", {0, 1}, {0, 1}},
    {"topRight", {1, 1}, {1, 1}},             {"bottomLeft", {0, 0}, {0, 0}},
    {"bottomRight", {1, 0}, {1, 0}},          {"fill", {0, 0}, {1, 1}},
    {"acrossTop", {0, 1}, {1, 1}},            {"acrossCenter", {0, 0.5f}, {1, 0.5f}},
    {"acrossBottom", {0, 0}, {1, 0}},
};

void ReadRect(SceneObject& object, const Data& value) {
    const Data::List& items = value.Items();
    if (items.size() != 5 && items.size() != 7) throw DataError::Expected("an anchor and four numbers", value);
    const std::string& name = items[0].Text();
    const auto anchor =
        std::find_if(std::begin(Anchors), std::end(Anchors), [&](const auto& a) { return a.name == name; });
    if (anchor == std::end(Anchors)) {
        std::string known;
        for (const NamedAnchor& each : Anchors) known += (known.empty() ? "" : ", ") + std::string(each.name);
        throw DataError::Expected("one of " + known, items[0]);
    }
    // The last two are the pivot, which stays in the middle when only five items came.
    float numbers[6]{0, 0, 0, 0, 0.5f, 0.5f};
    for (std::size_t i = 1; i < items.size(); ++i) numbers[i - 1] = float(items[i].Number());
    const auto [a, b, c, d, pivotX, pivotY] = numbers;

    const Ref<Rect> present = object.Get<Rect>();
    Rect& rect = present ? *present : object.Add<Rect>();
    // The pivot comes before the offsets, since both offset setters reckon with it; changed
    // afterwards, it would move the rectangle.
    rect.SetPivot({pivotX, pivotY});
    rect.SetAnchors(anchor->min, anchor->max);
    const bool isWide = anchor->min.x != anchor->max.x, isHigh = anchor->min.y != anchor->max.y;
    if (isHigh) {
        rect.SetOffsetMin({a, d});
        rect.SetOffsetMax({-c, -b});
        return;
    }
    // The edge that touches the parent's stays where it is said to be, whatever the pivot.
    const float bottom = b - d * anchor->min.y;
    // For "top" with 0, -10, 100, 40, bottom is -10 - 40 = -50 and left is 0 - 50 = -50, so the
    // corners lie at (-50, -50) and (50, -10) from the anchor.
    const float left = isWide ? a : a - c * anchor->min.x;
    rect.SetOffsetMin({left, bottom});
    rect.SetOffsetMax({isWide ? -c : left + c, bottom + d});
}

const bool HasRectKey = Content::AddKey("rect", ReadRect);

}    // namespace

void Rect::OnFieldsSet() { sceneObject().SetPlacer(this); }
bool Rect::IsScreen() const { return _canvas && _canvas->IsOnScreen(); }

void Rect::SetAnchors(Vector2 min, Vector2 max) {
    anchorMin = min;
    anchorMax = max;
    Changed();
}

void Rect::SetPivot(Vector2 value) {
    pivot = value;
    Changed();
}

void Rect::SetAnchoredPosition(Vector2 position) {
    if (anchoredPosition == position) return;
    anchoredPosition = position;
    Changed();
}

void Rect::SetSizeDelta(Vector2 delta) {
    if (sizeDelta == delta) return;
    sizeDelta = delta;
    Changed();
}

// The opposite corner stays. With pivot 0.5, size 100 and position 0, an offset of -30 instead of
// -50 is a change of 20: size 80, position 10, and OffsetMax is still 50.
void Rect::SetOffsetMin(Vector2 offset) {
    const Vector2 change = offset - OffsetMin();
    sizeDelta -= change;
    anchoredPosition += change * (1.0f - pivot);
    Changed();
}

void Rect::SetOffsetMax(Vector2 offset) {
    const Vector2 change = offset - OffsetMax();
    sizeDelta += change;
    anchoredPosition += change * pivot;
    Changed();
}

Rect* Rect::Outer() const {
    const Ref<SceneObject> parent = sceneObject().Parent();
    return parent ? parent->Get<Rect>().Get() : nullptr;
}

Vector2 Rect::Size() const {
    if (IsScreen()) return _canvas->ScreenSize();
    if (anchorMin == anchorMax) return sizeDelta;
    const Rect* outer = Outer();
    return outer ? outer->Size() * (anchorMax - anchorMin) + sizeDelta : sizeDelta;
}

// Works on the difference, so it fits stretched rectangles too: at a size of 380 with a delta of
// -20, asking for 300 gives a delta of -100.
void Rect::SetSize(int axis, float size) {
    Vector2 delta = sizeDelta;
    delta[axis] += size - Size()[axis];
    SetSizeDelta(delta);
}

void Rect::SetSize(Vector2 size) { SetSizeDelta(sizeDelta + size - Size()); }

Area Rect::Local() const {
    const Vector2 size = Size();
    return {-pivot * size, (1.0f - pivot) * size};
}

std::array<Vector3, 4> Rect::WorldCorners() const {
    const Area area = Local();
    const SceneObject& object = sceneObject();
    return {object.ToWorld({area.min, 0}), object.ToWorld({area.min.x, area.max.y, 0}), object.ToWorld({area.max, 0}),
            object.ToWorld({area.max.x, area.min.y, 0})};
}

// Between two different anchors the pivot picks the point: anchors 0 and 1 with pivot 0.5 give the
// middle of the parent.
Vector2 Rect::Origin() const {
    const Rect* outer = Outer();
    return outer ? outer->Local().At(anchorMin + (anchorMax - anchorMin) * pivot) : Vector2(0);
}

Vector3 Rect::PlaceLocally(const SceneObject&) {
    if (IsScreen()) return {_canvas->ScreenSize() * _canvas->ScaleFactor() * pivot, 0};
    return {Origin() + anchoredPosition, depth};
}

void Rect::AcceptPlace(SceneObject&, Vector3 localPosition) {
    // Takes off what PlaceLocally adds, so that the same place comes out when it is asked for
    // again.
    const Vector2 position = Vector2(localPosition) - Origin();
    if (position == anchoredPosition && depth == localPosition.z) return;
    anchoredPosition = position;
    depth = localPosition.z;
    Changed();
}

float Rect::ScreenScale(const SceneObject&) const { return IsScreen() ? _canvas->ScaleFactor() : 0; }
