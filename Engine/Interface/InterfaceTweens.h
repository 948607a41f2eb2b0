#pragma once
#include "Engine/Time/Tween.h"

class CanvasGroup;
class Graphic;
class Rect;
class ScrollView;

// Changes of interface elements over time. The element is the target: when it goes, they end.

Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float duration);
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float duration);
Tween ColorTo(const Ref<Graphic>& graphic, const Color& color, float duration);
/// Along one axis: 0 is x.
Tween MoveAnchoredAxisTo(const Ref<Rect>& rect, int axis, float position, float duration);
Tween SizeDeltaTo(const Ref<Rect>& rect, Vector2 sizeDelta, float duration);
/// To a normalised position.
Tween ScrollTo(const Ref<ScrollView>& view, Vector2 position, float duration);
