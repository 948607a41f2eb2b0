/*
 * Builds tweens for interface elements. Each function hands TweenTo the element's address as
 * target, a getter and a setter for one property, and the value to end at. The lambdas hold a
 * plain reference instead of a Ref, so they rely on the tween ending with its target. The Ref
 * passed in is dereferenced at once and must not be null.
 */
#include "Engine/Interface/InterfaceTweens.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/ScrollView.h"

Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float duration) {
    CanvasGroup& target = *group;
    return TweenTo<float>(&target, [&target] { return target.Alpha(); },
                          [&target](float value) { target.SetAlpha(value); }, alpha, duration);
}

// Works on the alpha of the graphic's colour. A ColorTo on the same graphic writes that alpha too,
// so the two would contend.
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float duration) {
    Graphic& target = *graphic;
    return TweenTo<float>(&target, [&target] { return target.Color().a; },
                          [&target](float value) { target.SetAlpha(value); }, alpha, duration);
}

Tween ColorTo(const Ref<Graphic>& graphic, const Color& color, float duration) {
    Graphic& target = *graphic;
    return TweenTo<Color>(&target, [&target] { return target.Color(); },
                          [&target](Color value) { target.SetColor(value); }, color, duration);
}

Tween MoveAnchoredAxisTo(const Ref<Rect>& rect, int axis, float position, float duration) {
    Rect& target = *rect;
    const auto move = [&target, axis](float value) {
        // Reads the place afresh and replaces one component, so tweens on x and y can run side by
        // side.
        Vector2 place = target.AnchoredPosition();
        place[axis] = value;
        target.SetAnchoredPosition(place);
    };
    return TweenTo<float>(
        &target, [&target, axis] { return target.AnchoredPosition()[axis]; }, move, position, duration);
}

Tween SizeDeltaTo(const Ref<Rect>& rect, Vector2 sizeDelta, float duration) {
    Rect& target = *rect;
    return TweenTo<Vector2>(&target, [&target] { return target.SizeDelta(); },
                            [&target](Vector2 value) { target.SetSizeDelta(value); }, sizeDelta, duration);
}

Tween ScrollTo(const Ref<ScrollView>& view, Vector2 position, float duration) {
    ScrollView& target = *view;
    return TweenTo<Vector2>(&target, [&target] { return target.NormalizedPosition(); },
                            [&target](Vector2 value) { target.SetNormalizedPosition(value); }, position, duration);
}
